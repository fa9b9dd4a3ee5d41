/*
 * Decides from what still stands which structures may be attacked, and lets the armed ones shoot.
 * Opening depends on the health of other buildings and on whether the general is away, not on what
 * else is open, so the order of the list does not matter. Shooting picks from the foes noted at
 * the start of the tick and asks again whether they still live, since an earlier shot may have
 * felled them.
 */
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
            // A broken gate in one lane is enough to open the inner towers of the whole team.
            return HasBrokenGate(ground, team);
        case BfCodes::BB_HALL:
            return HasBrokenGate(ground, team) && generalIsAway;
        // Outer towers come here and can be attacked from the start.
        default:
            return true;
    }
}

/// The nearest soldier; without one, the nearest hero.
const RoomTarget* ChooseTarget(const Battleground& ground, const Field& field,
                               const BfStructure& shooter, float reach) {
    const auto nearest = [&](auto isOfKind) {
        return NearestFoe(ground.FoesOf(shooter.team), shooter.place, reach,
                          [&](const RoomTarget& foe) {
                              return isOfKind(foe.code) && ground.Find(field, foe.code);
                          });
    };
    const RoomTarget* soldier = nearest(BfCodes::IsNpc);
    // Hero codes lie below CODE_NPC, so structures are not shot at.
    return soldier != nullptr ? soldier
                              : nearest([](int code) { return code < BfCodes::CODE_NPC; });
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
        // A fallen building is closed again, whatever its rule says.
        building.isOpen = building.Stands() && MayOpen(ground, building, generalIsAway.at(team));
        // Announced on the change from closed to open. A hall that closes because its general is
        // back is announced anew when it reopens.
        if (building.plan.kind == BfCodes::BB_HALL && building.isOpen && !wasOpen) {
            ground.Announce(BfCodes::BE_HALLOPEN, team, 0, 0, building.plan.place);
        }
    }
}

void ShootFromBuildings(Battleground& ground, Field& field) {
    for (BfBuilding& building : ground.buildings) {
        const BfStrength& strength = ground.rules.structures.Of(building.plan.kind).strength;
        // The countdown comes last, so it runs for standing, armed buildings. It goes on below
        // zero while nobody is in reach, and the first foe to come is shot at without delay.
        if (!building.Stands() || strength.damage == 0 || --building.coolTicks > 0) {
            continue;
        }
        if (const RoomTarget* target = ChooseTarget(ground, field, building.plan, strength.reach)) {
            // Set on a shot alone: with 30 ticks, the next one can fall 30 ticks later.
            building.coolTicks = ToTicks(strength.everySeconds);
            ground.Announce(BfCodes::BE_SHOT, building.Code(), 0, 0, target->place);
            ground.Strike(field, strength, *target);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
