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

// These two need the panel open, and end once a new state shows the next level.

Steps RaiseSect(Autopilot& run);
/// `click` and `wait` are what the log calls the press and the wait.
Steps RaiseSkill(Autopilot& run, std::string skillId, std::string click, std::string wait);

/// From home and back, raises a sect of level 1.
Steps SectUpTo2(Autopilot& run);

/// Opens the sect panel and presses its loadout button, which the log calls `what`.
Steps OpenLoadoutPanel(Autopilot& run, std::string what);

}  // namespace Orvessa::Keepwright
