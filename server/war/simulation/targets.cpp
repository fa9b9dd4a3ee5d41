/*
 * Chooses whom each soldier goes for. LookRound drops a lost target at once, but searches only
 * when the soldier's own timer has run out. Healers then look for a hurt friend, and the others
 * weigh enemies against the house their squad besieges. The men of a squad share squad.foe: what
 * one finds, a comrade who sees nobody may take up. An empty Target means that there is nobody to
 * go for.
 */
#include "server/war/simulation/targets.hpp"

#include <algorithm>

#include "server/war/simulation/damage.hpp"
#include "server/war/simulation/marching.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

/// The best target so far, and how near it is.
struct Choice {
    Target target;
    // Starts as the greatest distance allowed, so whatever is at or beyond it never gets in.
    float distance = 0.0f;

    void Consider(const Target& other, float away) {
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
    // Nobody sees less far than he shoots: with a range of 11 metres, a squad on the march looks
    // 11 metres far, not 9.
    return std::max(IsMarching(war, squad) ? kOnTheMarch : kAtRest, squad.figures.range);
}

Choice NearestEnemy(const War& war, const Soldier& soldier, float sight) {
    Choice choice{.distance = sight};
    war.crowd.ForEachNear(soldier.at, sight, [&](int slot) {
        const Soldier& other = war.troops.soldiers[slot];
        if (other.team != soldier.team && other.IsAlive() && other.health > 0) {
            choice.Consider(SoldierAt(war, slot), Distance(soldier.at, other.at));
        }
    });
    // Generals come after the soldiers, and Consider wants a smaller distance, so at equal
    // distance the soldier stays chosen.
    for (std::size_t lord = 0; lord < war.lords.size(); ++lord) {
        const General& general = war.lords[lord].general;
        if (war.lords[lord].team != soldier.team && !general.isDown) {
            choice.Consider({.what = Target::What::General, .index = static_cast<int>(lord)},
                            Distance(soldier.at, general.at));
        }
    }
    return choice;
}

/// Nobody runs against a wall, or into a river, for somebody beyond it. Shooters need not go there.
bool CanGetAt(const War& war, const Soldier& soldier, const Squad& squad, const Target& target) {
    const MpPoint at = NearestPoint(war, target, soldier.at);
    // Within range the ground does not matter; beyond it the straight line to the target has to be
    // clear.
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
        // A friend counts as hurt below nine tenths of his squad's full health: of 100, that is
        // less than 90. Carts are not healed either.
        if (slot != healer && other.team == soldier.team && other.IsAlive() &&
            other.Kind() != WarKind::kCart && other.Kind() != WarKind::kHealer &&
            other.health < kWorthIt * war.troops.squads[other.squad].figures.health) {
            choice.Consider(SoldierAt(war, slot), Distance(soldier.at, other.at));
        }
    });
    // Only the nearest is tested. If the healer cannot get at him, it has no patient until its
    // next look.
    return CanGetAt(war, soldier, squad, choice.target) ? choice.target : Target();
}

bool IsWithin(const War& war, const Soldier& soldier, const Target& target, float reach) {
    // IsGood comes first, so no distance is measured to a target that is gone.
    return IsGood(war, target) &&
           Distance(soldier.at, NearestPoint(war, target, soldier.at)) < reach;
}

/// The house that the squad is taking down, once it is near.
Target SiegeNear(const War& war, const Soldier& soldier, const Squad& squad) {
    constexpr float kBeyondReach = 8.0f;
    const Target siege{.what = Target::What::House, .index = squad.siege};
    const bool isNear = squad.siege != Ground::kNobody &&
                        IsWithin(war, soldier, siege, squad.figures.range + kBeyondReach);
    return isNear ? siege : Target();
}

Target FindEnemy(War& war, const Soldier& soldier, Squad& squad) {
    constexpr float kHelp = 20.0f;  // metres to a comrade's enemy
    const Target siege = SiegeNear(war, soldier, squad);
    const bool goesToASiege = squad.siege != Ground::kNobody && IsMarching(war, squad);
    // Engines on their way to a siege get the siege even while it is still empty for being too far
    // off. They thus pass enemies by instead of stopping for them.
    if (PrefersHouses(squad) && (siege || goesToASiege)) {
        return siege;
    }
    const Choice nearest = NearestEnemy(war, soldier, SightOf(war, squad));
    if (nearest.target && CanGetAt(war, soldier, squad, nearest.target)) {
        // Kept for the comrades, who fall back on it below, and for other squads, which come to
        // help against it.
        squad.foe = nearest.target;
        return nearest.target;
    }
    const bool canHelp =
        IsWithin(war, soldier, squad.foe, kHelp) && CanGetAt(war, soldier, squad, squad.foe);
    // For all but engines the house comes last, after an enemy of their own and the squad's foe
    // within 20 metres.
    return canHelp ? squad.foe : siege;
}

}  // namespace

void LookRound(War& war, int slot, float seconds) {
    constexpr float kBetweenLooks = 0.35f;
    Soldier& soldier = war.troops.soldiers[slot];
    Squad& squad = war.troops.squads[soldier.squad];
    // Done at every call, ahead of the timer, so nobody goes on striking at what is gone until the
    // next look.
    if (!IsGood(war, soldier.target)) {
        soldier.target = {};
    }
    soldier.thinkIn -= seconds;
    if (soldier.thinkIn > 0 || squad.figures.damage <= 0) {
        return;
    }
    // Gives 0.28 to 0.42 seconds. The chance in it keeps soldiers who began together from all
    // searching in the same step.
    soldier.thinkIn = kBetweenLooks * war.random.Range(0.8f, 1.2f);
    const bool isAtAHouse = soldier.target.what == Target::What::House;
    // A heedless squad keeps the targets it has, and an engine stays at its house until that is no
    // longer good.
    if (squad.heedlessSeconds > 0 || (isAtAHouse && PrefersHouses(squad))) {
        return;
    }
    const Target found = squad.kind == WarKind::kHealer ? FindPatient(war, slot, squad)
                                                        : FindEnemy(war, soldier, squad);
    // Finding nobody does not take a soldier off the house he is at, but it does clear a soldier
    // or general he was after.
    if (found || !isAtAHouse) {
        soldier.target = found;
    }
}

}  // namespace Orvessa::Keepwright::Server::Kharu
