// The hero's skills in battle, checked against the server, and the gear that serves them.
#pragma once

#include "autopilot/scenarios/combat/run_combat.hpp"
#include "autopilot/scenarios/phase_row.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// A cast is played if, and only if, the server accepts it.
Steps AckCases(Autopilot& run);
/// Sells one item, then all white ones.
Steps BagSale(Autopilot& run);
/// Stuns the hero at four moments of its casts. It logs its own verdict.
Steps CastIntV1(Autopilot& run);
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

/// Plain blows of a hero that fights by itself, and the figure's swings for them.
Steps ComboBattle(Autopilot& run, Data::Unit hero);
/// Sends the hero from target to target until it has landed "-zarnmxspamn" blows.
Steps MxSpamBattle(Autopilot& run, Data::Unit hero);
/// The troops that go with it.
inline constexpr IntegerOption MxSpamTroops{"-zarnmxspamtroops"};

inline constexpr PhaseRow kCombatPhases[] = {
    {"td_ack", AckCases},
    {"td_bag", BagSale},
    {"co_loadout", LoadoutShot},
    {"co_battle", [](Autopilot& run) { return RunCombat(run, AutoCastWatch, {.count = 2}); }},
    {"pa_toggle",
     [](Autopilot& run) { return RunCombat(run, ToggleTest, {.option = "-zarnpatroops"}); }},
    {"co_combo", [](Autopilot& run) { return RunCombat(run, ComboBattle, {}); }},
    {"co_mxspam",
     [](Autopilot& run) { return RunCombat(run, MxSpamBattle, {.count = MxSpamTroops()}); }},
    {"castint", CastIntV1, Verdict::ByPhase},
    {"gearstats", GearStatsV1, Verdict::ByPhase},
};

}  // namespace Orvessa::Keepwright
