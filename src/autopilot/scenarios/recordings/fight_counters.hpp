// What a fight has cost, as lines of the log.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Sounds, pooled sprites and the spear sect's lights.
void LogFightCounters(Autopilot& run);
/// `summary` is the probe's.
void LogPerformance(Autopilot& run, std::string_view summary, int casts);

}  // namespace Orvessa::Keepwright
