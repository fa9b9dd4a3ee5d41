// From the start scene to the routine of the chosen phase.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Signs in, and plays the phase. False when its row leaves the verdict to the phase itself.
StepsOf<bool> Dispatch(Autopilot& run);

}  // namespace Orvessa::Keepwright
