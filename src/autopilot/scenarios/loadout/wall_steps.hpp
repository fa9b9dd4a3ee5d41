// The hero under manual control against a wall: stopped by it, breaking it, and passing the gap.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

// `wall` is an index in the simulation's buildings.

/// Holds the stick toward the wall, and logs how near the hero came.
Steps PushIntoWall(Autopilot& run, int wall);
/// Aims the second skill at the wall until it falls, and walks through it or through another gap.
Steps BreakThroughWall(Autopilot& run, int wall);

}  // namespace Orvessa::Keepwright
