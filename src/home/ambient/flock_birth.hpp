#pragma once

#include "home/ambient/flocks.hpp"

namespace Orvessa::Keepwright {

/// The sky over the town, as birds measure it.
struct Sky {
    Vec3 c{0.0f};  ///< over the town's core, on the ground
    float S = 1;   ///< the length of a cell
    float R = 30;  ///< of thirty
};

/// A new flock upwind of the town, or on its circle; without birds when their model is missing.
Flock SpawnFlock(const Sky& sky, Handle<Node> birdRoot);

}  // namespace Orvessa::Keepwright
