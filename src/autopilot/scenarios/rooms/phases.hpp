// The phases that play in the real-time rooms.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// A bot plays a duel until its trial ends. With `-zarnmpqueue 1`, the phase is `PlayFromQueue`.
Steps RunMpDuel(Autopilot& run);

/// Searches for a 3v3 match from the party's panel, and sees it to its end.
Steps PlayFromQueue(Autopilot& run);

/// A step of such phases: what the room has left behind, at three moments after its end.
Steps AfterExitAudit(Autopilot& run);
/// The hero attacks by itself on a floor of the tower, for a minute and a half.
Steps RunTttPlay(Autopilot& run);
/// The panels that lead to the floors, to the friends and to the 3v3 match.
Steps RunTttFloors(Autopilot& run);

inline constexpr PhaseRow kRoomPhases[] = {
    {"mp_duel", RunMpDuel},
    {"ttt_play", RunTttPlay},
    {"ttt_floors", RunTttFloors, Verdict::ByPhase},
};

}  // namespace Orvessa::Keepwright
