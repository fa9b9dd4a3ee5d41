// Steps in the scripture library, where manuals are bought and learned.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

// Either ends once a new state shows the change.

/// Buys the manual in the open library, by its own button. `click` is what the log calls the press.
Steps BuyManual(Autopilot& run, std::string manualKey, std::string click, std::string wait);
/// Learns from a manual that is in the bag, and saves a picture unless `shot` is empty.
Steps LearnKey(Autopilot& run, std::string manualKey, std::string shot = "");

/// Opens the library and does both. A picture without a name is not taken.
Steps BuyAndLearn(Autopilot& run, std::string manualKey, std::string shotBuy = "",
                  std::string shotLearn = "");

}  // namespace Orvessa::Keepwright
