#include "effects/weight/hit_stop.hpp"

#include "effects/weight/cine_punch.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"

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
    if (!ZARN_CinePunch::Flag() || !ownsClock || (I && now - I->last_ < kLeastGap)) {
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

}  // namespace Orvessa::Keepwright
