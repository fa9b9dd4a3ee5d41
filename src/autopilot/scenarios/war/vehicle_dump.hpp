#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Logs where the siege engines stand, and which of their meshes are drawn.
void KvVehDump(Autopilot& run, std::string_view tag);

}  // namespace Orvessa::Keepwright
