/*
 * Builds a column of war buttons on the first refresh in a war, then recolours, shows or hides
 * them on each refresh to match the chosen armies and hero. A press goes to the war's armies, the
 * commander or another panel; for selecting, merging and splitting, Done then toasts the answer
 * and refreshes the army bar.
 */
#include "realtime/war/hud/command_column.hpp"

#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/command/army_cards.hpp"
#include "realtime/war/hud/army_bar.hpp"
#include "realtime/war/hud/army_organiser.hpp"
#include "realtime/war/hud/troop_market.hpp"
#include "realtime/war/hud/war_toast.hpp"
#include "realtime/war/hud/war_widgets.hpp"
#include "realtime/war/war.hpp"
#include "realtime/war/war_commander.hpp"
#include "ui/escape_key.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kShop{0.78f, 0.55f, 0.1f, 0.97f};
constexpr Color kGeneral{0.25f, 0.65f, 0.3f, 0.97f};
constexpr Color kAllChosen{0.9f, 0.62f, 0.15f, 0.97f};

/// Between two heights above the bottom of the screen.
Placement InColumn(float bottom, float top) {
    // Both anchors are the same point, so the offsets alone set the size: a strip 140 wide, ending
    // 540 to the left of the anchor.
    return {.anchorMin = Anchor::kBottom,
            .anchorMax = Anchor::kBottom,
            .offsetMin = {-680, bottom},
            .offsetMax = {-540, top}};
}

}  // namespace

void MpCommandColumn::RefreshHud() {
    if (!lab.Find<MpWar>()->kv) {
        return;
    }
    // The first button doubles as the sign that the column is built, so a handle that has become
    // empty brings a new column.
    if (!kvAllBtn) {
        Build();
    }
    ShowWhatIsPossible();
    // The count keeps None, which shows a toast, from running when no army is chosen.
    if (EscapeKey::IsFree() && lab.Find<MpWar>()->armies.KvSelCount() > 0) {
        None();
    }
}

void MpCommandColumn::Build() {
    const auto add = [this](std::string name, std::string_view label, float bottom, float top,
                            Action action, Color color = WarColor::kButton) {
        return AddWarButton(lab.Find<MpHud>()->controls,
                            {.name = std::move(name),
                             .label = label,
                             .placement = InColumn(bottom, top),
                             .color = color},
                            std::move(action));
    };
    kvAllBtn = add("kvAll", "TẤT CẢ", 12, 92, [this] { All(); });
    // Merging and splitting are never offered together.
    kvMergeBtn = add("kvMerge", "GHÉP", 96, 152, [this] { Merge(); });
    kvSplitBtn = add("kvSplit", "TÁCH", 96, 152, [this] { Split(); });
    // This handle is not kept, nor is that of the buying button, because neither changes its look
    // later.
    add("kvOrg", "BIÊN CHẾ", 156, 212, [this] { lab.Find<MpArmyOrganiser>()->KvOpenOrg(); });
    kvDeselBtn = add("kvDesel", "BỎ CHỌN", 216, 272, [this] { None(); });
    add(
        "kvBuyQ", "MUA QUÂN", 276, 336, [this] { lab.Find<MpTroopMarket>()->KvOpenBuyAll(); },
        kShop);
    kvHeroBtn = add("kvHero", "TƯỚNG", 340, 396, [this] { ToggleHero(); });
}

void MpCommandColumn::ShowWhatIsPossible() {
    const MpWar& war = *lab.Find<MpWar>();
    const std::vector<KvArmy>& armies = war.armies.kvArmies;
    const int selected = war.armies.KvSelCount();
    const auto one = std::ranges::find(armies, true, &KvArmy::sel);
    // With no army chosen the search ends at end(), so the count has to be tested before `one` is
    // read. One chosen army with three squads can be split while there are fewer than kMost
    // armies; with a single squad it cannot.
    const bool canSplit = selected == 1 && one->sids.size() > 1 && armies.size() < WarArmies::kMost;

    // Without the first test, having no armies would count as having chosen all, since 0 equals 0.
    const bool hasAll = selected > 0 && selected == std::ssize(armies);
    kvAllBtn->color = hasAll ? kAllChosen : WarColor::kButton;
    kvMergeBtn->GetNode()->SetActive(selected > 1);
    kvSplitBtn->GetNode()->SetActive(canSplit);
    kvDeselBtn->GetNode()->SetActive(selected > 0);
    kvHeroBtn->color = war.general.kvHeroSel ? kGeneral : WarColor::kButton;
}

// ---- What the buttons do

void MpCommandColumn::Done(std::string_view told) const {
    lab.Find<MpWarToast>()->KvToast(told);
    lab.Find<MpArmyBar>()->Refresh();
}

void MpCommandColumn::All() const {
    Done(WarCardTaps(lab.Find<MpWar>()->armies).All());
}

void MpCommandColumn::None() const {
    Done(WarCardTaps(lab.Find<MpWar>()->armies).None());
}

void MpCommandColumn::Merge() const {
    Done(lab.Find<MpWar>()->armies.KvMerge());
}

void MpCommandColumn::Split() const {
    Done(lab.Find<MpWar>()->armies.KvSplit());
}

void MpCommandColumn::ToggleHero() const {
    // Asks for the opposite of the present state. No text comes back to tell, so the bar is
    // refreshed directly instead of through Done.
    lab.Find<MpWarCommander>()->KvSelectHero(!lab.Find<MpWar>()->general.kvHeroSel);
    lab.Find<MpArmyBar>()->Refresh();
}

}  // namespace Orvessa::Keepwright
