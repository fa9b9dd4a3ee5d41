// Gives the modular hero's sabre its weight: it lags a little behind the hand.
#pragma once

#include "heroes/figure/hero_rig.hpp"
#include "heroes/gait/lagging_turn.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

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
