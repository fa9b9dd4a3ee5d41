// The way to the panel of skill slots.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Opens the sect panel and presses its loadout button, which the log calls `what`.
Steps OpenLoadoutPanel(Autopilot& run, std::string what);

}  // namespace Orvessa::Keepwright
