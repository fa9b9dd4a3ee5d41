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
    if (PrefersHouses(squad) && (house.IsWall() || house.Shoots())) {
        return kPreferred * distance;
    }
    return house.IsWall() ? kNever : distance;
}

int NextHouse(const War& war, const Squad& squad, MpPoint at) {
    constexpr float kHalfAVillage = 35.0f;  // to its corner
    int next = Ground::kNobody;
    float nearest = kFromTheSquad;
    for (const Village& village : war.villages.all) {
        if (village.team == squad.team || village.fallen ||
            Distance(village.centre, at) > kFromTheSquad + kHalfAVillage) {
            continue;
        }
        for (const auto* houses : {&village.buildings, &village.walls}) {
            for (const int index : *houses) {
                const House& house = war.villages.houses[index];
                const float distance = Distance(house.footprint.NearestTo(at), at);
                const float seeming = SeemingDistance(house, squad, distance);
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
    squad.siege = index;
    squad.awaitsWay = true;
    war.ways.Ask({.walker = number,
                  .team = squad.team,
                  .from = war.troops.soldiers[squad.men.front()].at,
                  .to = house.Middle(),
                  .near = std::max(size.x, size.z) / 2 + std::max(squad.figures.range, kBesideIt)});
}

bool IsIdle(const War& war, const Squad& squad) {
    const bool fights = std::ranges::any_of(squad.men, [&](int slot) {
        const Target& target = war.troops.soldiers[slot].target;
        return target && (target.what == Target::What::House || !PrefersHouses(squad));
    });
    return !fights && !squad.awaitsWay && squad.heedlessSeconds <= 0 && !IsMarching(war, squad);
}

/// The nearest enemy on foot within the range of a tower.
Target AimOf(const War& war, const House& tower) {
    Target target;
    float nearest = tower.range;
    const auto consider = [&](const Target& other, MpPoint at) {
        const float distance = Distance(tower.At(), at);
        if (distance < nearest && distance >= tower.blindRange) {
            nearest = distance;
            target = other;
        }
    };
    war.crowd.ForEachNear(tower.At(), tower.range, [&](int slot) {
        const Soldier& soldier = war.troops.soldiers[slot];
        if (soldier.IsAlive() && soldier.team != tower.team) {
            consider(SoldierAt(war, slot), soldier.at);
        }
    });
    for (int lord = 0; lord < Count(war.lords); ++lord) {
        const General& general = war.lords[lord].general;
        if (war.lords[lord].team != tower.team && !general.isDown) {
            consider({.what = Target::What::General, .index = lord}, general.at);
        }
    }
    return target;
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
    if (tower.splash <= 0 || target.what == Target::What::General) {
        Hurt(war, target, damage, striker);
    }
}

}  // namespace

void LookForWork(War& war, float seconds) {
    constexpr float kBetweenLooks = 1.0f;
    constexpr float kFromItsPost = 8.0f;
    for (const int number : war.troops.living) {
        Squad& squad = war.troops.squads[number];
        squad.lookIn -= seconds;
        if (squad.lookIn > 0 || squad.figures.damage <= 0) {
            continue;
        }
        squad.lookIn = kBetweenLooks;
        if (!IsIdle(war, squad)) {
            continue;
        }
        const MpPoint at = war.troops.PlaceOf(squad);
        if (squad.village != Squad::kNobody) {
            if (Distance(at, squad.post) > kFromItsPost) {
                SendTo(war, number, squad.post);
            }
            continue;
        }
        const int house = NextHouse(war, squad, at);
        if (house != Ground::kNobody) {
            Besiege(war, number, house);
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
            const Target target = AimOf(war, tower);
            tower.reloadIn = target ? tower.reload : kBetweenLooks;
            if (target) {
                Shoot(war, tower, target);
            }
        }
    }
}

}  // namespace Orvessa::Keepwright::Server::Kharu
