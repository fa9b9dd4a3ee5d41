#pragma once

#include "autopilot/scenarios/phase_row.hpp"
#include "realtime/trials.hpp"

namespace Orvessa::Keepwright {

/// Seconds for which a room is played.
inline constexpr NumberOption ExpectedLength{MpTrials::Length.word, 120, 0};

/// A bot plays a duel until its trial ends. With `-zarnmpqueue 1`, `-zarnbfhome 1` or
/// `-zarnbfqueue 1`, the phase is one of the three below.
Steps RunMpDuel(Autopilot& run);

/// Searches for a 3v3 match from the party's panel, and sees it to its end.
Steps PlayFromQueue(Autopilot& run);
/// What the battlefield's icon on the home screen shows.
Steps WatchBattlefieldIcon(Autopilot& run);
/// Registers for the next battle, and plays it for a while.
Steps PlayRegisteredBattle(Autopilot& run);

/// A step of such phases: what the room has left behind, at three moments after its end.
Steps AfterExitAudit(Autopilot& run);

/// The hero attacks by itself on the battlefield, for three minutes, with the controls of a phone.
Steps RunBfTouch(Autopilot& run);
/// The hero attacks by itself on a floor of the tower, for a minute and a half.
Steps RunTttPlay(Autopilot& run);
/// The panels that lead to the floors, to the friends and to the 3v3 match.
Steps RunTttFloors(Autopilot& run);

inline constexpr PhaseRow kRoomPhases[] = {
    {"mp_duel", RunMpDuel},
    {"bf_touch", RunBfTouch},
    {"ttt_play", RunTttPlay},
    {"ttt_floors", RunTttFloors, Verdict::ByPhase},
};

}  // namespace Orvessa::Keepwright
