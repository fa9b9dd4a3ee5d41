/*
 * Offsets the main camera by two fading sine waves and puts it back at the end. `Play` finds or
 * adds the component, `Begin` notes the resting place, and `LateUpdate` adds to that place
 * whatever else has moved the camera since the last frame.
 */
#include "sprites/motion/shake.hpp"

#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "sprites/beauty_raw.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kShortest = 0.001f;
constexpr float kDecayPower = 2.2f;

// Two unrelated waves, so that the path never repeats.
constexpr Vec2 kRadiansPerSecond{61.3f, 47.9f};
constexpr Vec2 kPhase{0, 1.7f};
constexpr Vec2 kReach{1, 0.7f};

}  // namespace

void ZARN_Shake::Play(float amplitude, float duration) {
    const Handle<Camera> camera = Camera::Main();
    if (camera && !ZARN_BeautyRaw::On()) {
        camera->GetNode()->GetOrAdd<ZARN_Shake>()->Begin(amplitude, duration);
    }
}

void ZARN_Shake::Begin(float amplitude, float duration) {
    // During a shake the node stands off its base, so reading it again would make the offset
    // permanent.
    if (!baseLocal_) {
        shownLocal_ = GetNode()->LocalPosition();
        baseLocal_ = shownLocal_;
    }
    time_ = 0;
    duration_ = std::max(duration, kShortest);
    amplitude_ = std::max(amplitude, amplitude_);
    SetEnabled(true);
}

void ZARN_Shake::LateUpdate() {
    if (!baseLocal_) {
        SetEnabled(false);
        return;
    }
    *baseLocal_ += GetNode()->LocalPosition() - shownLocal_;
    time_ += Time::Delta();
    if (time_ >= duration_) {
        GetNode()->SetLocalPosition(*baseLocal_);
        baseLocal_.reset();
        // Otherwise `Begin` would give this strength to the next, weaker shake.
        amplitude_ = 0;
        SetEnabled(false);
        return;
    }
    // Half way through, an amplitude of 0.2 is down to about 0.044.
    const float strength = std::pow(1 - time_ / duration_, kDecayPower) * amplitude_;
    const Vec2 offset = glm::sin(kRadiansPerSecond * time_ + kPhase) * kReach * strength;
    shownLocal_ = *baseLocal_ + Vec3(offset, 0);
    GetNode()->SetLocalPosition(shownLocal_);
}

}  // namespace Orvessa::Keepwright
