// The routines of the phases, by name. Each has a file of its own beside this one.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// No two buttons of the home screen overlap.
Steps HudOverlap(Autopilot& run);

/// Texts turn English, and all come back to Vietnamese.
Steps LangToggle(Autopilot& run);

/// Logs frame rates and memory, at home and over "-zarnrounds" raids. See docs/performance.md.
Steps Measure(Autopilot& run);

/// The game comes back after a restart of the server, and shakes hands again.
Steps RunReconnect(Autopilot& run);

}  // namespace Orvessa::Keepwright
