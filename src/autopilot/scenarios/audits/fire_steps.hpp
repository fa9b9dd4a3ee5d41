// What the two checks of burning towns have in common.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/building_burn.hpp"

namespace Orvessa::Keepwright {

/// From the start of the phase to an opponent's town. Without one the run ends as failed.
Steps ScoutTown(Autopilot& run);

}  // namespace Orvessa::Keepwright
