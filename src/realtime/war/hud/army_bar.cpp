#include "realtime/war/hud/army_bar.hpp"

#include "engine/scene/time.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/battlefield_hud.hpp"
#include "realtime/hud/hud_line.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/control/war_camera.hpp"
#include "realtime/war/hud/troop_market.hpp"
#include "realtime/war/hud/war_toast.hpp"
#include "realtime/war/village/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "services/translation/i18n.hpp"
#include "services/translation/i18n_runner.hpp"

namespace Orvessa::Keepwright {

void MpArmyBar::RefreshHud() {
    const MpWar& war = *lab.Find<MpWar>();
    if (!war.kv) {
        return;
    }
    if (!kvCards) {
        Build();
    }
    if (kvCardT.IsDue(Time::Unscaled())) {
        ShowCards();
        kvArmyT->SetText(KvArmyLine(war.squads));
        TellFirstStep();
    }
    kvArmyT->GetNode()->SetActive(!lab.Find<MpTroopMarket>()->IsOpen());

    const float pulse = 0.5f + 0.5f * std::sin(10 * Time::Unscaled());
    const std::vector<KvArmy>& armies = war.armies.kvArmies;
    for (std::size_t i = 0; i < std::min(armies.size(), kvCardGo.size()); ++i) {
        kvCardGo[i].KvCardPulse(armies[i].sel, pulse);
    }
}

void MpArmyBar::Build() {
    const Handle<LayoutRect> controls = lab.Find<MpHud>()->controls;
    taps_.emplace(lab.Find<MpWar>()->armies);
    kvCards = AddRect(controls, "kvCards",
                      {.anchorMin = Anchor::kBottom,
                       .anchorMax = Anchor::kBottom,
                       .offsetMin = {-520, 12},
                       .offsetMax = {520, 128}});
    kvArmyT = AddLine(controls, {.name = "kvArmyT",
                                 .anchor = Anchor::kBottom,
                                 .min = {-520, 132},
                                 .max = {880, 166},
                                 .size = 22,
                                 .align = TextAlign::Left,
                                 .outline = 0.2f});
    kvArmyT->SetAutoSize(13, 22);             // there may be many kinds
    kvArmyT->GetNode()->Add<Untranslated>();  // it is worded in the language on show
}

void MpArmyBar::ShowCards() {
    const MpWar& war = *lab.Find<MpWar>();
    const std::vector<KvArmy>& armies = war.armies.kvArmies;
    while (kvCardGo.size() < armies.size()) {
        const std::size_t card = kvCardGo.size();
        kvCardGo.emplace_back(
            kvCards, static_cast<int>(card), [this, card] { Tap(card); },
            [this, card] {
                lab.Find<MpWarToast>()->KvToast(taps_->Hold(card));
                Refresh();
            });
    }
    for (std::size_t i = 0; i < kvCardGo.size(); ++i) {
        if (i < armies.size()) {
            kvCardGo[i].Show(armies[i], KvCardOf(armies[i], war.squads));
        } else {
            kvCardGo[i].Hide();
        }
    }
}

void MpArmyBar::TellFirstStep() {
    MpWarToast& toast = *lab.Find<MpWarToast>();
    hasChosen_ = hasChosen_ || lab.Find<MpWar>()->armies.KvSelCount() > 0;
    const bool isOver = lab.Find<MpBattlefield>()->match.state.bfPhase == BfCodes::OVER;
    const bool isSeen = lab.Find<MpWarVillages>()->IsUncovered();
    if (isOver || !isSeen || hasChosen_ || toast.IsShowing() || !hint_.IsDue(Time::Unscaled())) {
        return;
    }
    const std::string step = ZARN_I18N::T("CHẠM THẺ ĐẠO QUÂN, RỒI CHẠM ĐẤT HOẶC NHÀ ĐỊCH");
    if (std::exchange(hasCalled_, true)) {
        toast.KvToast(step);
    } else {
        lab.Find<MpBattlefieldHud>()->BfCall({.text = step, .prio = BfNews::STREAK});
    }
}

void MpArmyBar::Tap(std::size_t card) {
    const MpWar& war = *lab.Find<MpWar>();
    const WarCardTaps::Tapped tapped = taps_->Tap(card, Time::Unscaled());
    lab.Find<MpWarToast>()->KvToast(tapped.told);
    if (tapped.looks) {
        if (const auto place = KvArmyPlace(war.armies.kvArmies[card], war.squads)) {
            lab.Find<MpWarCamera>()->LookAt(*place);
        }
    }
    Refresh();
}

}  // namespace Orvessa::Keepwright
