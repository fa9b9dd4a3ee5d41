#pragma once

#include "autopilot/scenarios/phase_row.hpp"
#include "realtime/battlefield/probes.hpp"

namespace Orvessa::Keepwright {

/// The fight that a camera stays with, though others flare up and die down round it.
struct FollowedFight {
    Vec3 aim{0.0f};  ///< where it is, or was last
    int cur = 0;     ///< how many fight there; 0 without a fight to follow

    /// Goes on with the densest fight of this moment: the same, or one that is worth leaving for.
    void Update(const std::optional<BfProbes::Crowd>& densest);
};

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
