// The phases that check the hero's skills and controls against the server.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

// ---- What the phase table starts

/// "co_", "pa_" and "mc_": a scenario in the frame of a stronghold battle.
Steps RunCombat(Autopilot& run);
/// "lc_": the skill slots, and the controls that use them.
Steps RunLoadoutCtl(Autopilot& run);
/// "td_": the server's verdicts on casts, and the merchant.
Steps RunTechDebt(Autopilot& run);
/// The critical hits and dodges of the hero's gear reach the battle. It logs its own verdict.
Steps GearStatsV1(Autopilot& run);

// ---- Scenarios of `RunCombat`, which starts them with the hero on the field

/// Presses every skill, then pictures each slot's cast.
Steps AutoCastWatch(Autopilot& run, Data::Unit hero);
/// Under manual control, presses each skill until the server accepts it: three times at most.
Steps ManualTaps(Autopilot& run, Data::Unit hero);
/// Each press of the mode button flips the mode once, however the mouse delivers it.
Steps ToggleTest(Autopilot& run, Data::Unit hero);

// ---- Routines of `RunLoadoutCtl`

/// Fills and swaps the active slots, between requests that the server has to refuse.
Steps LoadoutFlow(Autopilot& run);
/// Taps, a cancelled drag, an aimed drag, the stick, and both changes of mode.
Steps BattleCtl1(Autopilot& run);
/// Walls, statuses, and commands that no honest HUD would send.
Steps BattleCtl2(Autopilot& run);
/// One picture of the controls, with a finger on the stick and one on a skill.
Steps LayoutShots(Autopilot& run);

// ---- Routines of `RunTechDebt`

/// A cast is played if, and only if, the server accepts it.
Steps AckCases(Autopilot& run);
/// Sells one item, then all white ones.
Steps BagSale(Autopilot& run);

}  // namespace Orvessa::Keepwright
