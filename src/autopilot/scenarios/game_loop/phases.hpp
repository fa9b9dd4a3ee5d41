// The game's own loop, one piece in each run: the hall, the search, a raid, bandits, a replay.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// The upgrade panel of the town hall, and the player's stores.
Steps ShowHallUpgrade(Autopilot& run);
/// The panel of the search for an opponent.
Steps ShowSearch(Autopilot& run);
/// A raid on the test town up to its result, or up to a surrender.
Steps RunLoopResult(Autopilot& run);
/// A bandit raid, from the gang at the forest to its reward.
Steps FightBandits(Autopilot& run);
/// The replay of the best report.
Steps WatchBestReport(Autopilot& run);
/// A mixed army against a town whose owner defends it: what he does, and who harms whom.
Steps RunCombinedArms(Autopilot& run);
/// Every change between the town and a battle, filmed.
Steps RunXfer(Autopilot& run);

inline constexpr PhaseRow kGameLoopPhases[] = {
    {"gl_mh", ShowHallUpgrade},  {"gl_find", ShowSearch},        {"gl_result", RunLoopResult},
    {"gl_bandit", FightBandits}, {"gl_report", WatchBestReport}, {"ca_*", RunCombinedArms},
    {"xfer", RunXfer},
};

}  // namespace Orvessa::Keepwright
