// A rotation that follows another on a damped spring.
#pragma once

#include "engine/math/rotation.hpp"

namespace Orvessa::Keepwright {

class LaggingTurn {
public:
    struct Spring {
        float maxLag = 0;  ///< degrees
        float hertz = 0;
        float damping = 0;  ///< 1 is critical
    };

    /// At rest on its target.
    explicit LaggingTurn(const Quat& target) : turn_(target), lastTarget_(target) {}

    /// Stable at any frame rate.
    const Quat& Follow(const Quat& target, const Spring& spring, float seconds);
    /// Degrees.
    float Lag() const { return Angle(turn_, lastTarget_); }

private:
    Quat turn_;
    Quat lastTarget_;
    Vec3 spin_{0};  ///< radians a second
};

}  // namespace Orvessa::Keepwright
