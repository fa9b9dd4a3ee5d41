/*
 * Offsets a node's local position for a set time. Shaker and Knocker store their strength and call
 * Begin; LateUpdate then asks their OffsetAt for the distance from the rest, until End restores
 * it.
 */
#include "effects/weight/reactions.hpp"

#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright::ZARN_TLSkillFx {

void Reaction::Begin(float seconds) {
    // Reading the position again during a run would take a displaced spot for the rest, and the
    // node would drift.
    basePos_ = basePos_.value_or(GetNode()->LocalPosition());
    dur_ = seconds;
    t_ = 0;
}

void Reaction::LateUpdate() {
    if (!basePos_) {
        return;
    }
    t_ += Time::Delta();
    if (t_ >= dur_) {
        End();
    } else {
        GetNode()->SetLocalPosition(*basePos_ + OffsetAt(t_, t_ / dur_));
    }
}

void Reaction::End() {
    if (const std::optional<Vec3> rest = std::exchange(basePos_, std::nullopt)) {
        GetNode()->SetLocalPosition(*rest);
    }
}

void Shaker::Kick(float amplitude, float seconds) {
    amp_ = amplitude;
    Begin(seconds);
}

Vec3 Shaker::OffsetAt(float age, float share) const {
    constexpr Vec3 kAxis{1, 0.35f, 0};
    return kAxis * (std::sin(70 * age) * amp_ * (1 - share) * (1 - share));
}

void Knocker::Go(Vec3 direction, float distance, float seconds) {
    constexpr Vec3 kDip{0, -0.2f, 0};
    farthest_ = (Normalized(direction) + kDip) * distance;
    Begin(seconds);
}

Vec3 Knocker::OffsetAt(float /*age*/, float share) const {
    constexpr float kOutward = 0.18f;  // of the time
    // Over one second it is farthest at 0.18 s and half-way back at 0.59 s.
    const float back = SmoothStep(1, 0, InverseLerp(kOutward, 1, share));
    return farthest_ * (share < kOutward ? share / kOutward : back);
}

}  // namespace Orvessa::Keepwright::ZARN_TLSkillFx
