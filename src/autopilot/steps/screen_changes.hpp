// What shows while one screen gives way to another.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Which screens, and which town, the game shows just now.
std::string XferState();

/// Saves "xfer_<tag>_NN.png" ten times a second, for "-zarnxferburstsec" real seconds.
Steps XferBurst(Autopilot& run, std::string tag);

}  // namespace Orvessa::Keepwright
