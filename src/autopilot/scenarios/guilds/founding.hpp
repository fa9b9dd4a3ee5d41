#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Sends a request to found a clan, and waits until `UI_Clan::ZarnLastCreate` has the answer's
/// code. It stays at -1 without one.
Steps AwaitFounding(std::function<void()> send);

}  // namespace Orvessa::Keepwright
