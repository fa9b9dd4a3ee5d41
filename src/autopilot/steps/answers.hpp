// Silent waits for the server. Their limits are seconds of the machine, whatever the clock's rate.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Ends when the condition holds or the time is up, and tells which.
StepsOf<bool> AwaitAnswer(Autopilot::Condition answered, float timeout);

/// Asks for a sync at once, and lets at least `pause` seconds pass until it has been applied.
Steps SyncAndPause(float pause);

}  // namespace Orvessa::Keepwright
