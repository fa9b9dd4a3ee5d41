// The hero's skills in battle, checked against the server, and the gear that serves them.
#pragma once

#include "autopilot/scenarios/combat/run_combat.hpp"
#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// A cast is played if, and only if, the server accepts it.
Steps AckCases(Autopilot& run);
/// Sells one item, then all white ones.
Steps BagSale(Autopilot& run);
/// A picture of the skill slots.
Steps LoadoutShot(Autopilot& run);
/// The critical hits and dodges of the hero's gear reach the battle. It logs its own verdict.
Steps GearStatsV1(Autopilot& run);

// ---- Played by `RunCombat`, with the hero on the field

/// Presses every skill, then pictures each slot's cast.
Steps AutoCastWatch(Autopilot& run, Data::Unit hero);
/// Under manual control, presses each skill until the server accepts it: three times at most.
Steps ManualTaps(Autopilot& run, Data::Unit hero);
/// Each press of the mode button flips the mode once, however the mouse delivers it.
Steps ToggleTest(Autopilot& run, Data::Unit hero);

inline constexpr PhaseRow kCombatPhases[] = {
    {"td_ack", AckCases},
    {"td_bag", BagSale},
    {"co_loadout", LoadoutShot},
    {"co_battle", [](Autopilot& run) { return RunCombat(run, AutoCastWatch, {.count = 2}); }},
    {"pa_toggle",
     [](Autopilot& run) { return RunCombat(run, ToggleTest, {.option = "-zarnpatroops"}); }},
    {"gearstats", GearStatsV1, Verdict::ByPhase},
};

}  // namespace Orvessa::Keepwright
