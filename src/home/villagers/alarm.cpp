/*
 * Rates how near a raid is and steers the villagers through it. UpdateAlert looks at the enemies,
 * kills whoever is caught, notes damage and then moves crowd.Level; entering EVACUATE puts those
 * outdoors into St::ALERT. From there StepShelter carries a villager through FLEE, SHELTERED and
 * RETURN_TO_ROUTINE back to the plaza or to work. The two halves meet in the Crowd: its level and
 * a villager's returnAt let the hidden come out, while the villagers' states decide when the level
 * may become SHELTERED or SAFE. The crowd's clock and enemies must be up to date before
 * UpdateAlert.
 */
#include "home/villagers/alarm.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "home/doors/action_world.hpp"
#include "home/villagers/jobs.hpp"
#include "home/villagers/routine.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

// ---- AlertWatch

namespace {

/// Attackers kill villagers whom they catch in the open.
constexpr OnUnlessZero KillsCivilians{"-zarncivkill"};

/// Cells from the nearest enemy.
constexpr float kAtTheDoor = 8;
// Below this the level is ENEMY_NEAR, unless the town has already taken cover.
constexpr float kNear = 12;
// An evacuation can end only beyond this. It lies well outside kAtTheDoor, so an enemy who wavers
// around 8 cells does not switch the alarm on and off.
constexpr float kGone = 22;
constexpr float kInSight = 26;
// A look that finds an enemy nearer than this starts the wait for calm afresh.
constexpr float kThreat = 30;

// Guards count as covered wherever they stand: they are not caught, do not run at the alarm, and
// do not keep the town from being SHELTERED.
bool IsCovered(const Civ& civ) {
    return civ.hidden || civ.st == St::SHELTERED || civ.IsGuard();
}

bool IsBackOutside(const Civ& civ) {
    return !civ.hidden && civ.st != St::FLEE && civ.st != St::RETURN_TO_ROUTINE;
}

bool CanBeCaught(const Civ& civ) {
    return !civ.deadT && !IsCovered(civ);
}

// The dead take the state SHELTERED without being hidden. IsCovered and IsBackOutside then both
// hold for them, so they hold up neither the SHELTERED level nor the return to SAFE.
void Kill(Crowd& crowd, Civ& civ, const Enemy& enemy) {
    EndLife(civ);
    if (crowd.doors) {
        crowd.doors->Drop(civ);
    }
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
    if (!look_.IsDue(crowd.now)) {
        return;
    }
    const Sight sight = Look(crowd);
    KillCaught(crowd);
    const bool wasHit = NoticeDamage(crowd, townHealth);
    // Renewed before NextLevel reads it, so calm is counted from the last look that found damage
    // or an enemy within kThreat.
    if (wasHit || sight.near < kThreat) {
        lastThreatT = crowd.now;
    }
    const Alert next = NextLevel(crowd, sight, wasHit);
    if (next != crowd.Level) {
        SetLevel(crowd, next, sight);
    }
}

// Without enemies `near` keeps its 999, which lies beyond every threshold and so reads as calm.
AlertWatch::Sight AlertWatch::Look(const Crowd& crowd) {
    Sight sight{.alive = Count(crowd.enemies)};
    const Vec2 core = crowd.town.Core();
    for (const Enemy& enemy : crowd.enemies) {
        sight.near = std::min(sight.near, Distance(enemy.pos, core));
        for (const Civ& civ : crowd.civs) {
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
        const auto caught = std::ranges::find_if(crowd.civs, [&](const Civ& civ) {
            return CanBeCaught(civ) && Distance(civ.pos, enemy.pos) <= kArmsLength;
        });
        // An enemy takes at most one victim per look. The count is not reset here, so the cap
        // holds for as long as this watch lasts.
        if (kills >= CIV_KILL_MAX || !KillsCivilians()) {
            return;
        }
        if (caught != crowd.civs.end()) {
            Kill(crowd, *caught, enemy);
            ++kills;
            Log::Info("[CITY] dan bi ha: {} #{} boi {} tai ({},{}) | {}/{}", caught->kind,
                      caught->id, Data::ToString(enemy.kind), Format::Number(caught->pos.x, "0.0"),
                      Format::Number(caught->pos.y, "0.0"), kills, CIV_KILL_MAX);
        }
    }
}

/// True when the town has lost health since the last look.
bool AlertWatch::NoticeDamage(const Crowd& crowd, std::optional<int> townHealth) {
    constexpr int kLeastDrop = 2;
    if (!townHealth || !damageLook_.IsDue(crowd.now)) {
        return false;
    }
    // The first sum only sets the mark. After 500, a sum of 499 is no hit and 498 is one. The mark
    // then moves to the new sum either way, so small losses do not add up over several looks.
    const bool wasHit = lastBldHpSig && *townHealth <= *lastBldHpSig - kLeastDrop;
    lastBldHpSig = townHealth;
    return wasHit;
}

bool AlertWatch::IsDrill(const Crowd& crowd) const {
    return devAlertAt >= 0 && !devDone && crowd.now - crowd.battleT0 >= devAlertAt;
}

Alert AlertWatch::NextLevel(const Crowd& crowd, const Sight& sight, bool wasHit) {
    constexpr float kCalmAfter = 4;
    constexpr float kDrillLasts = 14;
    constexpr float kLeastReturn = 3;
    using enum Alert;
    const Alert level = crowd.Level;
    const bool drill = IsDrill(crowd);

    // Cover is left only by way of SAFE_RETURN, however far off the enemy is. A drill set for 20 s
    // evacuates the town at 20 and lets it go after 34, if everyone is covered and no enemy is
    // alive by then.
    if (level == EVACUATE || level == Alert::SHELTERED) {
        const bool isGone = sight.near > kGone && !drill && crowd.now - lastThreatT > kCalmAfter;
        const bool isOver = drill && level == Alert::SHELTERED && sight.alive == 0 &&
                            crowd.now - crowd.battleT0 > devAlertAt + kDrillLasts;
        // Kept for good, or IsDrill would still hold at the next look and evacuate the town again.
        devDone = devDone || isOver;
        if (isGone || isOver) {
            return SAFE_RETURN;
        }
        return std::ranges::all_of(crowd.civs, IsCovered) ? Alert::SHELTERED : level;
    }
    if (drill || sight.near < kAtTheDoor) {
        return EVACUATE;
    }
    if (sight.near < kNear) {
        return ENEMY_NEAR;
    }
    // Asked after the nearer distances, so an enemy at 10 cells breaks off the return, while one
    // at 20 does not.
    if (level == SAFE_RETURN) {
        const bool isDone = crowd.now - crowd.LevelSince > kLeastReturn &&
                            std::ranges::all_of(crowd.civs, IsBackOutside);
        return isDone ? SAFE : SAFE_RETURN;
    }
    if (sight.near < kInSight) {
        return SUSPICIOUS;
    }
    // Damage with no enemy within kInSight raises the alarm only in a town that was at SAFE.
    return wasHit && level == SAFE ? EVACUATE : SAFE;
}

void AlertWatch::SetLevel(Crowd& crowd, Alert level, const Sight& sight) {
    constexpr float kStartled = 1.2f;
    // Logged first, while crowd.Level still holds the level that is being left.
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
    gongPlayed = gongPlayed && level != Alert::SAFE_RETURN;
    for (Civ& civ : crowd.civs) {
        if (level == Alert::ENEMY_NEAR) {
            civ.scaredUntil = crowd.now + kStartled;
        } else if (level == Alert::SAFE_RETURN) {
            // Each villager draws a time of their own, so that they come out one by one rather
            // than in a crowd.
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
        if (IsCovered(civ) || civ.st == St::FLEE) {
            continue;
        }
        EndLife(civ);
        // Has to read the state before ALERT overwrites it; ReturnToRoutine later chooses between
        // plaza and work by it.
        civ.resume = Resumable(civ.st);
        civ.st = St::ALERT;
        civ.path.clear();
        civ.t = 0;
        // The waits run 0.35, 0.47, 0.59 and 0.71 s, and the fifth villager starts again at 0.35.
        civ.dur = 0.35f + 0.12f * static_cast<float>(heard++ % 4);
    }
}

// ---- Shelter

namespace {

constexpr float kTooClose = 4;  ///< cells from a shelter's door to an enemy

std::string NameOf(const Civ& civ) {
    return fmt::format("{}#{}", civ.kind, civ.id);
}

/// The lower the better: near, and not toward the enemy.
float ShelterCost(const Site& site, const Civ& civ, Vec2 threat) {
    // A door 5 cells from the villager and 6 from the enemy costs 5 + 2 * 2 = 9. One that is 8
    // cells away but 10 from the enemy costs 8, and wins.
    constexpr float kComfortable = 8;
    return Distance(site.door, civ.pos) +
           2 * std::max(0.0f, kComfortable - Distance(site.door, threat));
}

/// Home if it is safe. Null when no building is.
SitePtr BestShelter(const Crowd& crowd, const Civ& civ, Vec2 threat) {
    const auto isSafe = [&](const SitePtr& site) {
        return IsAlive(site) && Distance(site->door, threat) > kTooClose &&
               crowd.town.AreConnected(site->doorOut, civ.pos);
    };
    // A safe home wins even over a nearer shelter. A gate is never taken as a shelter, neither
    // here nor among the choices below.
    if (civ.home->type != "GATE" && isSafe(civ.home)) {
        return civ.home;
    }
    std::vector<SitePtr> choices = crowd.town.SitesOf({"HOUSE", "HALL", "GRANARY", "WAREHOUSE"});
    std::erase_if(choices, std::not_fn(isSafe));
    const auto best = std::ranges::min_element(
        choices, {}, [&](const SitePtr& site) { return ShelterCost(*site, civ, threat); });
    return best == choices.end() ? nullptr : *best;
}

// Needs the newcomer's shelter to be set already. The newcomer is left out by id, since someone
// who chooses anew may still be in FLEE.
int QueueLength(const Crowd& crowd, const Civ& newcomer) {
    return static_cast<int>(std::ranges::count_if(crowd.civs, [&](const Civ& civ) {
        return civ.id != newcomer.id && !civ.deadT && civ.shelter == newcomer.shelter &&
               (civ.st == St::FLEE || civ.st == St::SHELTERED);
    }));
}

/// In rows of three before the door.
Vec2 QueuePlace(const Site& shelter, int slot) {
    // Slot 0 stands 0.38 to one side of the door, slot 1 before it, slot 2 on the other side; slot
    // 3 is behind slot 0, 0.45 farther out.
    const Vec2 out = OutDir(shelter.doorSide);
    const Vec2 aside(-out.y, out.x);
    return shelter.doorOut + aside * (0.38f * static_cast<float>(slot % 3 - 1)) +
           out * (0.45f * static_cast<float>(slot / 3));
}

/// It is asked in every step until there is a shelter, and sets out again only for a new place.
void RunToRally(const Crowd& crowd, Civ& civ, Vec2 threat) {
    constexpr float kBeyondCore = 9;
    const Vec2 core = crowd.town.Core();
    const Vec2 rally = core + Normalized(core - threat) * kBeyondCore;
    const bool isNew = !civ.rallyCell;
    // Setting out again for the same cell in every step would restart the walk each time.
    if (civ.rallyCell == CellAt(rally)) {
        return;
    }
    civ.rallyCell = CellAt(rally);
    crowd.Go(civ, St::FLEE, rally);
    if (isNew) {
        Log::Info("[CITY] {} -> DIEM TAP KET", NameOf(civ));
    }
}

/// Sends a villager to a shelter away from the enemy; without one, to the far side of the town.
void PickShelter(const Crowd& crowd, Civ& civ) {
    // Used as a place in cells, in spite of its name: distances are measured to it.
    const Vec2 threat = crowd.ThreatDir(civ.pos);
    // Zero tells Flee that the wait at the door has not begun.
    civ.dur = 0;
    civ.shelter = BestShelter(crowd, civ, threat);
    if (!civ.shelter) {
        civ.slot = 0;
        RunToRally(crowd, civ, threat);
        return;
    }
    civ.rallyCell.reset();
    civ.slot = QueueLength(crowd, civ);
    crowd.Go(civ, St::FLEE, QueuePlace(*civ.shelter, civ.slot));
}

void TakeFright(const Crowd& crowd, Civ& civ) {
    civ.FaceTo(crowd.ThreatDir(civ.pos));
    civ.act = C_SCARED;
    if (civ.t >= civ.dur) {
        civ.carrying = false;
        PickShelter(crowd, civ);
    }
}

void Flee(Crowd& crowd, Civ& civ) {
    // Also true while there is no shelter at all, so someone on the way to the rally point keeps
    // asking for one.
    if (!IsAlive(civ.shelter)) {
        PickShelter(crowd, civ);
        return;
    }
    if (!civ.Arrived()) {
        return;
    }
    // On arrival the wait is set by the slot: 0.15 s for slot 0, 1.2 s for slot 3. After it, Enter
    // is asked again in each step until it lets the villager in.
    if (civ.dur <= 0) {
        civ.dur = 0.35f * static_cast<float>(civ.slot) + 0.15f;
        civ.t = 0;
        civ.FaceTo(civ.shelter->foot.Center());
    } else if (civ.t >= civ.dur && crowd.Enter(civ, civ.shelter)) {
        civ.t = 0;
        civ.st = St::SHELTERED;
        civ.hidden = true;
        Log::Info("[CITY] {} vao tru {} (slot {}) t={}s", NameOf(civ), civ.shelter->type, civ.slot,
                  Format::Number(crowd.now - crowd.battleT0, "0.0"));
    }
}

void StepOutAt(const Crowd& crowd, Civ& civ, Vec2 place) {
    // Both positions are set together, so the jump to the door leaves no distance between them.
    civ.hidden = false;
    civ.pos = civ.lastPos = crowd.town.FreePoint(place);
}

void ComeOut(Crowd& crowd, Civ& civ) {
    StepOutAt(crowd, civ, civ.shelter->doorOut + Vec2(civ.lane, -0.1f));
    civ.returnAt.reset();
    civ.st = St::RETURN_TO_ROUTINE;
    civ.t = 0;
    civ.dur = crowd.random.Range(0.6f, 1.4f);
    civ.act = C_IDLE;
    civ.yaw = HeadingOf({0, -1});
}

void Hide(Crowd& crowd, Civ& civ) {
    civ.hidden = true;
    if (!IsAlive(civ.shelter)) {
        StepOutAt(crowd, civ, civ.shelter->doorOut);
        Log::Info("[CITY] noi tru vo -> {} chay tiep", NameOf(civ));
        PickShelter(crowd, civ);
    } else if (crowd.Level == Alert::SAFE || crowd.Level == Alert::SAFE_RETURN) {
        // Someone who was still running when the danger passed goes in first, and comes out here
        // in turn.
        if (!civ.returnAt) {
            civ.returnAt = crowd.now + crowd.random.Range(1.0f, 6.0f);
        }
        if (crowd.now >= *civ.returnAt) {
            ComeOut(crowd, civ);
        }
    }
}

void ReturnToRoutine(Crowd& crowd, Civ& civ) {
    if (civ.t < civ.dur) {
        return;
    }
    // Assigned anew after the raid; whoever ends up without work goes to the plaza.
    AssignJob(crowd.town, civ);
    if (civ.resume == St::SOCIAL_IDLE || !civ.work) {
        GoToPlaza(crowd, civ);
    } else {
        GoToWork(crowd, civ);
    }
}

}  // namespace

// One handler runs per step, so a state that it sets is first acted on in the next one.
void StepShelter(Crowd& crowd, Civ& civ) {
    if (civ.st == St::ALERT) {
        TakeFright(crowd, civ);
    } else if (civ.st == St::FLEE) {
        Flee(crowd, civ);
    } else if (civ.st == St::SHELTERED) {
        Hide(crowd, civ);
    } else if (civ.st == St::RETURN_TO_ROUTINE) {
        ReturnToRoutine(crowd, civ);
    }
}

}  // namespace Orvessa::Keepwright
