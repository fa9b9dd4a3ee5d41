#include "effects/weight/hit_stop.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/blocks/easing.hpp"
#include "effects/weight/camera_motion.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "world3d/post.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kLeastGap = 0.6f;
constexpr float kFrozenScale = 0.06f;
constexpr float kEaseBackScale = 0.45f;
constexpr float kEaseBackSeconds = 0.25f;
constexpr float kLongestSlow = 0.6f;

bool IsSlowed() {
    return Time::Scale() > 0 && Time::Scale() < 1;
}

/// The shortest time from one punch to the next.
constexpr NumberOption SecondsBetween{"-zarncinecd", 4};

/// How far a punch zooms in that names no zoom of its own, as a share of the view.
constexpr NumberOption UsualZoom{"-zarncinezoom", 0.3f};

/// How long it slows the game, and to which speed.
constexpr NumberOption SlowSeconds{"-zarncineslowt", 0.3f};
constexpr NumberOption SlowSpeed{"-zarncineslow", 0.4f};

constexpr float kEaseIn = 0.3f;
constexpr float kEaseOut = 0.55f;
constexpr float kPush = 0.35f;  // seconds from the hero to the focus
constexpr float kMostZoom = 0.45f;
constexpr float kFlashSeconds = 0.22f;

constexpr float kLongAgo = -99;

PunchIn current;  ///< with its zoom and hold as they are played
float t0 = kLongAgo;

float Age() {
    return Time::Unscaled() - t0;
}

/// One arch of a sine over a share of 0..1, and 0 outside it.
float Arch(float share) {
    return share >= 0 && share < 1 ? std::sin(kPi * share) : 0;
}

}  // namespace

ZARN_HitStop& ZARN_HitStop::Ensure() {
    if (!I) {
        I = CreatePersistent<ZARN_HitStop>("~ZARN_HitStop");
    }
    return *I;
}

void ZARN_HitStop::Do(float seconds) {
    const bool ownsClock = Time::Scale() == 1 || (I && I->slowUntil_ && Time::Scale() != 0);
    const float now = Time::Unscaled();
    const bool isWanted = ZARN_CinePunch::Flag() && ZARN_CinePunch::Mute == 0;
    if (!isWanted || !ownsClock || (I && now - I->last_ < kLeastGap)) {
        return;
    }
    ZARN_HitStop& stop = Ensure();
    stop.slowUntil_.reset();
    stop.last_ = now;
    stop.until_ = now + Clamp(seconds, 0.02f, 0.12f);
    Time::SetScale(kFrozenScale);
    ++Stops;
}

void ZARN_HitStop::Slow(float seconds, float timeScale) {
    if (timeScale >= 1 || seconds <= 0 || !ZARN_CinePunch::Flag() || Time::Scale() != 1) {
        return;
    }
    Ensure().slowUntil_ = Time::Unscaled() + std::min(seconds, kLongestSlow);
    Time::SetScale(Clamp(timeScale, 0.15f, 0.95f));
}

void ZARN_HitStop::Update() {
    const float now = Time::Unscaled();
    if (until_ && now >= *until_) {
        until_.reset();
        if (IsSlowed()) {
            Time::SetScale(kEaseBackScale);
            slowUntil_ = now + kEaseBackSeconds;
        }
    }
    if (slowUntil_ && now >= *slowUntil_) {
        slowUntil_.reset();
        if (IsSlowed()) {
            Time::SetScale(1);
        }
    }
}

void ZARN_HitStop::OnDisabled() {
    if ((until_ || slowUntil_) && IsSlowed()) {
        Time::SetScale(1);
    }
    until_.reset();
    slowUntil_.reset();
}

void ZARN_CinePunch::Punch(const PunchIn& punch) {
    if (Mute > 0 || !Flag() || !Camera::Main() || Age() < SecondsBetween()) {
        return;
    }
    const float zoom = punch.zoom == 0 ? UsualZoom() : punch.zoom;
    current = punch;
    current.zoom = Clamp(zoom, -kMostZoom, kMostZoom);
    current.hold = std::max(punch.hold, 0.1f) + (punch.hero ? kPush : 0);
    t0 = Time::Unscaled();
    ++Punches;

    // A kick of nothing: the impulse is what moves the camera, so it has to be there.
    ZARN_TLSkillFx::CamImpulse::Kick({.seconds = 0.02f});
    ZARN_Post::Flash(punch.flash, kFlashSeconds);
    ZARN_HitStop::Slow(SlowSeconds(), SlowSpeed());
    Log::Info("[CINE] tuyet chieu: zoom {} giu {}s hero {}", Format::Number(current.zoom, "0.00"),
              Format::Number(current.hold, "0.00"), Format::Bool(punch.hero.has_value()));
}

void ZARN_CinePunch::End() {
    t0 = kLongAgo;
}

ZARN_CinePunch::Envelope ZARN_CinePunch::Weight() {
    Envelope envelope{.focus = current.focus, .zoom = current.zoom};
    const float age = Age();
    if (age < 0 || age >= kEaseIn + current.hold + kEaseOut) {
        return envelope;
    }
    if (current.hero) {
        const float pushed = VfxEasing::Smooth((age - kEaseIn) / kPush);
        envelope.focus = Lerp(*current.hero, current.focus, Lerp(0.25f, 1, pushed));
        envelope.zoom *= Lerp(0.7f, 1, pushed);
    }
    const float leaving = VfxEasing::Smooth((age - kEaseIn - current.hold) / kEaseOut);
    envelope.weight = VfxEasing::OutCubic(age / kEaseIn) * (1 - leaving);
    return envelope;
}

float ZARN_CinePunch::Rush() {
    const float onPush = current.hero ? 0.6f * Arch((Age() - kEaseIn) / kPush) : 0;
    return std::max(Arch(Age() / kEaseIn), onPush);
}

}  // namespace Orvessa::Keepwright
