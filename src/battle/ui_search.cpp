/*
 * Offers a raid search at its price, sends the request and takes the answer in two steps: the
 * receipt settles the charge and ends the wait, then the opponent's town goes to the battle
 * screen. sentAt_ marks a request that has no answer yet, searching_ a player who waits for one.
 * They differ once the page is opened again before the answer: searching_ is cleared, sentAt_
 * stays. The receipt has to come first, because it decides whether the opponent after it is still
 * wanted.
 */
#include "battle/ui_search.hpp"

#include "base/home/price.hpp"
#include "base/home/ui_main.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/sound_manager.hpp"
#include "services/language/i18n.hpp"
#include "session/events.hpp"
#include "session/input_lock.hpp"
#include "session/player.hpp"
#include "session/requests.hpp"
#include "session/revenge.hpp"
#include "stage/raid.hpp"
#include "ui/palette.hpp"
#include "ui/template_parts.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kStillWaiting = "Máy chủ chưa trả lời lần tìm trước. Hãy đợi một lát.";

/// The server has taken this gold, and no sync will tell of it before the player is home again.
void Pay(int charged) {
    Player& player = *Player::instanse;
    player.gold = std::max(player.gold - charged, 0);
    // The record too, since a screen that closes shows it again.
    for (Data::Building& building : player.data.buildings) {
        // The charge is spread over the gold-holding buildings in the order of the list, each
        // giving no more than it holds. A charge of 500 on stores of 300 and 1000 leaves 0 and
        // 800.
        if (building.id == Data::BuildingID::townhall ||
            building.id == Data::BuildingID::goldstorage) {
            const int taken = std::min(charged, building.goldStorage);
            building.goldStorage -= taken;
            charged -= taken;
        }
    }
    player.UpdateResourcesUI();
}

}  // namespace

void ShowSearchCost(Button& button, Label& label, int townHallLevel) {
    const int cost = Data::GetBattleSearchCost(townHallLevel);
    button.interactable = ShowPrice(label, cost, Player::instanse->gold >= cost);
    label.SetText(fmt::format("{} Vàng", WrittenNumber(cost)));
}

void UI_Search::Build(Handle<Node> canvas) {
    using namespace Template;
    const auto [root, elements] = AddPage(canvas, "Search");
    AddBackdrop(elements);
    const Window window = AddWindow(
        elements,
        {.title = "Xuất chiến", .size = {700, 720}, .dimmed = false, .page = Stage::Panel::Search});
    Kit::Box(window.panel, "Rays", "zarn_rays", {150, 50, 550, 450}, Kit::GOLD.WithAlpha(0.3f));
    AddIcon(window.panel, "Chest", Edges{230, 130, 470, 370}, Art("ZARN_UI2/ui2_loot_chest"));
    // Empty here; Check writes the text that fits the player's gold and shield.
    const auto hint = AddLabel(window.panel, "Hint", Edges{70, 400, 630, 500}, "",
                               {.size = 28, .color = Palette::INK, .wrap = true});

    instanse = root->Add<UI_Search>();
    instanse->_hintText = hint;
    instanse->_elements = elements;
    instanse->_closeButton = window.close;
    const Handle<Button> find =
        AddButton(window.panel, "ButtonSearch", Edges{130, 526, 570, 662}, "", {.primary = true});
    AddIcon(find, "Image", Edges{26, 22, 118, 114}, Art("Template/W_Axe003"));
    AddLabel(find, "Text", Edges{126, 16, 420, 74}, "Tìm đối thủ",
             {.size = 40, .color = Palette::INK});
    instanse->_findButton = find;
    const Handle<Node> tag = Kit::Box(find, "Tag", "zarn_plate_inner", {168, 74, 378, 118});
    instanse->_costText = AddLabel(tag, "Cost", Placement::Inset(10, 2), "", {.size = 28});
    AddLabel(window.panel, "Losses", Edges{60, 668, 640, 704}, "Lính thả ra trận không trở về.",
             {.size = 24, .color = Palette::DIM});
}

void UI_Search::Start() {
    _closeButton->clicked.Connect(this, &UI_Search::Close);
    _findButton->clicked.Connect(this, [this] { Find(); });
    Answers::findReceipt.Connect(this, [this](const Answers::FindReceipt& receipt) {
        lastFindStatus = receipt.status;
        lastFindCharged = receipt.charged;
        lastMatchId = receipt.matchId;
        searching_ = false;
        // These are answered like a search, but cost nothing.
        const bool awaitsAnother = Revenge::lock.IsOn() || Stage::guildWar.attacking;
        // A free receipt with status kFound belongs to the revenge or guild-war attack if one is
        // awaited. Any charge, or any other status such as kNoGold, is taken as the answer to the
        // search.
        const bool ofSearch = receipt.charged > 0 || receipt.status != kFound || !awaitsAnother;
        if (ofSearch) {
            sentAt_.reset();
        }
        // The short circuit matters: a receipt for another attack leaves givenUp_ set for the
        // search that is still on its way.
        unwanted_ = ofSearch && std::exchange(givenUp_, false);
        Pay(receipt.charged);
        TakeBack(kStillWaiting);
        // Comes after Pay and after searching_ is cleared, so that the button is judged by the
        // reduced gold and Check does not return early.
        Check();
    });
    Answers::findResponded.Connect(this, &UI_Search::FindResponded);
    SessionEvents::synced.Connect(this, [this] {
        if (isActive()) {
            Check();
        }
    });
}

void UI_Search::SetStatus(bool status) {
    if (status) {
        lastTarget = 0;
        // sentAt_ is left alone, so Find still knows of a request that was sent before the page
        // was reopened.
        searching_ = false;
        Check();
    }
    _elements->SetActive(status);
}

void UI_Search::Check() {
    // Find has switched the button off, and going on would switch it on again in the middle of a
    // search.
    if (searching_) {
        return;
    }
    const std::vector<Data::Building>& town = Player::instanse->data.buildings;
    const auto hall = std::ranges::find(town, Data::BuildingID::townhall, &Data::Building::id);
    // A town without a town hall in its record pays the price of level 1.
    ShowSearchCost(*_findButton, *_costText, hall == town.end() ? 1 : hall->level);
    const std::string atStake = Player::instanse->ShieldAtStake();
    if (!_findButton->interactable) {
        _hintText->SetText("Không đủ Vàng để tìm trận.");
    } else if (!atStake.empty()) {
        _hintText->SetText(atStake);
    } else {
        _hintText->SetText("Đánh vào làng của người chơi khác để đoạt Vàng, Lương và Uy Danh.");
    }
}

void UI_Search::Close() {
    SoundManager::Click();
    SetStatus(false);
    UI_Main::instanse->SetStatus(true);
}

void UI_Search::Find(std::int64_t excludeTarget) {
    SoundManager::Click();
    // The receipt handler reads guildWar.attacking to tell whose answer has come, so nothing may
    // be left of an earlier guild-war attack.
    Stage::guildWar = {};
    // The army is checked only when the search starts outside the battle screen.
    if (!UI_Battle::instanse->isActive() && !UI_Battle::instanse->HasArmyToSend()) {
        return;
    }
    _findButton->interactable = false;
    searching_ = true;
    // A player who went home and searches again wants the opponent still on the way, so that
    // answer is shown after all.
    givenUp_ = false;
    // A second search beside one that is still to be answered would be paid as well.
    hasToldOfDelay_ = sentAt_ && Time::Unscaled() - *sentAt_ <= kLostAfter;
    // No request leaves in this case, and excludeTarget goes unused: the answer to the earlier
    // search serves this one. The flag is already set, so Update does not repeat the message.
    if (hasToldOfDelay_) {
        Toast(kStillWaiting);
    } else {
        sentAt_ = Time::Unscaled();
        Requests::BattleFind(excludeTarget);
    }
}

/// The player hears of an answer that is late, and may search again when it is lost.
void UI_Search::Update() {
    constexpr float kPatienceSeconds = 12;
    // A hidden page reports no delay; Find compares the age of the request by itself.
    if (!isActive() || !searching_ || !sentAt_) {
        return;
    }
    const float waited = Time::Unscaled() - *sentAt_;
    if (waited > kLostAfter) {
        // Without this, Find would go on measuring the lost request instead of starting a fresh
        // one.
        sentAt_.reset();
        searching_ = false;
        Toast("Máy chủ không trả lời. Hãy tìm lại.");
        // Switches the button on again if the gold suffices, which works only because searching_
        // is already false.
        Check();
    } else if (waited > kPatienceSeconds && !std::exchange(hasToldOfDelay_, true)) {
        Toast(kStillWaiting);
    }
}

void UI_Search::FindResponded(std::int64_t target,
                              const std::optional<Data::OpponentData>& opponent) {
    // The mark covers a single opponent and is used up here, so the next one is shown again.
    if (std::exchange(unwanted_, false)) {
        return;
    }
    if (!opponent || !opponent->data || !opponent->buildings) {
        UI_Battle::instanse->NoTarget();
        Log::Info("No target found.");
        return;
    }
    if (UI_Battle::instanse->Display(*opponent->data, *opponent->buildings, target,
                                     Data::BattleType::normal)) {
        // Stays unchanged if the battle screen refuses the town.
        lastTarget = target;
    }
}

}  // namespace Orvessa::Keepwright
