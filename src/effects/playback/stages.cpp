/*
 * Keeps the time of flying missiles and of lasting statuses, and leaves the drawing to derived
 * classes. A missile moves between two fixed points over its flight time. A status counts down
 * what remains, then runs a fade-out clock that decides when it is done.
 */
#include "effects/playback/stages.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kFadeIn = 0.18f;
constexpr float kFadeOut = 0.3f;
constexpr float kPulseLength = 0.28f;

}  // namespace

void ZARN_VfxProjectile::Launch(VfxProfile profile, const VfxFlight& shot) {
    // `Progress` divides by this, so it must stay above 0.
    flight = std::max(shot.time, 0.05f);
    Begin(std::move(profile), shot.scale, flight);
    a = shot.from;
    b = shot.to;
    dir = VfxU::Heading(b - a);
    angle = VfxU::Ang(dir);
    idx = shot.index;
    shed.Reset();
    OnLaunch();
}

void ZARN_VfxProjectile::Tick(float dt) {
    const Vec3 pos = Lerp(a, b, Ease(Progress()));
    // Sorted no higher than its end, it is never hidden by its target.
    Draw(pos, dt, VfxU::Ord(std::min(pos.y, b.y) - 0.3f * S, 60));
}

VfxPose ZARN_VfxProjectile::GroundGlow(Vec3 pos, Vec2 size, Color color) const {
    const float ground = Lerp(a.y, b.y, Progress()) - 0.42f * S;
    return {.at = {pos.x, ground, pos.z},
            .size = size,
            .color = color,
            .order = VfxU::Ord(ground + 0.9f * S, 0)};
}

void ZARN_VfxStatus::Play(VfxProfile profile, Handle<ZARN_VfxHost> wearer, float duration,
                          float tick) {
    Begin(std::move(profile), 1, duration);
    host = wearer;
    if (host) {
        S = host->height;
    }
    remain_ = duration;
    tickEvery_ = tick;
    tickT_ = kPulseLength;
    fadeK_ = 0;
    endT_.reset();
    shed.Reset();
    boost = 0;
    OnStart();
}

void ZARN_VfxStatus::Refresh(float duration) {
    endT_.reset();
    // This never shortens the status: with 2 s left, a refresh of 5 gives 5 and not 7, and one of
    // 1 leaves 2.
    remain_ = std::max(remain_, duration);
}

float ZARN_VfxStatus::TickK() const {
    return 1 - E01(tickT_ / kPulseLength);
}

void ZARN_VfxStatus::Tick(float dt) {
    if (!host || !host->GetNode()->ActiveInHierarchy()) {
        remain_ = 0;
        fadeK_ = 0;
        // Without a host the fade-out counts as over, so `Done` waits only for the particles.
        endT_ = kFadeOut;
        HideLayers();
        return;
    }
    remain_ -= dt;
    tickT_ += dt;
    // True in the step that passes a multiple of the period: with a period of 1 and steps of 0.02,
    // a `t` of 2.01 pulses and 2.03 does not.
    if (remain_ > 0 && tickEvery_ > 0 && dt > std::fmod(t, tickEvery_)) {
        TickPulse();
    }
    if (endT_ || remain_ <= 0) {
        endT_ = endT_.value_or(0) + dt;
        fadeK_ = 1 - E01(*endT_ / kFadeOut);
    } else {
        fadeK_ = E01(fadeK_ + dt / kFadeIn);
    }
    Draw(dt, fadeK_);
}

bool ZARN_VfxStatus::Done() const {
    // An unset `endT_` compares as less than any number, so a status that is not fading is never
    // done.
    return endT_ >= kFadeOut && ParticleCount() == 0;
}

void ZARN_VfxStatus::OnRelease() {
    if (host) {
        std::erase_if(host->statuses,
                      [this](const auto& entry) { return entry.second.Get() == this; });
        Glow(kClear);
    }
}

}  // namespace Orvessa::Keepwright
