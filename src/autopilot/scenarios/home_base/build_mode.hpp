// The build mode of the town, on its library.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Moves the library and back, under the eyes of the server; then the selections of the hall, a
/// wall and a gate, and a harvest.
Steps BuildModeTests(Autopilot& run, std::string tag);

}  // namespace Orvessa::Keepwright
