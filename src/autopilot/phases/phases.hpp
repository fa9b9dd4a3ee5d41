// The routines of the phases, by name. Each has a file of its own beside this one.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// No two buttons of the home screen overlap.
Steps HudOverlap(Autopilot& run);

/// Texts turn English, and all come back to Vietnamese.
Steps LangToggle(Autopilot& run);

/// The game comes back after a restart of the server, and shakes hands again.
Steps RunReconnect(Autopilot& run);

}  // namespace Orvessa::Keepwright
