#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "autopilot/scenarios/touch/slash_stop_monitor.hpp"

namespace Orvessa::Keepwright {

/// Shows the hero's every frame to a monitor, for as long as the caller keeps that.
std::shared_ptr<const SlashStopMonitor> WatchSlashes(Autopilot& run);

}  // namespace Orvessa::Keepwright
