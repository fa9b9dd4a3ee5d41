// What squads do. An order gives a squad its task, which counts until the next one.
#include <algorithm>
#include <utility>

#include "core/numbers.hpp"
#include "server/war/simulation/steps.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

// Distances are in metres.
constexpr float kBeside = 25.0f;    ///< between squads that fight together
constexpr float kPursuit = 8.0f;    ///< for which anybody runs after those who leave a fight
constexpr float kToHelp = 30.0f;    ///< from its post, where a squad helps its comrades
constexpr float kInAFight = 20.0f;  ///< to the nearest enemy

bool IsFighting(const Squad& squad) {
    constexpr float kJustNow = 2.0f;  // seconds
    return std::min(squad.foughtSeconds, squad.hitSeconds) < kJustNow;
}

// ---- Out of a fight

/// Whether a squad only hears of the next point of its route. It is told one point at a time, and
/// the next a little before it is there.
bool IsPassing(const War& war, const Squad& squad, MpPoint to) {
    constexpr float kNearly = 8.0f;
    const MpPoint left = squad.post - war.troops.PlaceOf(squad);
    return IsMarching(war, squad) && !squad.helps && !IsFighting(squad) &&
           left.Length() < kNearly && Dot(left, to - squad.post) > 0;
}

/// Whether an order leads back: home, or to where no enemy is, if that is not farther on. Whoever
/// is sent on has to fight his way.
bool LeadsBack(const War& war, const Squad& squad, MpPoint to, bool holds) {
    constexpr float kAside = 0.5f;  // of the way
    const MpPoint at = war.troops.PlaceOf(squad);
    const MpPoint home = war.villages.all[HomeOf(war, squad.lord)].centre;
    const float on = Distance(to, home) - Distance(at, home);
    return (holds && on < 0) ||
           (on < kAside * Distance(to, at) && !EnemyNear(war, to, squad.team, kInAFight));
}

// ---- Before a village

bool HasHousesNear(const War& war, int village, MpPoint place, float reach) {
    return std::ranges::any_of(war.villages.all[village].buildings, [&](int index) {
        const House& house = war.villages.houses[index];
        return house.Stands() && Distance(house.footprint.NearestTo(place), place) < reach;
    });
}

/// The enemy's village of which houses stand within some metres of a place.
int VillageNear(const War& war, int team, MpPoint place, float reach) {
    for (int number = 0; number < Count(war.villages.all); ++number) {
        if (war.villages.all[number].team != team && HasHousesNear(war, number, place, reach)) {
            return number;
        }
    }
    return Squad::kNobody;
}

/// The village that a squad takes down, or was told to take down.
int BesiegedBy(const War& war, const Squad& squad) {
    constexpr float kAtAHouse = 15.0f;
    if (squad.siege != Ground::kNobody) {
        return war.villages.houses[squad.siege].village;
    }
    return squad.task == Task::Attack ? VillageNear(war, squad.team, squad.post, kAtAHouse)
                                      : Squad::kNobody;
}

/// Whether a place is before the village from which a squad was called back.
bool IsCalledBack(const War& war, const Squad& squad, MpPoint place) {
    constexpr float kBeforeIt = 45.0f;
    return squad.spares != Squad::kNobody && HasHousesNear(war, squad.spares, place, kBeforeIt);
}

/// The village from which an order to stand somewhere calls a squad back, or the last one has.
/// Besiegers are called back with all who were to help them.
int SparedBy(const War& war, const Squad& squad) {
    const MpPoint at = war.troops.PlaceOf(squad);
    for (const int number : war.troops.living) {
        const Squad& other = war.troops.squads[number];
        if (squad.task == Task::Attack && other.lord == squad.lord &&
            Distance(war.troops.PlaceOf(other), at) < kBeside) {
            if (const int village = BesiegedBy(war, other); village != Squad::kNobody) {
                return village;
            }
        }
    }
    const bool isStillThere = IsCalledBack(war, squad, at) || IsCalledBack(war, squad, squad.post);
    return isStillThere ? squad.spares : Squad::kNobody;
}

/// Whether a squad that was sent before a village attacks it. It does as most of those whom it
/// finds there, unless they only rest.
bool JoinsASiege(const War& war, const Squad& squad) {
    constexpr float kBeforeIt = 30.0f;
    constexpr float kTogether = 35.0f;
    if (squad.leftFrom || IsCalledBack(war, squad, squad.post) ||
        VillageNear(war, squad.team, squad.post, kBeforeIt) == Squad::kNobody) {
        return false;
    }
    int attackers = 0;
    for (const int number : war.troops.living) {
        const Squad& other = war.troops.squads[number];
        if (other.lord == squad.lord && Distance(other.post, squad.post) < kTogether) {
            const int attacks = other.task == Task::Stand ? 0 : 1;
            attackers += IsCalledBack(war, other, other.post) ? -1 : attacks;
        }
    }
    return attackers > 0;
}

/// Whom another squad of the same lord fights, or is hit by, nearby. Whoever is to stand somewhere
/// leaves alone whom the others meet on their way to an attack.
std::optional<MpPoint> FoeOfAComrade(const War& war, const Squad& squad) {
    const MpPoint at = war.troops.PlaceOf(squad);
    for (const int number : war.troops.living) {
        const Squad& other = war.troops.squads[number];
        const bool attacks = other.task == Task::Attack && IsMarching(war, other);
        if (&other == &squad || other.lord != squad.lord || !IsFighting(other) ||
            !IsGood(war, other.foe) || HasGotAway(war, other.foe) ||
            (squad.task == Task::Stand && attacks)) {
            continue;
        }
        const MpPoint place = war.troops.PlaceOf(other);
        const MpPoint foe = NearestPoint(war, other.foe, place);
        if (Distance(place, at) < kBeside && Distance(place, foe) < kInAFight &&
            (squad.task == Task::Attack || Distance(foe, squad.post) < kToHelp)) {
            return foe;
        }
    }
    return std::nullopt;
}

}  // namespace

void SendTo(War& war, int number, MpPoint to, bool holds) {
    Squad& squad = war.troops.squads[number];
    const MpPoint at = war.troops.PlaceOf(squad);
    const bool passes = IsPassing(war, squad, to);
    if (!LeadsBack(war, squad, to, holds)) {
        squad.leftFrom.reset();
    } else if (!squad.leftFrom && !passes && EnemyNear(war, at, squad.team, kInAFight)) {
        squad.leftFrom = at;
    }
    squad.spares = holds ? SparedBy(war, squad) : Squad::kNobody;
    squad.task = holds ? Task::March : Task::Attack;
    squad.lastPost = passes ? squad.post : to;
    squad.post = to;
    squad.siege = Ground::kNobody;
    squad.helps = false;
    squad.foe = {};
    for (const int slot : squad.men) {
        war.troops.soldiers[slot].target = {};
    }
    LookForAWay(war, number, to);
}

bool IsLeaving(const Squad& squad, const Soldier& soldier) {
    return squad.leftFrom && (squad.awaitsWay || soldier.leg < Count(squad.way));
}

bool GoesAfter(const War& war, const Squad& squad, const Soldier& soldier, const Target& enemy) {
    const MpPoint at = NearestPoint(war, enemy, soldier.at);
    const float fromItsPost = Distance(at, squad.post);
    const float leash = squad.leftFrom ? kPursuit : squad.helps ? kToHelp : kInAFight;
    return Distance(soldier.at, at) <= ReachOf(squad) ||
           ((squad.task != Task::Stand || fromItsPost < leash) &&
            (!HasGotAway(war, enemy) || fromItsPost < kPursuit));
}

bool HasGotAway(const War& war, const Target& enemy) {
    if (enemy.what != Target::What::Soldier) {
        return false;
    }
    const Soldier& soldier = war.troops.soldiers[enemy.index];
    const std::optional<MpPoint>& leftFrom = war.troops.squads[soldier.squad].leftFrom;
    return leftFrom && Distance(soldier.at, *leftFrom) > kPursuit;
}

void FollowUp(const War& war, Squad& squad) {
    constexpr float kNear = 30.0f;
    const MpPoint at = war.troops.PlaceOf(squad);
    const bool isThere = !squad.awaitsWay && !IsMarching(war, squad);
    if (isThere && squad.task == Task::March) {
        squad.task = JoinsASiege(war, squad) ? Task::Attack : Task::Stand;
        squad.post = at;  // as near as it could get
    }
    if (squad.leftFrom) {
        const bool isFar = Distance(at, *squad.leftFrom) > kNear;
        if ((isThere && (isFar || IsFighting(squad))) || !EnemyNear(war, at, squad.team, kNear)) {
            squad.leftFrom.reset();
        }
    }
}

bool HelpsOrReturns(War& war, int number) {
    constexpr float kFromItsPost = 5.0f;
    Squad& squad = war.troops.squads[number];
    const bool canHelp = !squad.leftFrom && !PrefersHouses(squad) && squad.kind != WarKind::kHealer;
    if (const auto foe = canHelp ? FoeOfAComrade(war, squad) : std::nullopt) {
        squad.helps = true;
        LookForAWay(war, number, *foe);
        return true;
    }
    const bool wasDrawnAway =
        squad.task == Task::Stand && Distance(war.troops.PlaceOf(squad), squad.post) > kFromItsPost;
    if ((std::exchange(squad.helps, false) || wasDrawnAway) && squad.siege == Ground::kNobody) {
        LookForAWay(war, number, squad.post);
        return true;
    }
    return false;
}

}  // namespace Orvessa::Keepwright::Server::Kharu
