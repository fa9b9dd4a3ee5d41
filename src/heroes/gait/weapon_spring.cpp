/*
 * Lets the weapon's pivot trail its animated rotation on a damped spring. `WeaponInertia` clears
 * the pivot, asks `SpringNow` how loose the weapon is in this frame, and has `LaggingTurn` follow
 * the clean rotation; the result is written back to the pivot. The turn and its spin last from
 * frame to frame, until a frame without a spring drops them.
 */
#include "heroes/gait/weapon_spring.hpp"

#include "heroes/attack/sect/attack_chain.hpp"
#include "heroes/gait/locomotion.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kLongestStep = 0.004f;

/// The shorter way round, as its axis times its radians.
Vec3 TurnBetween(const Quat& from, const Quat& to) {
    const Quat turn = to * Inverse(from);
    // A quaternion and its negative are the same rotation; the sign of `w` picks the one that
    // turns by at most half a circle.
    const Vec3 axis = Vec3(turn.x, turn.y, turn.z) * Sign(turn.w);
    return Normalized(axis) * (2 * std::atan2(Length(axis), std::abs(turn.w)));
}

constexpr OnUnlessZero LagsInWalk{"-zarnwalkinertia"};

using Spring = LaggingTurn::Spring;

constexpr Spring kWalking{.maxLag = 6, .hertz = 3.2f, .damping = 0.45f};
constexpr Spring kLight{.maxLag = 7, .hertz = 4, .damping = 0.6f};
constexpr Spring kHeavy{.maxLag = 14, .hertz = 2.5f, .damping = 0.5f};

constexpr float kLeastWalk = 0.05f;
/// After a blow's contact the weapon stays loose for so long, and takes as long again to settle.
constexpr float kSettleSeconds = 0.25f;

}  // namespace

const Quat& LaggingTurn::Follow(const Quat& target, const Spring& spring, float seconds) {
    const Vec3 targetSpin = seconds > 1e-5f ? TurnBetween(lastTarget_, target) / seconds : Vec3(0);
    lastTarget_ = target;

    const float omega = 2 * kPi * spring.hertz;
    // A frame of 0.033 s is cut into 9 steps of about 0.0037 s. At least one step keeps the
    // division below sound when no time has passed.
    const int steps = std::max(CeilToInt(seconds / kLongestStep), 1);
    const float step = seconds / steps;
    for (int i = 0; i < steps; ++i) {
        // The spin is updated first and the turn then uses the new spin, which keeps the spring
        // from gaining energy as it would the other way round.
        spin_ += step * (omega * omega * TurnBetween(turn_, target) -
                         2 * spring.damping * omega * (spin_ - targetSpin));
        turn_ = glm::normalize(AngleAxis(step * Length(spin_) * kRadToDeg, spin_) * turn_);
    }
    if (const float lag = Lag(); lag > spring.maxLag) {
        // With a lag of 20 degrees and a limit of 14, the turn is put 0.7 of the way from the
        // target.
        turn_ = Slerp(target, turn_, spring.maxLag / lag);
    }
    return turn_;
}

WeaponSpring::WeaponSpring(HeroRig& rig)
    : rig_(rig), isNative_(HeroSwitches::NATIVE()), mode_(INERTIA()), lagsInWalk_(LagsInWalk()) {}

void WeaponSpring::WeaponInertia(float dt) {
    const Handle<Node> pivot = rig_.marks.wPivot;
    if (!isNative_ || !pivot) {
        return;
    }
    // Must come before the pivot is read, or the lag of the last frame would become part of the
    // new target.
    rig_.marks.ResetPivot();
    const std::optional<Spring> spring = SpringNow();
    if (!spring) {
        turn_.reset();
        return;
    }
    if (!turn_) {
        turn_.emplace(pivot->Rotation());
    }
    pivot->SetRotation(turn_->Follow(pivot->Rotation(), *spring, dt));
}

std::optional<Spring> WeaponSpring::SpringNow() const {
    if (mode_ < 1) {
        const float walk = rig_.layers.locomotion->WalkArmWeight();
        Spring spring = kWalking;
        spring.maxLag *= walk;
        return lagsInWalk_ && walk > kLeastWalk ? std::optional(spring) : std::nullopt;
    }
    const HeroAction& action = rig_.action;
    // 0 until 0.25 s after contact, a half at 0.375 s, 1 from 0.5 s on. Fully settled, the light
    // spring has 2.8 degrees at 7.2 hertz.
    const float settled =
        action.Plays() ? Clamp01((action.atkT - AttackChain::ContactS()) / kSettleSeconds - 1) : 1;
    Spring spring = mode_ == 1 ? kLight : kHeavy;
    spring.maxLag *= 1 - 0.6f * settled;
    spring.hertz *= 1 + 0.8f * settled;
    return spring;
}

}  // namespace Orvessa::Keepwright
