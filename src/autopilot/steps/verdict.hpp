// How phases end that do not leave it to the driver.
#pragma once

#include "autopilot/driver/autopilot.hpp"
#include "engine/platform/application.hpp"

namespace Orvessa::Keepwright {

/// Logs whether the run has failed. Nothing quits.
inline void LogVerdict(Autopilot& run) {
    run.L("RESULT: {}", run.failed ? "FAIL" : "DONE");
}

/// A run that has passed logs no verdict, and leaves the game running.
inline void EndIfFailed(Autopilot& run) {
    if (run.failed) {
        run.Finish();
    }
}

/// Logs the run's verdict, and quits.
inline Steps GiveVerdict(Autopilot& run) {
    run.L("RESULT: {}", run.failed ? "FAIL" : "PASS");
    co_await Seconds(0.5f);
    Application::Quit();
}

}  // namespace Orvessa::Keepwright
