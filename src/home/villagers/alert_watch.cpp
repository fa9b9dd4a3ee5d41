/*
 * Turns the enemies' distance and the town's health into one alert level for the whole crowd. A
 * look runs in a fixed order: measure, kill the caught, compare health, choose the next level, and
 * apply it if it differs. NextLevel judges and SetLevel acts, by sounding the gong, frightening
 * villagers or giving them a time to come out. Crowd carries the results, while the watch keeps
 * what must outlast a look: the last threat, the last health, the drill and the kills.
 */
#include "home/villagers/alert_watch.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "home/doors/action_world.hpp"
#include "home/villagers/pastimes.hpp"
#include "home/villagers/routine.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Attackers kill villagers whom they catch in the open.
constexpr OnUnlessZero KillsCivilians{"-zarncivkill"};

/// Cells from the nearest enemy.
constexpr float kAtTheDoor = 8;
// From here down to kAtTheDoor villagers are only startled; nobody is sent running yet.
constexpr float kNear = 12;
// Wider than the distance that starts an evacuation, so that a small step back by the enemy does
// not end it.
constexpr float kGone = 22;
// Below this a calm town turns SUSPICIOUS.
constexpr float kInSight = 26;
constexpr float kThreat = 30;

bool IsCovered(const Civ& civ) {
    return civ.hidden || civ.st == St::SHELTERED || civ.IsGuard();
}

// Holds the town in SAFE_RETURN while anyone is hidden, running or just out of the door.
bool IsBackOutside(const Civ& civ) {
    return !civ.hidden && civ.st != St::FLEE && civ.st != St::RETURN_TO_ROUTINE;
}

bool CanBeCaught(const Civ& civ) {
    return !civ.deadT && !IsCovered(civ);
}

void Kill(Crowd& crowd, Civ& civ, const Enemy& enemy) {
    EndLife(civ);
    if (crowd.doors) {
        crowd.doors->Drop(civ);
    }
    // The time of death also keeps later enemies off: CanBeCaught no longer holds, so nobody is
    // killed twice.
    civ.deadT = crowd.now;
    civ.st = St::SHELTERED;
    civ.path.clear();
    civ.carrying = false;
    civ.FaceTo(enemy.pos);
    crowd.sounds.push_back(
        {.name = crowd.random.Chance(0.5f) ? "ZARN_SFX3/troop_die_01" : "ZARN_SFX3/troop_die_02",
         .cell = civ.pos,
         .volume = 0.8f});
}

}  // namespace

void AlertWatch::UpdateAlert(Crowd& crowd, std::optional<int> townHealth) {
    // The looks between are skipped whole, so a level, once set, stands for at least one interval.
    if (!look_.IsDue(crowd.now)) {
        return;
    }
    const Sight sight = Look(crowd);
    KillCaught(crowd);
    const bool wasHit = NoticeDamage(crowd, townHealth);
    if (wasHit || sight.near < kThreat) {
        lastThreatT = crowd.now;
    }
    const Alert next = NextLevel(crowd, sight, wasHit);
    if (next != crowd.Level) {
        SetLevel(crowd, next, sight);
    }
}

AlertWatch::Sight AlertWatch::Look(const Crowd& crowd) {
    Sight sight{.alive = Count(crowd.enemies)};
    const Vec2 core = crowd.town.Core();
    for (const Enemy& enemy : crowd.enemies) {
        sight.near = std::min(sight.near, Distance(enemy.pos, core));
        for (const Civ& civ : crowd.civs) {
            // Those indoors draw no danger to the town; an enemy at their door matters by the
            // distance to the core or to others outside.
            if (!civ.hidden) {
                sight.near = std::min(sight.near, Distance(enemy.pos, civ.pos));
            }
        }
    }
    return sight;
}

void AlertWatch::KillCaught(Crowd& crowd) {
    constexpr float kArmsLength = 0.85f;
    for (const Enemy& enemy : crowd.enemies) {
        // The first in the crowd's order within reach, not the nearest.
        const auto caught = std::ranges::find_if(crowd.civs, [&](const Civ& civ) {
            return CanBeCaught(civ) && Distance(civ.pos, enemy.pos) <= kArmsLength;
        });
        if (kills >= CIV_KILL_MAX || !KillsCivilians()) {
            return;
        }
        if (caught != crowd.civs.end()) {
            Kill(crowd, *caught, enemy);
            ++kills;
            Log::Info("[CITY] dan bi ha: {} #{} boi {} tai ({},{}) | {}/{}", caught->kind,
                      caught->id, enemy.name, Format::Number(caught->pos.x, "0.0"),
                      Format::Number(caught->pos.y, "0.0"), kills, CIV_KILL_MAX);
        }
    }
}

/// True when the town has lost health since the last look.
bool AlertWatch::NoticeDamage(const Crowd& crowd, std::optional<int> townHealth) {
    constexpr int kLeastDrop = 2;
    // The timer is asked only when there is a health to compare, so time without a battle uses up
    // no look.
    if (!townHealth || !damageLook_.IsDue(crowd.now)) {
        return false;
    }
    const bool wasHit = lastBldHpSig && *townHealth <= *lastBldHpSig - kLeastDrop;
    lastBldHpSig = townHealth;
    return wasHit;
}

bool AlertWatch::IsDrill(const Crowd& crowd) const {
    // Runs on the battle's clock, and stays true from devAlertAt on until devDone ends it.
    return devAlertAt >= 0 && !devDone && crowd.now - crowd.battleT0 >= devAlertAt;
}

Alert AlertWatch::NextLevel(const Crowd& crowd, const Sight& sight, bool wasHit) {
    constexpr float kCalmAfter = 4;
    constexpr float kDrillLasts = 14;
    constexpr float kLeastReturn = 3;
    using enum Alert;
    const Alert level = crowd.Level;
    const bool drill = IsDrill(crowd);

    if (level == EVACUATE || level == Alert::SHELTERED) {
        // The last threat is renewed in the same look by an enemy under kThreat, so the 4 s of
        // calm start once the nearest is 30 cells away or more.
        const bool isGone = sight.near > kGone && !drill && crowd.now - lastThreatT > kCalmAfter;
        const bool isOver = drill && level == Alert::SHELTERED && sight.alive == 0 &&
                            crowd.now - crowd.battleT0 > devAlertAt + kDrillLasts;
        devDone = devDone || isOver;
        if (isGone || isOver) {
            return SAFE_RETURN;
        }
        // With SHELTERED as the level, someone who has to leave a ruined shelter does not bring
        // EVACUATE back.
        return std::ranges::all_of(crowd.civs, IsCovered) ? Alert::SHELTERED : level;
    }
    if (drill || sight.near < kAtTheDoor) {
        return EVACUATE;
    }
    if (sight.near < kNear) {
        return ENEMY_NEAR;
    }
    if (level == SAFE_RETURN) {
        // The 3 s are a minimum; a single straggler prolongs the return beyond them.
        const bool isDone = crowd.now - crowd.LevelSince > kLeastReturn &&
                            std::ranges::all_of(crowd.civs, IsBackOutside);
        return isDone ? SAFE : SAFE_RETURN;
    }
    if (sight.near < kInSight) {
        return SUSPICIOUS;
    }
    return wasHit && level == SAFE ? EVACUATE : SAFE;
}

void AlertWatch::SetLevel(Crowd& crowd, Alert level, const Sight& sight) {
    constexpr float kStartled = 1.2f;
    Log::Info("[CITY] ALERT {} -> {} | t={}s | dich song {}, gan nhat {} o | an {}/{}",
              Data::ToString(crowd.Level), Data::ToString(level),
              Format::Number(crowd.now - crowd.battleT0, "0.0"), sight.alive,
              Format::Number(sight.near, "0.0"), std::ranges::count(crowd.civs, true, &Civ::hidden),
              crowd.civs.size());
    crowd.Level = level;
    crowd.LevelSince = crowd.now;
    if (level == Alert::EVACUATE) {
        SoundAlarm(crowd);
    }
    // Cleared on the way back to calm, so that the next evacuation is heard again.
    gongPlayed = gongPlayed && level != Alert::SAFE_RETURN;
    for (Civ& civ : crowd.civs) {
        if (level == Alert::ENEMY_NEAR) {
            civ.scaredUntil = crowd.now + kStartled;
        } else if (level == Alert::SAFE_RETURN) {
            civ.returnAt = crowd.now + crowd.random.Range(1.0f, 6.0f);
        }
    }
}

/// Villagers hear it one after another.
void AlertWatch::SoundAlarm(Crowd& crowd) {
    if (!gongPlayed) {
        gongPlayed = true;
        crowd.sounds.push_back({.name = "city_gong", .cell = crowd.town.Core(), .volume = 1});
    }
    int heard = 0;
    for (Civ& civ : crowd.civs) {
        // Those already running keep their shelter and their place in the queue.
        if (IsCovered(civ) || civ.st == St::FLEE) {
            continue;
        }
        EndLife(civ);
        // Taken before the state becomes ALERT, or what they were doing would be lost.
        civ.resume = Resumable(civ.st);
        civ.st = St::ALERT;
        civ.path.clear();
        civ.t = 0;
        // Spreads the start over four delays, 0.12 s apart, so that the crowd does not turn as
        // one.
        civ.dur = 0.35f + 0.12f * static_cast<float>(heard++ % 4);
    }
}

}  // namespace Orvessa::Keepwright
