// The phases that play in the real-time rooms.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// A bot plays a duel until its trial ends.
Steps RunMpDuel(Autopilot& run);

/// A step of such phases: what the room has left behind, at three moments after its end.
Steps AfterExitAudit(Autopilot& run);

inline constexpr PhaseRow kRoomPhases[] = {
    {"mp_duel", RunMpDuel},
};

}  // namespace Orvessa::Keepwright
