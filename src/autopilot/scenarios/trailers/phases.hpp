// One short film each of the town, the battlefield and the war, to show what the game is like.
#pragma once

#include "autopilot/scenarios/phase_row.hpp"

namespace Orvessa::Keepwright {

/// A glide over the player's town, in which a building is raised.
Steps AdHome(Autopilot& run);
/// The own hero looks for fights on the battlefield.
Steps AdBf(Autopilot& run);
/// The army attacks a village, and the camera stays with the largest fight.
Steps AdKv(Autopilot& run);

inline constexpr PhaseRow kTrailerPhases[] = {
    {"ad_home", AdHome},
    {"ad_bf", AdBf},
    {"ad_kv", AdKv},
};

}  // namespace Orvessa::Keepwright
