// Gives the modular hero's sabre its weight: it lags a little behind the hand.
#pragma once

#include "engine/math/rotation.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "launch/option.hpp"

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

class WeaponSpring {
public:
    /// 0 lags only in a walk; 1 always; 2 and more like a heavier weapon.
    static constexpr IntegerOption INERTIA{"-zarn3dinertia", 1, 0};

    explicit WeaponSpring(HeroRig& rig);

    /// After the pose is evaluated. It first takes away whatever was put on the weapon's pivot.
    void WeaponInertia(float dt);

    float InertiaLagDeg() const { return turn_ ? turn_->Lag() : 0; }

private:
    /// Nothing while the weapon is not to lag.
    std::optional<LaggingTurn::Spring> SpringNow() const;

    HeroRig& rig_;
    const bool isNative_;
    const int mode_;
    const bool lagsInWalk_;
    std::optional<LaggingTurn> turn_;
};

}  // namespace Orvessa::Keepwright
