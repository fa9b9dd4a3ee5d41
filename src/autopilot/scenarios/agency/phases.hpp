// How much say the player has over the hero: orders that it has to obey, and the charged crescent,
// which must answer every press with one cast.
#pragma once

#include "autopilot/scenarios/combat/run_combat.hpp"
#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// A battle in which the player gives no order, to compare with `AgencyBattle`.
Steps HeroAlone(Autopilot& run, Data::Unit hero);
/// One order after the other, each against what the hero would do by itself.
Steps AgencyBattle(Autopilot& run, Data::Unit hero);
/// The crescent's way from the press to the wave, a refused cast and six presses at once.
Steps Sk24LatBattle(Autopilot& run, Data::Unit hero);
/// Repeated presses at every stage of a cast.
Steps Sk24SpamBattle(Autopilot& run, Data::Unit hero);

template <Steps (*scenario)(Autopilot&, Data::Unit)>
Steps WithFewTroops(Autopilot& run) {
    return RunCombat(run, scenario, {.option = "-zarnpatroops"});
}

inline constexpr PhaseRow kAgencyPhases[] = {
    {"pa_before", WithFewTroops<HeroAlone>},
    {"pa_after", WithFewTroops<AgencyBattle>},
    {"pa_sk24lat", WithFewTroops<Sk24LatBattle>},
    {"pa_sk24spam", WithFewTroops<Sk24SpamBattle>},
};

}  // namespace Orvessa::Keepwright
