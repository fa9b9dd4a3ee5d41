/*
 * Gives taps on the war map their effect. `KvTap` finds the ground under the finger; a long press
 * goes straight to the commander, a short one to `KvOnTap`, which has its meaning worked out from
 * the armies, squads, general and buildings. `Follow` then passes that meaning to the commander,
 * the market or the army selection.
 */
#include "realtime/war/control/war_taps.hpp"

#include "engine/ui/event_system.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/wording.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/control/village_targets.hpp"
#include "realtime/war/control/war_camera.hpp"
#include "realtime/war/control/war_commander.hpp"
#include "realtime/war/hud/troop_market.hpp"
#include "realtime/war/hud/war_toast.hpp"
#include "realtime/war/war.hpp"

namespace Orvessa::Keepwright {

void MpWarTaps::KvTap(Vec2 screen, bool isLong) {
    // Once the match is over, taps neither order nor select.
    if (lab.Find<MpBattlefield>()->match.state.bfPhase == BfCodes::OVER) {
        return;
    }
    const std::optional<MpPoint> ground = lab.Find<MpWarCamera>()->GroundOf(screen);
    // A tap that hits a widget belongs to the widget, and one that misses the ground has no point
    // to send to.
    if (!ground || EventSystem::TopHit(screen)) {
        return;
    }
    if (isLong) {
        lab.Find<MpWarCommander>()->KvCommand(*ground, /*append=*/true);
    } else {
        KvOnTap(*ground);
    }
}

void MpWarTaps::KvOnTap(MpPoint point) {
    const MpWar& war = *lab.Find<MpWar>();
    const std::vector<WarTapGround::Building> buildings = VillageTargets::OwnOnMap(lab);
    // The namespace must be written out: inside the class the bare name means this method, which
    // takes only a point.
    Follow(Keepwright::KvOnTap(point, war.armies, war.squads,
                               {.general = lab.hero.pred.Place(),
                                .kvHeroSel = war.general.kvHeroSel,
                                .buildings = buildings}),
           point);
}

void MpWarTaps::Follow(const WarTap& tap, MpPoint point) const {
    MpWar& war = *lab.Find<MpWar>();
    MpWarCommander& commander = *lab.Find<MpWarCommander>();
    // There is no default, so a meaning without a case does nothing. `tap.army` and `tap.building`
    // are read only in the cases that need them.
    switch (tap.meaning) {
        case WarTap::SelectGeneral:
            return commander.KvSelectHero(true);
        case WarTap::SelectArmy:
            war.armies.SelectOnly(tap.army);
            // `Find` is dereferenced unchecked, so the army must still exist. `KvOnTap` reads the
            // meaning from the same armies just before, with no change in between.
            return lab.Find<MpWarToast>()->KvToast(
                Worded("Chọn {}", KvArmyName(*war.armies.Find(tap.army))));
        case WarTap::SendGeneral:
            return commander.KvHeroCommand(point);
        case WarTap::OpenShop:
            return lab.Find<MpTroopMarket>()->KvOpenBuy(tap.building);
        case WarTap::CloseShop:
            return lab.Find<MpTroopMarket>()->Close();
        case WarTap::SendArmies:
            return commander.KvCommand(point, /*append=*/false);
    }
}

}  // namespace Orvessa::Keepwright
