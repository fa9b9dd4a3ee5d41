// Silent waits for the server. Their limits are seconds of the machine, whatever the clock's rate.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "session/slice_client.hpp"

namespace Orvessa::Keepwright {

/// Ends when the condition holds or the time is up, and tells which.
StepsOf<bool> AwaitAnswer(Autopilot::Condition answered, float timeout);

/// Whether the server has sent the hero's state since this was made: make it, act, and wait for it.
class NewerState {
public:
    bool operator()() const { return ZARN_SliceClient::stateVersion != version_; }

private:
    int version_ = ZARN_SliceClient::stateVersion;
};

/// Asks for a sync at once, and lets at least `pause` seconds pass until it has been applied.
Steps SyncAndPause(float pause);

}  // namespace Orvessa::Keepwright
