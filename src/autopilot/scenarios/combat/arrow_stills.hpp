// Stills of 3D arrows in flight, taken beside a battle.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Waits for the first arrow, takes four bursts of ten pictures, and ends by itself. From the first
/// burst on the camera looks at arrows, and no longer follows the hero.
Steps ArrowCaps(Autopilot& run);

}  // namespace Orvessa::Keepwright
