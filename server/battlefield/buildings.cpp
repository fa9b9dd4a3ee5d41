#include "server/battlefield/buildings.hpp"

#include <algorithm>

#include "server/battlefield/soldiers.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

bool HasTower(const Battleground& ground, int team, int lane) {
    return std::ranges::any_of(ground.buildings, [&](const BfBuilding& building) {
        return building.plan.kind == BfCodes::BB_OUTER && building.plan.team == team &&
               building.plan.lane == lane && building.Stands();
    });
}

bool MayOpen(const Battleground& ground, const BfBuilding& building, bool generalIsAway) {
    const int team = building.plan.team;
    switch (building.plan.kind) {
        case BfCodes::BB_GATE:
            return !HasTower(ground, team, building.plan.lane);
        case BfCodes::BB_INNER:
            return HasBrokenGate(ground, team);
        case BfCodes::BB_HALL:
            return HasBrokenGate(ground, team) && generalIsAway;
        default:
            return true;
    }
}

}  // namespace

bool HasBrokenGate(const Battleground& ground, int team) {
    return std::ranges::any_of(ground.buildings, [&](const BfBuilding& building) {
        return building.plan.kind == BfCodes::BB_GATE && building.plan.team == team &&
               !building.Stands();
    });
}

void OpenBuildings(Battleground& ground, const std::array<bool, 2>& generalIsAway) {
    for (BfBuilding& building : ground.buildings) {
        const int team = building.plan.team;
        const bool wasOpen = building.isOpen;
        building.isOpen = building.Stands() && MayOpen(ground, building, generalIsAway.at(team));
        if (building.plan.kind == BfCodes::BB_HALL && building.isOpen && !wasOpen) {
            ground.Announce(BfCodes::BE_HALLOPEN, team, 0, 0, building.plan.place);
        }
    }
}

void ShootFromBuildings(Battleground& ground, Field& field) {
    for (BfBuilding& building : ground.buildings) {
        const BfStrength& strength = ground.rules.structures.Of(building.plan.kind).strength;
        if (!building.Stands() || strength.damage == 0 || --building.coolTicks > 0) {
            continue;
        }
        const auto nearest = [&](bool isSoldier) {
            return NearestFoe(ground.FoesOf(building.plan.team), building.plan.place,
                              strength.reach, [&](const RoomTarget& foe) {
                                  return foe.code < BfCodes::CODE_BLD &&
                                         (foe.code >= BfCodes::CODE_NPC) == isSoldier &&
                                         ground.Find(field, foe.code);
                              });
        };
        const RoomTarget* soldier = nearest(true);
        if (const RoomTarget* target = soldier != nullptr ? soldier : nearest(false)) {
            building.coolTicks = ToTicks(strength.everySeconds);
            ground.Announce(BfCodes::BE_SHOT, building.Code(), 0, 0, target->place);
            ground.Strike(field, strength, *target);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
