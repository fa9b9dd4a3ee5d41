#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// The first word of a picture's name: the option "-zarntag" in capitals, or `usual`.
std::string LoopTag(std::string_view usual = "GL");
/// Waits for the town, which the phases begin in.
Steps BeginAtHome(Autopilot& run, float pause);

}  // namespace Orvessa::Keepwright
