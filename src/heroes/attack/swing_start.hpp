// When a swing starts: not before the hero stops, and ahead of the simulation's blow.
#pragma once

#include <optional>

#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "sim/state/unit.hpp"

namespace Orvessa::Keepwright {

/// Attacks and skills wait for the stop at all.
constexpr OnUnlessZero STOPFIRST{"-zarnstopfirst"};

/// A hero does not swing while it walks: the swing waits a moment for it to stop.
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

// ---- Starts a swing ahead of the simulation's blow, so that the blade arrives with it

/// Seconds until the unit's next melee blow; nothing unless it stands at its target and winds up.
inline std::optional<float> SecondsToBlow(const Sim::Unit& unit) {
    const bool windsUp = unit.health > 0 && unit.target >= 0 && !unit.moving && !unit.path &&
                         unit.unit.attackRange <= 0 && unit.attackTimer > 0;
    const float lead = unit.unit.attackSpeed - static_cast<float>(unit.attackTimer);
    return windsUp && lead > 0 ? std::optional(lead) : std::nullopt;
}

/// A swing that was started so, until the simulation's own request confirms it.
class SwingPrediction {
public:
    void Make() { madeAt_ = Time::Now(); }
    void Drop() { madeAt_.reset(); }
    bool IsPending() const { return madeAt_.has_value(); }
    /// The blow that it expected has not come.
    bool IsOrphan() const { return madeAt_ && Time::Now() - *madeAt_ > kPatience; }

private:
    static constexpr float kPatience = 1.2f;

    std::optional<float> madeAt_;
};

}  // namespace Orvessa::Keepwright
