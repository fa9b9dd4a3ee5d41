/*
 * Fills one card of the shop from the synced town and the building data, and passes its presses on
 * to the shop or to the info hook. `Initialize` leads: it shows the kind, then the count, then the
 * price, and enables the button when a builder, the limit and the purse all allow it. `id` has to
 * be set before that, since each step looks its data up by it.
 */
#include "base/shop/ui_building.hpp"

#include "base/home/town_queries.hpp"
#include "base/hooks.hpp"
#include "base/shop/ui_shop.hpp"
#include "base/widgets/price_label.hpp"
#include "data/building_limits.hpp"
#include "engine/scene/copy_map.hpp"
#include "services/audio/sound_manager.hpp"
#include "ui/assets_bank.hpp"
#include "ui/language/language_adapters.hpp"
#include "ui/template_parts.hpp"
#include "ui/tools.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Gems for the next builder's hut, by how many the town has.
constexpr std::array kHutPrices{0, 250, 500, 1000, 2000};
constexpr Color kOutOfReach{0.5f, 0.46f, 0.44f, 1.0f};

/// The town hall that is the next to allow more than `count`; empty when none does.
std::string HallForMore(Data::BuildingID id, int count) {
    // Starts one level above the present hall and stops at the first that helps. With a hall of 3
    // and two built, limits of 2 at level 4 and 3 at level 5 give level 5.
    const int levels = Count(Data::buildingAvailability());
    for (int level = SyncedTownHallLevel() + 1; level < levels; ++level) {
        const auto limit = Data::GetBuildingLimits(level, id);
        if (limit && limit->count > count) {
            return fmt::format("Nhà Chính {}", level);
        }
    }
    return "";
}

}  // namespace

void UI_Building::Start() {
    _button->clicked.Connect(this, &UI_Building::Clicked);
    _buttonInfo->clicked.Connect(this, &UI_Building::Info);
}

// A copied component still holds the handles of the card it was copied from. Each is turned to its
// counterpart in the copy here; a handle left out would change the template instead.
void UI_Building::Relink(const CopyMap& copies) {
    copies.Relink(_button);
    copies.Relink(_buttonInfo);
    copies.Relink(_icon);
    copies.Relink(_resourceIcon);
    for (Handle<Label>* label :
         {&_titleText, &_resourceText, &_timeText, &_countText, &_unlockText}) {
        copies.Relink(*label);
    }
}

void UI_Building::Clicked() {
    SoundManager::Click();
    UI_Shop::instanse->PlaceBuilding(id);
}

void UI_Building::Info() {
    SoundManager::Click();
    BaseHooks::openBuildingInfo(id, 1);
}

void UI_Building::Initialize(bool haveWorker) {
    ShowKind();
    if (Data::ServerBuilding* row = FirstLevelRow(id)) {
        const int count = SyncedCount(id);
        // Both results are taken before they are combined below, because each call also writes to
        // the card. Inside the `&&` a refusal by the first would skip the second.
        const bool allowed = ShowCount(count);
        const bool affordable = ShowCost(*row, count);
        _timeText->SetText(Tools::SecondsToTimeFormat(row->buildTime));
        _button->interactable = haveWorker && allowed && affordable;
    } else {
        _timeText->SetText("0");
        _countText->SetText("0/0");
        ShowPrice(*_resourceText, 0, true);
        _resourceIcon->sprite = Template::Art("Icons/gems");
        _button->interactable = false;
    }
    _icon->color = _button->interactable ? kWhite : kOutOfReach;
}

void UI_Building::ShowKind() {
    _titleText->SetText(Language::GetBuildingName(id));
    StartAtRightSide(*_titleText);
    // Without an icon the card keeps the picture it had.
    if (Ref<Sprite> icon = AssetsBank::GetBuildingIcon(id)) {
        _icon->sprite = std::move(icon);
    }
}

bool UI_Building::ShowCount(int count) {
    const auto limit = Data::GetBuildingLimits(SyncedTownHallLevel(), id);
    _countText->SetText(limit ? fmt::format("{}/{}", count, limit->count) : "0/0");
    // A kind without a limit at this hall counts as not allowed, and its count reads "0/0".
    const bool allowed = limit && count < limit->count;
    _unlockText->SetText(allowed ? "" : HallForMore(id, count));
    return allowed;
}

bool UI_Building::ShowCost(Data::ServerBuilding& row, int count) {
    const bool soldOut = !InRange(count, kHutPrices);
    // The hut's price rises with the number owned: with two huts the row gets `kHutPrices[2]`, 500
    // gems.
    if (id == Data::BuildingID::buildershut && ShownCost::Of(Price::ToMake(row)).inGems) {
        // Into the shared row, so that the confirm bar charges what is shown here.
        row.requiredGems = soldOut ? 0 : kHutPrices[count];
    }
    const ShownCost cost = ShownCost::Of(Price::ToMake(row));
    _resourceIcon->sprite = Template::Art(cost.icon);
    // The price is read from the row again, so a hut is tested against the gems that were just
    // written.
    const bool affordable = ShowPrice(*_resourceText, cost.amount, CanAfford(Price::ToMake(row)));
    if (cost.inGems && soldOut) {
        _resourceText->SetText("Xây đủ rồi");
    }
    return affordable;
}

}  // namespace Orvessa::Keepwright
