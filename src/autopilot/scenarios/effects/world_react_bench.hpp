#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Strikes buildings and a tree with the elements, and pictures how they take it.
Steps WorldReactBench(Autopilot& run, Handle<Node> hero, float zoom);

/// Keeps the battle's camera on a point of the 2D view for some game seconds.
Steps HoldCamera(Vec3 point, float zoom, float seconds);

}  // namespace Orvessa::Keepwright
