#pragma once

#include "realtime/battlefield/probes.hpp"

namespace Orvessa::Keepwright {

/// The fight that a camera stays with, though others flare up and die down round it.
struct FollowedFight {
    Vec3 aim{0.0f};  ///< where it is, or was last
    int cur = 0;     ///< how many fight there; 0 without a fight to follow

    /// Goes on with the densest fight of this moment: the same, or one that is worth leaving for.
    void Update(const std::optional<BfProbes::Crowd>& densest);
};

}  // namespace Orvessa::Keepwright
