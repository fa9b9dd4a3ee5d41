#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// On the open gear panel: selects the first item of that kind, logs what its card says, and saves
/// a picture. Without such an item the run has failed.
Steps SelectAndShot(Autopilot& run, std::string key, std::string shot, bool equippedOnly);

}  // namespace Orvessa::Keepwright
