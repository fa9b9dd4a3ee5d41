/*
 * Steers the camera of a battle film and picks the moments for stills. In each frame `Follow` lets
 * `Listen` turn a new cast into a deadline, sets `onHero` from it, and moves the shot part of the
 * way to what `Focus` gives. `BattleStills` is told the time and whether the camera is close, and
 * gives each name once as its stage rises.
 */
#include "autopilot/recording/battle_director.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How fast the camera closes a gap, as shares a second.
struct Pace {
    float point;
    float zoom;
};
constexpr Pace kCalm{1.1f, 1.2f};
constexpr Pace kQuick{2.2f, 2.0f};

constexpr Vec3 kChest{0, 0.25f, 0};

}  // namespace

// Starts a little wider than the plan, so the film opens with a slow approach: from 7.2 to 6.4 by
// default.
BattleDirector::BattleDirector(const Plan& plan, Vec3 start, int casts)
    : plan_(plan), shot_{start, plan.wide + 0.8f}, casts0(casts) {}

CameraShot BattleDirector::Follow(const BattleMoment& moment) {
    Listen(moment);
    onHero = moment.hero && moment.time < medUntil;
    if (onHero) {
        medTime += moment.step;
    }
    const Pace pace = onHero ? kQuick : kCalm;
    // A share of the remaining gap, so the camera slows as it arrives: at 60 frames a second, the
    // calm pace closes about 1.8% of it in a frame.
    shot_.point = Lerp(shot_.point, Focus(moment), pace.point * moment.step);
    shot_.zoom = Lerp(shot_.zoom, onHero ? plan_.medium : plan_.wide, pace.zoom * moment.step);
    return shot_;
}

void BattleDirector::Listen(const BattleMoment& moment) {
    constexpr float kEdges = 3;  // seconds at both ends that stay wide
    constexpr float kApart = 5;
    constexpr float kStay = 2.4f;
    const bool isCast = moment.casts > casts0;
    // Noted even when no close shot follows, so a cast at a bad moment is dropped and not made up
    // for later.
    casts0 = moment.casts;
    // In a film of 24 seconds, casts count between 3 and 21. One at 10 holds the hero until 12.4,
    // and the next can come only after 15.
    if (isCast && moment.hero && moment.time > kEdges && moment.time < plan_.seconds - kEdges &&
        moment.time - lastMed > kApart) {
        lastMed = moment.time;
        medUntil = moment.time + kStay;
        ++medShots;
    }
}

Vec3 BattleDirector::Focus(const BattleMoment& moment) const {
    if (!moment.hero) {
        return moment.army.value_or(shot_.point);
    }
    // Between hero and troops when wide; without troops, the hero alone.
    return onHero ? *moment.hero + kChest
                  : Lerp(*moment.hero, moment.army.value_or(*moment.hero), 0.5f);
}

std::string_view BattleStills::Due(float time, bool onHero) {
    constexpr float kOpening = 3;
    constexpr float kClosing = 12;
    if (onHero && !gMed) {
        gMed = time;
    }
    if (gStage == 0 && time >= kOpening) {
        gStage = 1;
        return "11_BATTLE_WIDE_OPEN";
    }
    if (gStage == 1 && gMed && time >= *gMed + 0.5f) {
        gStage = 2;
        return "12_HERO_MID_CAST";
    }
    if (gStage == 2 && time >= *gMed + 1.2f) {
        gStage = 3;
        return "13_HERO_MID_IMPACT";
    }
    // Waits until the camera is wide again. A battle without any close shot skips the two stills
    // of the hero.
    if ((gStage == 3 || (gStage == 1 && !gMed)) && time >= kClosing && !onHero) {
        gStage = 4;
        return "14_BATTLE_WIDE_VFX";
    }
    return "";
}

}  // namespace Orvessa::Keepwright
