// The hero's skill slots, and the controls that use them.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// A new account joins the first sect.
Steps JoinFirstSect(Autopilot& run);
/// Fills and swaps the active slots, between requests that the server has to refuse.
Steps LoadoutFlow(Autopilot& run);
/// Taps, a cancelled drag, an aimed drag, the stick, and both changes of mode.
Steps BattleCtl1(Autopilot& run);
/// Walls, statuses, and commands that no honest HUD would send.
Steps BattleCtl2(Autopilot& run);
/// One picture of the controls, with a finger on the stick and one on a skill.
Steps LayoutShots(Autopilot& run);
/// Logs the slots that the server has kept.
Steps ShowKeptSlots(Autopilot& run);

inline constexpr PhaseRow kLoadoutPhases[] = {
    {"lc_new", JoinFirstSect},  {"lc_loadout", LoadoutFlow}, {"lc_battle1", BattleCtl1},
    {"lc_battle2", BattleCtl2}, {"lc_layout", LayoutShots},  {"lc_verify", ShowKeptSlots},
};

}  // namespace Orvessa::Keepwright
