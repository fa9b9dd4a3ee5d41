// What the game holds, as a line of the phase's log.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Its memory, and how many objects of each great kind there are.
void LogMemory(Autopilot& run, std::string_view when);

}  // namespace Orvessa::Keepwright
