// Logs what a war's frames cost, and what is drawn of its siege engines.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Measures the frames of so many seconds: their rate, draws, stages and skinned meshes.
Steps KvPerf(Autopilot& run, std::string tag, float seconds);

/// Run it beside a phase. It tells of every frame that took a tenth of a second.
Steps KvSpikeWatch(Autopilot& run);

/// Where the siege engines stand, and which of their meshes are drawn.
void KvVehDump(Autopilot& run, std::string_view tag);

}  // namespace Orvessa::Keepwright
