/*
 * Lets a rotation trail its target like a weight on a spring. Each call measures how fast the
 * target turns, moves the spring in short steps, and then caps the lag. The spin is carried from
 * call to call, so `Follow` should run once a frame.
 */
#include "heroes/gait/lagging_turn.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kLongestStep = 0.004f;

/// The shorter way round, as its axis times its radians.
Vec3 TurnBetween(const Quat& from, const Quat& to) {
    const Quat turn = to * Inverse(from);
    // A quaternion and its negative are the same turn; the sign picks the one of at most 180
    // degrees.
    const Vec3 axis = Vec3(turn.x, turn.y, turn.z) * Sign(turn.w);
    return Normalized(axis) * (2 * std::atan2(Length(axis), std::abs(turn.w)));
}

}  // namespace

const Quat& LaggingTurn::Follow(const Quat& target, const Spring& spring, float seconds) {
    // A near-zero frame time would make the quotient explode, so the target then counts as still.
    const Vec3 targetSpin = seconds > 1e-5f ? TurnBetween(lastTarget_, target) / seconds : Vec3(0);
    lastTarget_ = target;

    const float omega = 2 * kPi * spring.hertz;
    // A frame of 0.01 s is cut into 3 steps, as long ones would make a stiff spring overshoot. At
    // least one step keeps the division below from dividing by zero.
    const int steps = std::max(CeilToInt(seconds / kLongestStep), 1);
    const float step = seconds / steps;
    for (int i = 0; i < steps; ++i) {
        // The damping works on the difference from the target's spin, so a steady turn isn't
        // braked.
        spin_ += step * (omega * omega * TurnBetween(turn_, target) -
                         2 * spring.damping * omega * (spin_ - targetSpin));
        turn_ = glm::normalize(AngleAxis(step * Length(spin_) * kRadToDeg, spin_) * turn_);
    }
    if (const float lag = Lag(); lag > spring.maxLag) {
        // With a lag of 40 degrees and a limit of 10, it keeps a quarter of the way from the
        // target.
        turn_ = Slerp(target, turn_, spring.maxLag / lag);
    }
    return turn_;
}

}  // namespace Orvessa::Keepwright
