// What soldiers do from tick to tick: fight what is near, and otherwise go on.
#include <algorithm>
#include <ranges>

#include "core/numbers.hpp"
#include "server/war/simulation/steps.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

/// The best target so far, and how near it is.
struct Choice {
    Target target;
    // Begins as the farthest distance that is accepted, so whoever makes a Choice must set it: at
    // zero nothing is ever chosen.
    float distance = 0.0f;

    void Consider(const Target& other, float away) {
        // Of two equally far, the first one stays.
        if (away < distance) {
            target = other;
            distance = away;
        }
    }
};

/// How far a soldier looks for an enemy. One that has nothing else to do looks farther.
float SightOf(const War& war, const Squad& squad) {
    constexpr float kOnTheMarch = 9.0f;
    constexpr float kAtRest = 15.0f;
    // Shooters see at least as far as they shoot. With a range of 20 a squad sees 20 metres at all
    // times, with none 9 on the march and 15 at rest.
    return std::max(IsMarching(war, squad) ? kOnTheMarch : kAtRest, squad.figures.range);
}

Choice NearestEnemy(const War& war, const Soldier& soldier, const Squad& squad) {
    Choice choice{.distance = SightOf(war, squad)};
    // `reach` is passed by value, so the search keeps its full width while `choice.distance`
    // shrinks with each nearer enemy.
    war.crowd.ForEachNear(soldier.at, choice.distance, [&](int slot) {
        const Soldier& other = war.troops.soldiers[slot];
        if (other.team != soldier.team && other.IsAlive() &&
            GoesAfter(war, squad, soldier, SoldierAt(war, slot))) {
            choice.Consider(SoldierAt(war, slot), Distance(soldier.at, other.at));
        }
    });
    // Generals are not in the crowd, so they are gone through one by one and compete with the
    // soldiers by distance.
    for (std::size_t lord = 0; lord < war.lords.size(); ++lord) {
        const General& general = war.lords[lord].general;
        const Target target{.what = Target::What::General, .index = static_cast<int>(lord)};
        if (war.lords[lord].team != soldier.team && !general.isDown &&
            GoesAfter(war, squad, soldier, target)) {
            choice.Consider(target, Distance(soldier.at, general.at));
        }
    }
    return choice;
}

/// Nobody runs against a wall, or into a river, for somebody beyond it. Shooters need not go there.
bool CanGetAt(const War& war, const Soldier& soldier, const Squad& squad, const Target& target) {
    const MpPoint at = NearestPoint(war, target, soldier.at);
    return Distance(soldier.at, at) <= squad.figures.range ||
           war.ground.IsClear(soldier.at, at, soldier.team);
}

/// The nearest friend who is hurt. Healers that kept each other alive would never fall.
Target FindPatient(const War& war, int healer, const Squad& squad) {
    constexpr float kWorthIt = 0.9f;
    constexpr float kWalk = 6.0f;
    const Soldier& soldier = war.troops.soldiers[healer];
    Choice choice{.distance = squad.figures.range + kWalk};
    war.crowd.ForEachNear(soldier.at, choice.distance, [&](int slot) {
        const Soldier& other = war.troops.soldiers[slot];
        // With a full health of 100, a friend at 95 is left alone and one at 89 is a patient.
        if (slot != healer && other.team == soldier.team && other.IsAlive() &&
            other.Kind() != WarKind::kCart && other.Kind() != WarKind::kHealer &&
            other.health < kWorthIt * war.troops.squads[other.squad].figures.health) {
            choice.Consider(SoldierAt(war, slot), Distance(soldier.at, other.at));
        }
    });
    // If nobody was found, the target is empty and counts as within reach, so the empty target is
    // returned either way.
    return CanGetAt(war, soldier, squad, choice.target) ? choice.target : Target();
}

bool IsWithin(const War& war, const Soldier& soldier, const Target& target, float reach) {
    // IsGood() comes first, since a target's slot may be empty or hold somebody else by now.
    return IsGood(war, target) &&
           Distance(soldier.at, NearestPoint(war, target, soldier.at)) < reach;
}

/// The house that the squad is taking down, once it is near.
Target SiegeNear(const War& war, const Soldier& soldier, const Squad& squad) {
    constexpr float kBeyondReach = 8.0f;
    const Target siege{.what = Target::What::House, .index = squad.siege};
    // The test for kNobody must stay in front, or IsGood() would look up a house by that number.
    const bool isNear = squad.siege != Ground::kNobody &&
                        IsWithin(war, soldier, siege, squad.figures.range + kBeyondReach);
    return isNear ? siege : Target();
}

// Tries in turn the siege, for squads that prefer houses, then the nearest enemy, then the enemy a
// comrade found, and last the siege for everybody else.
Target FindEnemy(War& war, const Soldier& soldier, Squad& squad) {
    constexpr float kHelp = 20.0f;  // metres to a comrade's enemy
    const Target siege = SiegeNear(war, soldier, squad);
    const bool goesToASiege = squad.siege != Ground::kNobody && IsMarching(war, squad);
    // On the march to a siege that is still far, `siege` is empty and is returned all the same:
    // the soldier then walks on and no enemy on the way distracts him.
    if (PrefersHouses(squad) && (siege || goesToASiege)) {
        return siege;
    }
    const Choice nearest = NearestEnemy(war, soldier, squad);
    if (nearest.target && CanGetAt(war, soldier, squad, nearest.target)) {
        // Shared by the squad, so that comrades who see nobody themselves can come to help.
        squad.foe = nearest.target;
        return nearest.target;
    }
    // The foe was stored at an earlier look and may have fallen since; IsWithin() checks that
    // before anything else uses it.
    const bool canHelp = IsWithin(war, soldier, squad.foe, kHelp) &&
                         GoesAfter(war, squad, soldier, squad.foe) &&
                         CanGetAt(war, soldier, squad, squad.foe);
    return canHelp ? squad.foe : siege;
}

/// Now and then has a soldier choose its target anew. Forgets one that is no more.
void LookRound(War& war, int slot, float seconds) {
    constexpr float kBetweenLooks = 0.35f;
    Soldier& soldier = war.troops.soldiers[slot];
    Squad& squad = war.troops.squads[soldier.squad];
    if (!IsGood(war, soldier.target)) {
        soldier.target = {};
    }
    soldier.thinkIn -= seconds;
    if (soldier.thinkIn > 0 || squad.figures.damage <= 0) {
        return;
    }
    // Between 0.28 and 0.42 seconds, so that the searches of a crowd spread over several ticks.
    soldier.thinkIn = kBetweenLooks * war.random.Range(0.8f, 1.2f);
    const bool isAtAHouse = soldier.target.what == Target::What::House;
    // Whoever prefers houses stays at the one he has until it falls.
    if (IsLeaving(squad, soldier) || (isAtAHouse && PrefersHouses(squad))) {
        return;
    }
    const Target found = squad.kind == WarKind::kHealer ? FindPatient(war, slot, squad)
                                                        : FindEnemy(war, soldier, squad);
    // A house is given up only for something better. Any other target is dropped when the search
    // finds nothing, so nobody chases an enemy who got away.
    if (found || !isAtAHouse) {
        soldier.target = found;
    }
}

void Heal(War& war, const Target& patient, float health) {
    Soldier& soldier = war.troops.soldiers[patient.index];
    // Healing stops at the full health of the patient's own squad.
    soldier.health =
        std::min(soldier.health + health, war.troops.squads[soldier.squad].figures.health);
}

void Strike(War& war, Soldier& soldier, Squad& squad, MpPoint at) {
    // `ent` stays 0, which keeps soldiers' blows on a village down to one alarm in a while.
    const Striker striker{.team = squad.team, .lord = squad.lord};
    const Figures& figures = squad.figures;
    soldier.reloadIn = figures.reload;
    // Commanders give no new orders to a squad that fought within the last two seconds.
    squad.foughtSeconds = 0;
    war.news.push_back({.type = BfCodes::BE_NATK,
                        .a = BfCodes::CODE_NPC + soldier.id,
                        .value = squad.kind,
                        .at = at,
                        .isNear = true});
    // A healer's soldier target is a friend, so this must return before any damage is dealt.
    // Against a house he strikes like the others.
    if (squad.kind == WarKind::kHealer && soldier.target.what == Target::What::Soldier) {
        Heal(war, soldier.target, figures.damage * static_cast<float>(war.rules.strength.healing));
        return;
    }
    const bool isHouse = soldier.target.what == Target::What::House;
    const auto againstHouses = static_cast<float>(war.rules.strength.againstHouses);
    if (figures.splash > 0) {
        HurtAround(war, at, figures.splash, figures.damage, striker);
    }
    // The splash has already struck a soldier who is the target, so he is not hurt twice. It
    // reaches neither houses nor generals, so those are struck here.
    if (isHouse || figures.splash <= 0 || soldier.target.what == Target::What::General) {
        // HurtHouse() applies a further factor to halls. If damage is 10, `againstHouses` 2 and
        // `againstHalls` 0.5, a hall loses 10 and another house 20.
        Hurt(war, soldier.target, isHouse ? figures.damage * againstHouses : figures.damage,
             striker);
    }
}

/// Goes back a little from whoever comes too near to a shooter.
void KeepDistance(const War& war, Soldier& soldier, const Squad& squad, MpPoint foe,
                  float seconds) {
    constexpr float kTooNear = 0.4f;  // of its range
    constexpr float kBackwards = 0.6f;
    if (soldier.target.what != Target::What::House &&
        Distance(soldier.at, foe) < kTooNear * squad.figures.range) {
        // The goal is the foe's place mirrored through the soldier: standing at x = 10 with a foe
        // at 13, he heads for 7. Shortening the time rather than the speed makes the step slower.
        Walk(war, soldier, squad.figures.speed, soldier.at * 2 - foe, kBackwards * seconds);
        // Set after the step, so that he looks at the foe from his new place.
        soldier.facing = Direction(foe - soldier.at);
    }
}

void Engage(War& war, Soldier& soldier, Squad& squad, float seconds) {
    const MpPoint foe = NearestPoint(war, soldier.target, soldier.at);
    if (Distance(soldier.at, foe) > ReachOf(squad)) {
        const int obstacle = Walk(war, soldier, squad.figures.speed, foe, seconds);
        // A house of the enemy that blocks the way becomes the target itself. One of the own side
        // does not, or soldiers would tear down their own walls.
        if (obstacle != Ground::kNobody && war.villages.houses[obstacle].team != soldier.team) {
            soldier.target = {.what = Target::What::House, .index = obstacle};
        }
        return;
    }
    soldier.facing = Direction(foe - soldier.at);
    // PassTime() counts this down and lets it run below zero, so a rested soldier strikes as soon
    // as he is in reach.
    if (soldier.reloadIn <= 0) {
        Strike(war, soldier, squad, foe);
    } else if (squad.figures.range > 0) {
        KeepDistance(war, soldier, squad, foe, seconds);
    }
}

/// Those who fight side by side do not stand in one spot.
void MakeRoom(War& war, int slot, float seconds) {
    constexpr float kElbow = 0.8f;
    constexpr float kPush = 1.2f;  // metres a second
    Soldier& soldier = war.troops.soldiers[slot];
    MpPoint away;
    war.crowd.ForEachNear(soldier.at, kElbow, [&](int other) {
        const MpPoint apart = soldier.at - war.troops.soldiers[other].at;
        // In the same spot the difference is zero and gives no direction. Of slots 4 and 9, the
        // first is pushed toward +x and the second toward -x.
        if (other != slot && apart.SquaredLength() < kElbow * kElbow) {
            // Two in the same spot go different ways.
            away = away + (apart == MpPoint() ? MpPoint{slot < other ? 1.0f : -1.0f, 0} : apart);
        }
    });
    // Only the direction of the sum counts, so a dense crowd pushes no faster than one neighbour.
    const MpPoint place = soldier.at + Direction(away) * (kPush * seconds);
    // Without this, the push could put a soldier into a wall or other closed ground.
    if (war.ground.IsOpen(war.ground.CellOf(place), soldier.team)) {
        soldier.at = place;
    }
}

void MoveOne(War& war, int slot, Squad& squad, float seconds) {
    Soldier& soldier = war.troops.soldiers[slot];
    LookRound(war, slot, seconds);
    // LookRound() has just cleared a target that is gone, so Engage() can rely on this one.
    if (soldier.target) {
        Engage(war, soldier, squad, seconds);
        MakeRoom(war, slot, seconds);
        return;
    }
    const int wall = FollowWay(war, slot, seconds);
    if (wall != Ground::kNobody) {
        // He begins to strike at the wall in the next tick, when Engage() takes over from the way.
        soldier.target = {.what = Target::What::House, .index = wall};
    }
}

void MoveSquad(War& war, int number, float seconds) {
    Squad& squad = war.troops.squads[number];
    for (const int slot : squad.men) {
        // Men felled earlier in the same tick are still listed until Bury() and must not act.
        if (war.troops.soldiers[slot].IsAlive()) {
            MoveOne(war, slot, squad, seconds);
        }
    }
}

}  // namespace

float ReachOf(const Squad& squad) {
    constexpr float kArm = 1.3f;  // metres that a man with a sword reaches
    // A squad with range 0 reaches 1.3 metres, one with range 20 reaches 20.
    return std::max(squad.figures.range, kArm);
}

// Must run every tick: the squad counters tell how long ago it last struck or was hit, and
// Strike() and HurtSoldier() set them back to zero.
void PassTime(Troops& troops, float seconds) {
    for (const int number : troops.living) {
        Squad& squad = troops.squads[number];
        squad.foughtSeconds += seconds;
        squad.hitSeconds += seconds;
        for (const int slot : squad.men) {
            troops.soldiers[slot].reloadIn -= seconds;
        }
    }
}

void MoveSoldiers(War& war, float seconds) {
    const auto move = [&](int number) { MoveSquad(war, number, seconds); };
    // Whoever comes first strikes first, so they take turns at that.
    war.lastComeFirst = !war.lastComeFirst;
    // Blows take effect at once, so a man felled early in the pass cannot strike back. Turning the
    // order of the squads round at each call shares that advantage; within a squad the order stays
    // the same.
    if (war.lastComeFirst) {
        std::ranges::for_each(war.troops.living | std::views::reverse, move);
    } else {
        std::ranges::for_each(war.troops.living, move);
    }
}

}  // namespace Orvessa::Keepwright::Server::Kharu
