// Who can be struck, where, and what it does.
#include <algorithm>

#include "core/numbers.hpp"
#include "server/war/simulation/steps.hpp"

namespace Orvessa::Keepwright::Server::Kharu {
namespace {

// Turns a blow into its effect on a soldier, a general or a house. Hurt() drops targets that are
// gone and sends the rest down one of three paths: soldiers lose health at once, wounds to
// generals are queued in `war.wounds`, and houses may be razed, which for a hall takes the whole
// village. HurtAround() finds soldiers through the crowd and feeds them into the same path. A
// felled soldier keeps his slot until Bury() runs, so code that deals blows must expect dead men
// among the living.
constexpr double kAlarmSeconds = 2.0;  ///< an attack on one village is news this often

// Runs once for each fallen soldier, at the blow that takes his last health, because Hurt()
// refuses the dead. Either side may have no lord, and then only the other's deed is counted.
void CountLoss(War& war, const Soldier& soldier, const Striker& striker) {
    if (striker.lord != Squad::kNobody) {
        ++war.lords[striker.lord].deeds.felled;
    }
    if (const int lord = war.troops.squads[soldier.squad].lord; lord != Squad::kNobody) {
        ++war.lords[lord].deeds.lost;
    }
}

void HurtSoldier(War& war, int slot, float damage, const Striker& striker) {
    Soldier& soldier = war.troops.soldiers[slot];
    soldier.health -= damage;
    if (!soldier.IsAlive()) {
        CountLoss(war, soldier, striker);
    }
    // PassTime() counts this up again. A cart raises its alarm while the value is under a tenth of
    // a second.
    war.troops.squads[soldier.squad].hitSeconds = 0;
    const int code = BfCodes::CODE_NPC + soldier.id;
    // Soldiers strike with `ent` 0, so their blows on each other make no such news.
    if (striker.ent != 0) {
        war.news.push_back({.type = BfCodes::BE_HITN,
                            .a = striker.ent,
                            .b = code,
                            .value = RoundToInt(damage),
                            .at = soldier.at,
                            .isNear = true});
    }
}

// The gold for a house goes to the lord who struck, that for a hall to each lord of his side.
// Whoever fells a hall thus gets both; a striker without a lord still earns the hall's gold for
// his side.
void Reward(War& war, const Striker& striker, bool isHall) {
    if (striker.lord != Squad::kNobody) {
        war.lords[striker.lord].gold += war.rules.gold.perHouse;
        ++war.lords[striker.lord].deeds.houses;
    }
    for (Lord& lord : war.lords) {
        if (isHall && lord.team == striker.team) {
            lord.gold += war.rules.gold.perHall;
        }
    }
}

void Raze(War& war, int index) {
    House& house = war.villages.houses[index];
    house.health = 0;
    war.ground.Clear(index, house.footprint);
}

/// With its hall, a village falls whole.
void Fall(War& war, int number) {
    Village& village = war.villages.all[number];
    village.fallen = true;
    // This goes straight to Raze(), so what falls along with the hall earns nobody gold or deeds,
    // and its walls are not added to `fallenWalls`.
    for (const auto* houses : {&village.buildings, &village.walls}) {
        for (const int house : *houses) {
            Raze(war, house);
        }
    }
    war.news.push_back({.type = BfCodes::BE_BDOWN,
                        .b = HallCodeOf(war, number),
                        .value = war.rules.gold.perHall,
                        .at = village.centre});
}

void HurtHouse(War& war, int index, float damage, const Striker& striker) {
    House& house = war.villages.houses[index];
    Village& village = war.villages.all[house.village];
    // Commanders read `attackedAt` to decide whether a village needs defending.
    house.hitAt = village.attackedAt = war.seconds;
    // A general's blow is told each time, others only when the alarm is due. If soldiers strike at
    // 10.0, 10.5 and 12.1 seconds, the first and the last are news, as the first moves `alarmAt`
    // to 12.0.
    if (striker.ent != 0 || war.seconds >= village.alarmAt) {
        village.alarmAt = war.seconds + kAlarmSeconds;
        war.news.push_back({.type = BfCodes::BE_HITB,
                            .a = striker.ent,
                            .b = HallCodeOf(war, house.village),
                            .value = RoundToInt(damage),
                            .at = house.At()});
    }
    const auto ofHalls = static_cast<float>(war.rules.strength.againstHalls);
    house.health -= index == village.hall ? ofHalls * damage : damage;
    if (house.Stands()) {
        return;
    }
    Raze(war, index);
    if (house.IsWall()) {
        const auto wall = std::ranges::find(village.walls, index);
        // Walls are noted by their place in `village.walls`, not by their house number.
        village.fallenWalls.push_back(static_cast<int>(wall - village.walls.begin()));
    } else {
        Reward(war, striker, index == village.hall);
    }
    if (index == village.hall) {
        Fall(war, house.village);
    }
}

/// Generals walk through houses, where no soldier can follow: in one, they are struck at its walls.
MpPoint StrikesAt(const War& war, const General& general, MpPoint from) {
    const int house = war.ground.HouseAt(war.ground.CellOf(general.at));
    if (house == Ground::kNobody) {
        return general.at;
    }
    const MpPoint wall = war.villages.houses[house].footprint.NearestTo(from);
    // One cell out from the wall toward the striker, so the point lies in front of the house.
    return wall + Direction(from - wall) * Ground::kCell;
}

}  // namespace

// Lords and villages share their numbering. A lord on plot 0 gives CODE_BLD + 1.
int HallCodeOf(const War& war, int village) {
    return BfCodes::CODE_BLD + war.lords[village].plot + 1;
}

Target SoldierAt(const War& war, int slot) {
    return {.what = Target::What::Soldier, .index = slot, .id = war.troops.soldiers[slot].id};
}

bool IsGood(const War& war, const Target& target) {
    switch (target.what) {
        case Target::What::Nobody:
            return false;
        case Target::What::Soldier: {
            // A slot can pass to another soldier, so the id must match too, or an old target would
            // point at a stranger.
            const Soldier& soldier = war.troops.soldiers[target.index];
            return soldier.id == target.id && soldier.IsAlive();
        }
        case Target::What::General:
            return !war.lords[target.index].general.isDown;
        case Target::What::House:
            return war.villages.houses[target.index].Stands();
    }
    return false;
}

MpPoint NearestPoint(const War& war, const Target& target, MpPoint from) {
    switch (target.what) {
        case Target::What::Soldier:
            return war.troops.soldiers[target.index].at;
        case Target::What::General:
            return StrikesAt(war, war.lords[target.index].general, from);
        case Target::What::House:
            return war.villages.houses[target.index].footprint.NearestTo(from);
        // Without a target the distance comes out as zero, so callers must not take nearness as
        // proof of one.
        case Target::What::Nobody:
            break;
    }
    return from;
}

void Hurt(War& war, const Target& target, float damage, const Striker& striker) {
    if (!IsGood(war, target)) {
        return;
    }
    switch (target.what) {
        case Target::What::Soldier:
            HurtSoldier(war, target.index, damage, striker);
            break;
        case Target::What::General:
            war.wounds.push_back(
                {.lord = target.index,
                 .damage = damage * static_cast<float>(war.rules.strength.againstGenerals)});
            break;
        case Target::What::House:
            HurtHouse(war, target.index, damage, striker);
            break;
        case Target::What::Nobody:
            break;
    }
}

void HurtAround(War& war, MpPoint at, float reach, float damage, const Striker& striker) {
    war.crowd.ForEachNear(at, reach, [&](int slot) {
        const Soldier& soldier = war.troops.soldiers[slot];
        // The crowd is a snapshot and also yields some beyond `reach`, so life and distance are
        // tested anew.
        if (soldier.IsAlive() && soldier.team != striker.team &&
            Distance(soldier.at, at) <= reach) {
            Hurt(war, SoldierAt(war, slot), damage, striker);
        }
    });
}

void Bury(War& war) {
    for (int slot = 0; slot < Count(war.troops.soldiers); ++slot) {
        const Soldier& soldier = war.troops.soldiers[slot];
        if (soldier.HoldsSlot() && !soldier.IsAlive()) {
            // The news need the soldier's id and place, so they are written before his slot is
            // given up.
            war.news.push_back({.type = BfCodes::BE_NDIE,
                                .b = BfCodes::CODE_NPC + soldier.id,
                                .at = soldier.at,
                                .isNear = true});
            TakeOff(war, slot);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server::Kharu
