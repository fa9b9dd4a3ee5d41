#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Films one battle of the hero alone: its walk, its first blow and each of its skills. The log
/// then has the directions and actions that its sprite went through.
Steps VrBattle(Autopilot& run, std::string tag);

/// Lines up eight sprites of that visual in the town, each facing another way, and films them
/// standing, walking and attacking.
Steps VrDirs(Autopilot& run, std::string visual, std::string tag);

}  // namespace Orvessa::Keepwright
