#include "base/upgrade/ui_building_upgrade.hpp"

#include <algorithm>

#include "base/home/town_queries.hpp"
#include "base/home/ui_main.hpp"
#include "base/upgrade/hooks.hpp"
#include "base/upgrade/progression.hpp"
#include "base/upgrade/upgrade_preview.hpp"
#include "base/upgrade/upgrade_summary.hpp"
#include "data/building_limits.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/localization_vi.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "stage/stage.hpp"
#include "ui/assets_bank.hpp"
#include "ui/theme/theme.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

constexpr int kLastTownHallLevel = 10;

std::string Line(std::string_view english, std::string_view persian) {
    return Language::IsPersian() ? std::string(persian) : LocalizationVI::Line(english);
}

/// Why the building cannot be upgraded now; empty when it can.
std::string Obstacle(const Data::Building& record, const Data::ServerBuilding& next,
                     int townHallLevel) {
    const std::string hall = Progress::Name(BuildingID::townhall);
    if (record.id != BuildingID::townhall) {
        const auto limits = Data::GetBuildingLimits(townHallLevel, record.id);
        if (!limits || record.level >= limits->maxLevel) {
            return Language::IsPersian() ? "نیاز به ارتقای " + hall + " میباشد"
                                         : "Cần nâng cấp Nhà Chính trước";
        }
    } else if (!Data::GetTownHallLimits(record.level)) {
        return hall + (Language::IsPersian() ? " به حداکثر سطح رسیده است" : " đã đạt cấp tối đa");
    }
    if (!CanAfford(Price::ToMake(next))) {
        return Line("You do not have enough resources", "به اندازه کافی منابع ندارید");
    }
    if (!UI_Main::instanse->haveAvalibaleBuilder()) {
        return Line("You do not have available worker", "کارگر آزاد برای ساخت ندارید");
    }
    return "";
}

/// Few upgrades cost this currency, so its row shows only when one does.
void ShowRareCost(Label& label, int amount) {
    label.SetText(std::to_string(amount));
    label.GetNode()->Parent()->SetActive(amount > 0);
}

}  // namespace

void UI_BuildingUpgrade::OnCreated() {
    instanse = this;
    _elements->SetActive(false);
    _closeButton->clicked.Connect(this, &UI_BuildingUpgrade::Close);
    _upgradeButton->clicked.Connect(this, &UI_BuildingUpgrade::Upgrade);
}

void UI_BuildingUpgrade::OnDestroyed() {
    Stage::SetOpen(Stage::Panel::BuildingUpgrade, false);
}

void UI_BuildingUpgrade::Open() {
    serverBuilding.reset();
    _upgradeButton->interactable = true;
    _townHallRequiredPanel->SetActive(false);
    selectedInstanse = Building::selectedInstanse;
    id = selectedInstanse->data().databaseID;

    const auto& town = Player::instanse->data.buildings;
    const auto record = std::ranges::find(town, id, &Data::Building::databaseID);
    if (record == town.end()) {
        return;
    }
    _titleBuilding->SetText(Progress::Name(record->id));
    const Ref<Sprite> icon = AssetsBank::GetBuildingIcon(record->id, record->level);
    _icon->sprite = icon ? icon : _defaultIcon;

    const int townHallLevel = Progress::TownHallLevel();
    const Data::ServerBuilding* next =
        Player::instanse->GetServerBuilding(record->id, record->level + 1);
    const bool atTop = next == nullptr ||
                       (record->id == BuildingID::townhall && record->level >= kLastTownHallLevel);
    if (next != nullptr) {
        serverBuilding = *next;
    }
    _maxLevelPanel->SetActive(atTop);
    _detailsPanel->SetActive(!atTop);
    if (!atTop) {
        ShowDetails(*record, townHallLevel);
    }

    ShowSummary(*record, next, townHallLevel);
    UpgradeHooks::clarifyUpgrade(*record, next, townHallLevel, *this);

    _active = true;
    _elements->SetActive(true);
    Stage::SetOpen(Stage::Panel::BuildingUpgrade, true);
}

void UI_BuildingUpgrade::ShowDetails(const Data::Building& record, int townHallLevel) {
    const Data::ServerBuilding& next = *serverBuilding;
    if (const std::string obstacle = Obstacle(record, next, townHallLevel); !obstacle.empty()) {
        _upgradeButton->interactable = false;
        _townHallRequiredPanel->SetActive(true);
        ZARN_Theme::SetLabel(_townHallRequiredText, obstacle);
    }
    reqGold->SetText(std::to_string(next.requiredGold));
    reqElixir->SetText(std::to_string(next.requiredElixir));
    ShowRareCost(*reqDark, next.requiredDarkElixir);
    ShowRareCost(*reqGems, next.requiredGems);
    reqTime->SetText(Tools::SecondsToTimeFormat(next.buildTime));
    _titleLevel->SetText(Line("Upgrade to Level ", "ارتقاء به سطح ") +
                         std::to_string(record.level + 1));
}

void UI_BuildingUpgrade::ShowSummary(const Data::Building& record, const Data::ServerBuilding* next,
                                     int townHallLevel) {
    const UpgradeSummary summary(record, next, townHallLevel);
    UpgradePreview::FitRefs(_icon->GetRect(), reqGold->GetRect()->ParentRect());
    UpgradePreview::Preview(_elements, summary.text);
    if (!summary.obstacle.empty()) {
        // The summary gives the reason itself.
        _upgradeButton->interactable = false;
        _townHallRequiredPanel->SetActive(false);
    }
}

void UI_BuildingUpgrade::Upgrade() {
    if (!serverBuilding || !selectedInstanse) {
        Close();
        return;
    }
    Building& building = *selectedInstanse;
    const int seconds = serverBuilding->buildTime;
    building.isCons() = seconds >= 1;
    if (building.isCons()) {
        building.data().constructionTime = Player::instanse->data.nowTime.AddSeconds(seconds);
        building.data().buildTime = seconds;
    } else {
        ++building.level();
        building.AdjustUI(true);
    }
    building.lastChange = Clock::Now();
    Requests::Upgrade(id);
    Close2();
    if (const Handle<SoundManager> sound = SoundManager::instanse) {
        sound->PlaySound(sound->buildStart);
    }
}

void UI_BuildingUpgrade::Close() {
    SoundManager::Click();
    Close2();
}

void UI_BuildingUpgrade::Close2() {
    _active = false;
    _elements->SetActive(false);
    Stage::SetOpen(Stage::Panel::BuildingUpgrade, false);
}

}  // namespace Orvessa::Keepwright
