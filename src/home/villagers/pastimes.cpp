/*
 * Lets people eat or wipe their brow for a while by swapping the clip they work with, and raises
 * the cues for dust and sweat. StartMeal and StartWipe go through Begin, which stores the mode and
 * swaps the clip; EndLife clears the mode and brings back baseWork. The dust and sweat timers lie
 * in the person and are compared with crowd.now.
 */
#include "home/villagers/pastimes.hpp"

#include <algorithm>

#include "launch/option.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Meals and breaks come often, to be looked at.
constexpr OnWhenOne LifeDemo{"-zarnlifedemo"};

constexpr std::string_view kTrades[] = {"WORKER", "FARMER", "BLACKSMITH", "PORTER"};

// With no active weather any list matches, so breaks and sweat are allowed as on a fine day.
bool IsWeather(std::initializer_list<WeatherKind> kinds) {
    return !worldWeather.Active || std::ranges::count(kinds, worldWeather.Now) > 0;
}

/// People only take breaks while they would be at work.
bool DayWork() {
    using enum WeatherKind;
    return IsWeather({CLEAR, DUSK, MORNING, SNOW});
}

bool SweatWeather() {
    using enum WeatherKind;
    return IsWeather({CLEAR, DUSK, MORNING});
}

/// Puts the pastime's clip in the place of the work. False when the body does not know it.
bool Begin(Civ& civ, LifeMode mode, const std::string& key) {
    const Ref<AnimationClip> clip = civ.body ? civ.body->Knows(key) : nullptr;
    if (!clip) {
        return false;
    }
    civ.lifeMode = mode;
    civ.act = C_WORK;
    civ.actT = 0;
    civ.SwapWork(clip);
    return true;
}

}  // namespace

bool StartMeal(Crowd& crowd, Civ& civ) {
    // Begin comes last because it changes the person: luck or danger must be able to refuse before
    // that.
    if (!AmbientLifeOn() || civ.IsGuard() || crowd.Danger() ||
        !crowd.random.Chance(LifeDemo() ? 0.9f : 0.32f) || !Begin(civ, LifeMode::Meal, "EAT")) {
        return false;
    }
    civ.dur = crowd.random.Range(11.0f, 17.0f);
    civ.t = 0;
    return true;
}

bool StartWipe(Crowd& crowd, Civ& civ) {
    constexpr float kShortest = 2.6f;
    if (!AmbientLifeOn() || !DayWork() || crowd.Danger() || civ.lifeMode != LifeMode::None ||
        std::ranges::count(kTrades, civ.kind) == 0 ||
        !crowd.random.Chance(LifeDemo() ? 0.7f : 0.3f) || !Begin(civ, LifeMode::Wiping, "WIPE")) {
        return false;
    }
    // The wipe lasts as long as its clip but at least 2.6 s: with a clip of 1.5 s, one begun at
    // 100 ends at 102.6.
    civ.lifeUntil = crowd.now + std::max(civ.workClip->length, kShortest);
    civ.cues.sweatDrops += 5;
    return true;
}

void EndLife(Civ& civ) {
    civ.lifeMode = LifeMode::None;
    civ.SwapWork(civ.baseWork);
}

void LifeWorkFx(Crowd& crowd, Civ& civ) {
    if (!AmbientLifeOn()) {
        return;
    }
    const bool breaksGround = civ.Is("WORKER") || civ.Is("FARMER");
    if (breaksGround && civ.workClip && crowd.now >= civ.dustT) {
        // One puff for a run of the clip, with at least half a second between two.
        civ.dustT = crowd.now + std::max(civ.workClip->length, 0.5f);
        civ.cues.dust = true;
    }
    SweatNow(crowd, civ, {3, 6}, crowd.random.Range(2, 4));
}

void SweatNow(Crowd& crowd, Civ& civ, Vec2 pause, int drops) {
    if (AmbientLifeOn() && SweatWeather() && crowd.now >= civ.sweatT) {
        civ.sweatT = crowd.now + crowd.random.Range(pause.x, pause.y);
        civ.cues.sweatDrops += drops;
    }
}

}  // namespace Orvessa::Keepwright
