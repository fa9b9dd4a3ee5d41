// How a great sabre weighs on its bearer: the oldest model family carries it low, and the modular
// hero's lags behind the hand.
#pragma once

#include "engine/math/rotation.hpp"
#include "heroes/figure/hero_rig.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// Straightens the back of the oldest model family, and has it carry its sabre low.
class LowCarry {
public:
    /// The share of the forward lean that is taken out at rest.
    static constexpr NumberOption UprightK{"-zarn3dupright", 0.65f};
    /// The steepest that the sabre points down.
    static constexpr NumberOption CarryDeg{"-zarn3dcarry", 60};

    explicit LowCarry(HeroRig& rig);

    /// Last of all that moves bones.
    void Tick();

    /// 1 at rest, 0 in the middle of an action and for the newer families.
    float CarryW() const { return carryW_; }
    /// Degrees that the head leans from above the hips.
    float UprightLean() const { return uprightLean_; }
    float BladeDownDeg() const { return bladeDownDeg_; }
    float TipHeightM() const { return tipHeightM_; }

private:
    /// Directions are in its node's space.
    struct Sabre {
        Handle<Node> node;
        Vec3 axis{0};
        Vec3 edge{0};
        float tipLength = 1;
    };

    void InitCarry();
    /// From the left hip to the right, level; zero without them.
    Vec3 Side() const;
    float WantedWeight() const;
    void Upright(float share);
    void CarryLow(float weight, float swing);
    void PointSabre(Vec3 side, Vec3 forward, float weight);

    HeroRig& rig_;
    const bool applies_;
    const float uprightK_;
    const float carryDeg_;
    Sabre sabre_;
    float carryW_ = 1;
    float uprightLean_ = 0;
    float bladeDownDeg_ = 0;
    float tipHeightM_ = 0;
};

/// A rotation that follows another on a damped spring.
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

/// Gives the modular hero's sabre its weight: it lags a little behind the hand.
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
