/*
 * Changes a node's transform a little each frame. Rise and spin build on the present transform,
 * while float, pulse and pop-in work from values they took at the start, so they do not drift but
 * overwrite what others set there.
 */
#include "sprites/motion/tweens.hpp"

#include "core/easing.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/graphic.hpp"
#include "engine/ui/widget_effects.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kFaintestPulse = 0.75f;

float Wave(float seconds, float cyclesPerSecond) {
    return std::sin(seconds * cyclesPerSecond * 2 * kPi);
}

}  // namespace

void ZARN_Rise::Update() {
    GetNode()->SetPosition(GetNode()->Position() + kUp * speed * Time::Delta());
}

void ZARN_Spin::Update() {
    const Quat turn = Euler(0, 0, speed * Time::UnscaledDelta());
    // Without this, rounding would slowly spoil the unit length over many frames.
    GetNode()->SetLocalRotation(glm::normalize(GetNode()->LocalRotation() * turn));
}

void ZARN_Float::Update() {
    if (!home_) {
        home_ = GetNode()->LocalPosition();
    }
    GetNode()->SetLocalPosition(*home_ + kUp * Wave(Time::Unscaled() + phase, freq) * amp);
}

void ZARN_Pulse::Start() {
    graphic_ = GetNode()->Get<Graphic>();
    color_ = graphic_ ? graphic_->color : kWhite;
    scale_ = GetNode()->LocalScale().x;
}

void ZARN_Pulse::Update() {
    // Brings the wave from -1..1 to 0..1, so an `amp` of 0.05 scales between 1 and 1.05 times the
    // first size.
    const float swell = Wave(Time::Unscaled(), freq) * 0.5f + 0.5f;
    GetNode()->SetLocalScale(scale_ * (1 + swell * amp));
    if (graphic_) {
        graphic_->color = color_.WithAlpha(Lerp(kFaintestPulse, 1, swell) * color_.a);
    }
}

void ZARN_PopIn::Start() {
    rect_ = GetNode()->GetOrAdd<LayoutRect>();
    group_ = GetNode()->GetOrAdd<CanvasGroup>();
    home_ = rect_->AnchoredPosition();
    group_->alpha = 0;
}

void ZARN_PopIn::Update() {
    time_ += Time::UnscaledDelta();
    // Past the end this is exactly 1, which the removal below waits for. Half way, `remaining` is
    // 0.125, so 5 of 40 units are left to slide.
    const float progress = time_ >= delay + dur ? 1.0f : InverseLerp(delay, delay + dur, time_);
    const float remaining = Easing::InCubic(1 - progress);
    group_->alpha = progress;
    rect_->SetAnchoredPosition({home_.x + fromX * remaining, home_.y});
    GetNode()->SetLocalScale(Lerp(1, fromScale, remaining));
    if (progress >= 1) {
        Destroy();
    }
}

}  // namespace Orvessa::Keepwright
