/*
 * Turns attacks and hits in a battle into sounds, along one of two paths. With the mixer on, bow
 * shots and the hero's blows become several named cues, delayed to fit the swing, the flight and
 * the impact. Attacks that have no such cues, and all attacks when the mixer is off, use plain
 * clips instead. Plain clips go through Play, which hands them to the mixer under a name with "@"
 * in front, or, without the mixer, thins them with a throttle and lowers them by distance. The
 * throttle's history is kept per clip name for the whole run.
 */
#include "services/audio/battle_sfx.hpp"

#include <deque>

#include "engine/render/camera.hpp"
#include "engine/scene/node.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/audio_mix.hpp"
#include "services/audio/sfx.hpp"
#include "services/audio/skill_audio.hpp"
#include "stage/runner.hpp"

namespace Orvessa::Keepwright {
namespace {

using Field = ZARN_BattleSfx::Field;
using Troop = ZARN_BattleSfx::Troop;
using enum ZarnPrio;

constexpr float kShortestFlight = 0.05f;
constexpr float kLongestFlight = 1.4f;
constexpr float kLongestPlainFlight = 1.2f;
constexpr float kFlightWithoutSpeed = 0.3f;
constexpr float kSlowestProjectile = 0.1f;
constexpr float kHeroBlowDelay = 0.62f;
constexpr int kMetal = 1;

struct Cue {
    const char* set;
    Vec3 at;
    ZarnPrio priority = Nearby;
    float volume;
    float delay = 0;
};

void Mix(const Cue& cue) {
    ZARN_AudioMix::Event(cue.set, cue.at, cue.priority, cue.volume, cue.delay);
}

void PlayClip(const Cue& cue) {
    ZARN_BattleSfx::Play(cue.set, cue.volume, cue.at, cue.delay);
}

// A true result also promises that `data` is not null; callers read it afterwards without another
// test.
bool IsRanged(const Troop& troop) {
    return troop.data != nullptr && troop.data->attackRange > 0 && troop.data->rangedSpeed > 0;
}

/// A projectile's time in the air; its speed is in cells a second.
float Fly(const Field& field, Vec3 from, Vec3 to, float speed) {
    if (speed <= 0) {
        return kFlightWithoutSpeed;
    }
    // The lower bound keeps the division away from zero. With cells of size 1 and speed 5, a
    // distance of 4 takes 0.8 s, while a distance of 10 would take 2 s and is held to 1.4 s.
    const float pace = std::max(field.cellSize * speed, kSlowestProjectile);
    return Clamp(glm::distance(from, to) / pace, kShortestFlight, kLongestFlight);
}

/// Walls are stone, and all else is wood.
bool IsStoneAt(const Field& field, Vec3 point) {
    // The start value doubles as the search radius: a building 2.2 or farther away is ignored, and
    // with none nearer the answer is wood. A wall at 1.0 beats another building at 1.5. At equal
    // distances the first in the list wins.
    float nearest = 2.2f;
    bool stone = false;
    for (const ZARN_BattleSfx::BuildingSpot& building : field.buildings) {
        if (const float distance = glm::distance(building.at, point); distance < nearest) {
            nearest = distance;
            stone = building.kind == Data::BuildingID::wall;
        }
    }
    return stone;
}

/// Only a long shot from near the middle of the view is heard in the air.
void MixFlight(Vec3 from, Vec3 to, float flight, float volume) {
    constexpr float kShortestHeard = 0.3f;
    constexpr float kHeardWithin = 0.45f;
    if (flight > kShortestHeard && Hearing::Rel(from) < kHeardWithin) {
        // Placed halfway along the path, since the sound belongs to neither end.
        Mix({.set = "arrow_flight",
             .at = (from + to) / 2.0f,
             .priority = Distant,
             .volume = volume,
             .delay = 0.02f});
    }
}

/// The bow is drawn again just before the next shot.
void MixNextDraw(const Troop& troop) {
    constexpr float kQuickestHeard = 0.6f;
    constexpr float kHeardWithin = 0.5f;
    constexpr float kDrawSeconds = 0.45f;
    // `attackSpeed` serves as the seconds between two shots: at 1.0 the draw starts after 0.55 s.
    // The 0.6 threshold keeps the delay above 0.15 s, so it cannot turn negative. The troop must
    // have data, which the caller has checked with IsRanged.
    if (troop.data->attackSpeed > kQuickestHeard && Hearing::Rel(troop.at) < kHeardWithin) {
        Mix({.set = "bow_draw",
             .at = troop.at,
             .priority = Distant,
             .volume = 0.22f,
             .delay = troop.data->attackSpeed - kDrawSeconds});
    }
}

// True means that nothing more is to be played for this attack, even if no cue was sent here.
bool MixHeroAttack(const Field& field, const Troop& hero, Vec3 target) {
    if (hero.figure != ZARN_BattleSfx::HeroFigure::None) {
        return true;  // the figure makes its own sounds
    }
    if (IsRanged(hero)) {
        // A ranged hero gets no cue from here. If the skill audio has nothing for its basic
        // effect, false sends the attack on to the plain bow clips.
        return ZARN_SkillAudio::On() && ZARN_SkillAudio::Has(hero.data->zarnBasicVfx);
    }
    Mix({.set = "sl_swing_heavy",
         .at = hero.at,
         .priority = PlayerAction,
         .volume = 0.75f,
         .delay = 0.15f});
    // The blow lands 0.47 s after the swing starts, 0.62 s against 0.15 s. The plain clips use the
    // same impact delay.
    Mix({.set = IsStoneAt(field, target) ? "sl_impact_body" : "sl_impact_wood",
         .at = target,
         .priority = PlayerHitConfirm,
         .volume = 0.8f,
         .delay = kHeroBlowDelay});
    return true;
}

/// False leaves the attack to the plain clips.
bool V2UnitAttack(const Field& field, const Troop& troop, Vec3 target) {
    if (troop.isHero) {
        return MixHeroAttack(field, troop, target);
    }
    // Melee troops other than the hero have no cues here and fall back to the plain swing and hit.
    if (!IsRanged(troop)) {
        return false;
    }
    const float flight = Fly(field, troop.at, target, troop.data->rangedSpeed);
    Mix({.set = "bow_release", .at = troop.at, .volume = 0.55f});
    MixFlight(troop.at, target, flight, /*volume=*/0.28f);
    // The impact waits for the flight computed above, so release, flight and hit stay in step.
    Mix({.set = IsStoneAt(field, target) ? "arrow_stone" : "arrow_wood",
         .at = target,
         .volume = 0.5f,
         .delay = flight});
    MixNextDraw(troop);
    return true;
}

bool ShootsArrows(const Data::Building& building) {
    constexpr float kLeastCharacterRange = 1.5f;
    return building.rangedSpeed > 0 && building.zarnAttackRange < kLeastCharacterRange &&
           building.zarnTag != Data::BuildingTag::kDefendingMaster &&
           building.zarnTag != Data::BuildingTag::kGarrisonMaster &&
           building.id != Data::BuildingID::cannon && building.id != Data::BuildingID::mortor;
}

void MixShotAtHero(const Field& field, Vec3 from, const Troop& hero, float flight) {
    constexpr float kWhizLead = 0.1f;
    // Needs the tuning, known data and the metal element together; a hero without data gets the
    // body sound.
    const bool rings = field.metalTuning && hero.data && hero.data->zarnElement == kMetal;
    Mix({.set = "bow_release", .at = from, .priority = DangerEnemy, .volume = 0.6f});
    Mix({.set = "arrow_whiz",
         .at = hero.at,
         .priority = DangerEnemy,
         .volume = 0.4f,
         .delay = flight - kWhizLead});
    Mix({.set = rings ? "arrow_armor" : "arrow_body",
         .at = hero.at,
         .priority = PlayerHitConfirm,
         .volume = 0.6f,
         .delay = flight});
}

void V2BuildingAttack(const Field& field, Vec3 at, const Data::Building& building,
                      const std::optional<Troop>& target) {
    // Without a target the shot ends one `kUp` below its origin, and the impact becomes
    // `arrow_ground` instead of `arrow_body`.
    const Vec3 end = target ? target->at : at - kUp;
    const float flight = Fly(field, at, end, building.rangedSpeed);
    // Shots at the player's hero use cues of higher priority, so they are less likely to lose
    // their voice than other buildings' shots.
    if (target && target->isHero) {
        MixShotAtHero(field, at, *target, flight);
        return;
    }
    Mix({.set = "bow_release", .at = at, .volume = 0.45f});
    MixFlight(at, end, flight, /*volume=*/0.25f);
    Mix({.set = target ? "arrow_body" : "arrow_ground",
         .at = end,
         .volume = 0.4f,
         .delay = flight});
}

/// Lets a clip through a few times in a short window, and never twice at once.
bool PassesThrottle(const std::string& name) {
    constexpr float kShortestGap = 0.07f;
    constexpr float kWindow = 0.3f;
    constexpr int kMostInWindow = 4;
    static std::map<std::string, std::deque<float>> win;
    std::deque<float>& times = win[name];
    // Old starts leave before the count. Starts at 0, 0.08, 0.16 and 0.24 s pass and one at 0.28 s
    // is refused as the fifth; at 0.32 s the first has left the window, so a clip passes again.
    // Refused clips are not recorded and so do not prolong the wait.
    std::erase_if(times, [](float time) { return Time::Now() - time > kWindow; });
    if (Count(times) >= kMostInWindow ||
        (!times.empty() && Time::Now() - times.back() < kShortestGap)) {
        return false;
    }
    times.push_back(Time::Now());
    return true;
}

/// The volume of a plain clip by its distance from the camera.
float Dist(Vec3 point) {
    constexpr float kReachInViews = 1.6f;
    constexpr float kFarVolume = 0.2f;
    const Handle<Camera> camera = Camera::Main();
    if (!camera) {
        return 1;
    }
    // Compares x and y alone, so the camera's depth does not count. With an orthographic size of 5
    // the reach is 8: a clip 4 units away plays at 0.6 of its volume, one 8 units away at 0.2.
    const float distance = glm::distance(Vec2(point), Vec2(camera->GetNode()->Position()));
    return Lerp(1, kFarVolume, InverseLerp(0, camera->orthographicSize * kReachInViews, distance));
}

}  // namespace

void ZARN_BattleSfx::UnitAttack(const Field& field, const Troop& troop, Vec3 target) {
    // The order matters: the cues are tried first, and a false result, not just a mixer that is
    // off, leads to the plain clips below.
    if (ZARN_AudioMix::On() && V2UnitAttack(field, troop, target)) {
        return;
    }
    if (troop.isHero) {
        // While the figure is casting, the plain swing and hit are left out.
        if (troop.figure != HeroFigure::Casting) {
            PlayClip({.set = "sfx_whoosh_dao", .at = troop.at, .volume = 0.55f, .delay = 0.35f});
            PlayClip(
                {.set = "sfx_hit_chop", .at = target, .volume = 0.45f, .delay = kHeroBlowDelay});
        }
    } else if (IsRanged(troop)) {
        const float flight = Fly(field, troop.at, target, troop.data->rangedSpeed);
        PlayClip({.set = "sfx_bow", .at = troop.at, .volume = 0.5f});
        PlayClip({.set = "sfx_arrow_hit",
                  .at = target,
                  .volume = 0.4f,
                  .delay = std::min(flight, kLongestPlainFlight)});
    } else {
        PlayClip({.set = "sfx_swing_light", .at = troop.at, .volume = 0.45f});
        PlayClip({.set = "sfx_hit_light", .at = target, .volume = 0.4f, .delay = 0.14f});
    }
}

void ZARN_BattleSfx::BuildingAttack(const Field& field, Vec3 at, const Data::Building* building,
                                    const std::optional<Troop>& target) {
    // A null building is tested before it is dereferenced, and ends in the plain clip.
    if (ZARN_AudioMix::On() && building != nullptr && ShootsArrows(*building)) {
        V2BuildingAttack(field, at, *building, target);
    } else {
        PlayClip({.set = "sfx_bow", .at = at, .volume = 0.4f});
    }
}

void ZARN_BattleSfx::UnitHit(Vec3 at) {
    if (!ZARN_AudioMix::On()) {
        PlayClip({.set = "sfx_hit_light", .at = at, .volume = 0.3f});
    }
}

void ZARN_BattleSfx::Play(const std::string& name, float volume, Vec3 at, float delay) {
    if (!ZARN_TLSkillFx::SfxOn()) {
        return;
    }
    if (ZARN_AudioMix::On()) {
        // The mixer does its own thinning, so these clips skip the throttle and do not change
        // Played or Throttled.
        ZARN_AudioMix::Event("@" + name, at, Nearby, volume, delay);
        return;
    }
    if (!PassesThrottle(name)) {
        ++Throttled;
        return;
    }
    ++Played;
    // The name is copied because the caller's string may be gone when a delayed clip starts. The
    // volume is fixed now, from where the camera stands at the request, and the throttle likewise
    // counts the time of the request.
    const auto play = [name, heard = Dist(at) * volume] { ZARN_TLSkillFx::Sfx(name, heard); };
    if (delay > 0) {
        ZARN_TLSkillFx::Runner::After(delay, play);
    } else {
        play();
    }
}

}  // namespace Orvessa::Keepwright
