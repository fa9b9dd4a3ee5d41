// A hero does not swing while it walks: the swing waits a moment for it to stop.
#pragma once

#include <optional>

#include "engine/scene/time.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// Attacks and skills wait for the stop at all.
constexpr OnUnlessZero STOPFIRST{"-zarnstopfirst"};

class StopWait {
public:
    enum class Outcome { None, Stopped, Dropped };

    /// After so many seconds of walking on, the swing is dropped.
    explicit StopWait(float patience) : patience_(patience) {}

    void Begin() { since_ = Time::Now(); }
    void Cancel() { since_.reset(); }

    /// Anything but `None` ends the wait.
    Outcome Tick(bool walks) {
        if (!since_ || (walks && Time::Now() - *since_ <= patience_)) {
            return Outcome::None;
        }
        Cancel();
        return walks ? Outcome::Dropped : Outcome::Stopped;
    }

private:
    float patience_;
    std::optional<float> since_;
};

}  // namespace Orvessa::Keepwright
