// Steps on the sect's panel, which raises the sect and the hero's skills.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

// These two need the panel open, and end once a new state shows the next level.

Steps RaiseSect(Autopilot& run);
/// `click` and `wait` are what the log calls the press and the wait.
Steps RaiseSkill(Autopilot& run, std::string skillId, std::string click, std::string wait);

/// From home and back, raises a sect of level 1.
Steps SectUpTo2(Autopilot& run);

}  // namespace Orvessa::Keepwright
