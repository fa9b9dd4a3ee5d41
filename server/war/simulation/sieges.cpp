// Squads that stand in an enemy's village take it down, and towers defend it.
#include <algorithm>

#include "core/numbers.hpp"
#include "net/wire/battlefield/tail.hpp"
#include "server/war/simulation/steps.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

constexpr float kFromTheSquad = 30.0f;  ///< metres to a house that is still its business

/// How far away a house seems to a squad: the one that seems nearest is next. Engines prefer what
/// keeps the others out; nobody else breaks a wall that is not in the way.
float SeemingDistance(const House& house, const Squad& squad, float distance) {
    constexpr float kPreferred = 0.4f;
    constexpr float kNever = 1e9f;
    // To an engine, a tower 20 metres away seems 8 away and goes before a plain house at 10.
    if (PrefersHouses(squad) && (house.IsWall() || house.Shoots())) {
        return kPreferred * distance;
    }
    // kNever is far above the 30 metres that NextHouse starts from, so such a wall is never its
    // choice.
    return house.IsWall() ? kNever : distance;
}

int NextHouse(const War& war, const Squad& squad, MpPoint at) {
    constexpr float kHalfAVillage = 35.0f;  // to its corner
    int next = Ground::kNobody;
    float nearest = kFromTheSquad;
    for (int number = 0; number < Count(war.villages.all); ++number) {
        const Village& village = war.villages.all[number];
        // A village whose centre is more than 30 + 35 = 65 metres away has no house within reach,
        // which spares the look at each of them.
        if (village.team == squad.team || village.fallen ||
            Distance(village.centre, at) > kFromTheSquad + kHalfAVillage) {
            continue;
        }
        for (const auto* houses : {&village.buildings, &village.walls}) {
            for (const int index : *houses) {
                const House& house = war.villages.houses[index];
                const float distance = Distance(house.footprint.NearestTo(at), at);
                const float seeming = SeemingDistance(house, squad, distance);
                // The true distance has its own limit, because a preferred tower 70 metres away
                // would seem only 28 away and pass the other test.
                if (house.Stands() && distance < kFromTheSquad && seeming < nearest) {
                    nearest = seeming;
                    next = index;
                }
            }
        }
    }
    return next;
}

void Besiege(War& war, int number, int index) {
    constexpr float kBesideIt = 1.2f;
    Squad& squad = war.troops.squads[number];
    const Footprint& house = war.villages.houses[index].footprint;
    const MpPoint size = house.high - house.low;
    // The men find their house through this index: SiegeNear offers it as a target once they are
    // close. A new order from SendTo clears it.
    squad.siege = index;
    // The way may end short of the middle by half the longer side plus the range, or 1.2 metres
    // for short arms. For a house of 4 by 3 metres and a range of 0.5, that is 2 + 1.2 = 3.2.
    LookForAWay(war, number, house.Middle(),
                std::max(size.x, size.z) / 2 + std::max(squad.figures.range, kBesideIt));
}

bool IsIdle(const War& war, const Squad& squad) {
    // One man with a target keeps the whole squad busy. For engines only a house counts, so a
    // soldier as target does not stop them from being sent to the next house.
    const bool fights = std::ranges::any_of(squad.men, [&](int slot) {
        const Target& target = war.troops.soldiers[slot].target;
        return target && (target.what == Target::What::House || !PrefersHouses(squad));
    });
    // A squad that still waits for its way is not idle, or it would ask for another at the next
    // look.
    return !fights && !squad.awaitsWay && !IsMarching(war, squad);
}

void Shoot(War& war, const House& tower, const Target& target) {
    const Striker striker{.team = tower.team};
    const float damage = tower.damage * static_cast<float>(war.rules.strength.defences);
    const MpPoint at = NearestPoint(war, target, tower.At());
    war.news.push_back({.type = BfCodes::BE_KVSHOT,
                        .a = ToBfUnits(tower.At().x),
                        .b = ToBfUnits(tower.At().z),
                        .value = static_cast<int>(tower.kind),
                        .at = at,
                        .isNear = true});
    if (tower.splash > 0) {
        HurtAround(war, at, tower.splash, damage, striker);
    }
    // With splash, the harm to soldiers comes from HurtAround alone; a general who was aimed at is
    // struck directly as well.
    if (tower.splash <= 0 || target.what == Target::What::General) {
        Hurt(war, target, damage, striker);
    }
}

/// Goes at whoever strikes the hall, though houses stand between them, or back to its post.
void Guard(War& war, int number) {
    constexpr double kJustNow = 2.0;     // seconds
    constexpr float kAtTheHall = 15.0f;  // metres: engines shoot 11
    constexpr float kFromItsPost = 8.0f;
    const Squad& squad = war.troops.squads[number];
    const Village& village = war.villages.all[squad.village];
    const House& hall = war.villages.houses[village.hall];
    // Two seconds after the last hit the alarm is over, and a fallen village raises none. The
    // garrison then turns back to its post.
    const bool isStruck = !village.fallen && war.seconds < hall.hitAt + kJustNow;
    const Target enemy = isStruck ? EnemyNear(war, hall.At(), hall.team, kAtTheHall) : Target();
    if (enemy) {
        // This leaves squad.post as it was, so the branch below can bring the garrison home later.
        LookForAWay(war, number, NearestPoint(war, enemy, hall.At()));
    } else if (Distance(war.troops.PlaceOf(squad), squad.post) > kFromItsPost) {
        LookForAWay(war, number, squad.post);
    }
}

void FindWork(War& war, int number) {
    const Squad& squad = war.troops.squads[number];
    // HelpsOrReturns must be asked first, even for a squad that stands: it may itself start a
    // march to a comrade or back to the post. Only a squad that needs neither, and is not told to
    // stand, looks for a house.
    if (HelpsOrReturns(war, number) || squad.task == Task::Stand) {
        return;
    }
    const int house = NextHouse(war, squad, war.troops.PlaceOf(squad));
    if (house != Ground::kNobody) {
        Besiege(war, number, house);
    }
}

}  // namespace

// Each enemy accepted lowers the limit for the next, so the nearest remains. One closer than
// blindReach is passed over: with a blind range of 4, an enemy at 3 metres is ignored and one at 6
// is taken. Exactly at reach is too far. The target stays empty if nobody fits.
Target EnemyNear(const War& war, MpPoint place, int team, float reach, float blindReach) {
    Target target;
    float nearest = reach;
    const auto consider = [&](const Target& other, MpPoint at) {
        const float distance = Distance(place, at);
        if (distance < nearest && distance >= blindReach) {
            nearest = distance;
            target = other;
        }
    };
    war.crowd.ForEachNear(place, reach, [&](int slot) {
        const Soldier& soldier = war.troops.soldiers[slot];
        if (soldier.IsAlive() && soldier.team != team) {
            consider(SoldierAt(war, slot), soldier.at);
        }
    });
    // Generals are kept with their lords, so they are gone through apart from the soldiers of the
    // crowd.
    for (int lord = 0; lord < Count(war.lords); ++lord) {
        const General& general = war.lords[lord].general;
        if (war.lords[lord].team != team && !general.isDown) {
            consider({.what = Target::What::General, .index = lord}, general.at);
        }
    }
    return target;
}

void LookForWork(War& war, float seconds) {
    constexpr float kBetweenLooks = 1.0f;
    for (const int number : war.troops.living) {
        Squad& squad = war.troops.squads[number];
        squad.lookIn -= seconds;
        // Squads that do no damage get no work here, neither houses nor guard duty.
        if (squad.lookIn > 0 || squad.figures.damage <= 0) {
            continue;
        }
        squad.lookIn = kBetweenLooks;
        // This comes before the search for work, because it turns a finished march into standing
        // or attacking, and FindWork goes by that task. It also moves the post to where the squad
        // has come to a halt.
        FollowUp(war, squad);
        if (!IsIdle(war, squad)) {
            continue;
        }
        // Only a garrison has a village of its own; it never goes out to besiege.
        if (squad.village != Squad::kNobody) {
            Guard(war, number);
        } else {
            FindWork(war, number);
        }
    }
}

void ShootFromTowers(War& war, float seconds) {
    constexpr float kBetweenLooks = 0.4f;
    for (const Village& village : war.villages.all) {
        for (const int index : village.towers) {
            House& tower = war.villages.houses[index];
            tower.reloadIn -= seconds;
            if (!tower.Stands() || tower.reloadIn > 0) {
                continue;
            }
            const Target target =
                EnemyNear(war, tower.At(), tower.team, tower.range, tower.blindRange);
            // A tower that finds nobody looks again after 0.4 seconds instead of a full reload, so
            // it is soon ready for the next who comes near.
            tower.reloadIn = target ? tower.reload : kBetweenLooks;
            if (target) {
                Shoot(war, tower, target);
            }
        }
    }
}

}  // namespace Orvessa::Keepwright::Server::Kharu
