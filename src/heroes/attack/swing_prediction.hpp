// Starts a swing ahead of the simulation's blow, so that the blade arrives with it.
#pragma once

#include <optional>

#include "engine/scene/time.hpp"
#include "sim/state/unit.hpp"

namespace Orvessa::Keepwright {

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
