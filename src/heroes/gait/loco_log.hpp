// A table of how the player's hero moves, frame by frame, for the test tools.
#pragma once

#include "heroes/blade/trace_log.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// Begins with a line of column names.
TraceLog& LocoLog();

/// Adds this frame's row, if the log is on and no other figure is the player's hero.
void LogLocomotion(const HeroRig& rig);

}  // namespace Orvessa::Keepwright
