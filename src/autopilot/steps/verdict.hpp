// The verdict of a phase that leaves the game running.
#pragma once

#include "autopilot/driver/autopilot.hpp"

namespace Orvessa::Keepwright {

/// Logs whether the run has failed. Nothing quits.
inline void LogVerdict(Autopilot& run) {
    run.L("RESULT: {}", run.failed ? "FAIL" : "DONE");
}

}  // namespace Orvessa::Keepwright
