// How most phases begin.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// The town with the hero's state, and then a pause of that many seconds.
Steps ArriveInTown(Autopilot& run, float pause);

}  // namespace Orvessa::Keepwright
