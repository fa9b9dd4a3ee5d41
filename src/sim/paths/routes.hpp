// How far a unit is from a building, and how it gets there: around the walls, or through the first
// one in its way.
#pragma once

#include <optional>

#include "sim/state/battle_state.hpp"
#include "sim/state/building.hpp"
#include "sim/state/unit.hpp"

namespace Orvessa::Keepwright::Sim {

/// From a point to the footprint, 0 inside it. A hero building is a disc of half a cell.
float ZarnPointTo(BattleVector2 point, const Building& building);

inline float ZarnReachTo(const Unit& unit, const Building& building) {
    return ZarnPointTo(unit.position, building);
}

/// The cell lies in the footprint.
bool Covers(const Building& building, BattleVector2Int cell);

/// The cell lies in the footprint or touches it, if only at a corner.
bool ZarnAdjacentToBuilding(BattleVector2Int cell, const Building& building);

/// The attack range, but at least one cell: how close the hero and whoever chases one must come.
float CloseRange(const Unit& unit);

/// Whether a walking unit may stop and attack.
bool IsBuildingInRange(const Unit& unit, const Building& building);

/// What to attack, which may be a wall on the way, and how to get there.
struct Route {
    int target = -1;
    Path path;
};

/// To the best corner of the building. When a wall is to be broken first, the building becomes the
/// unit's `mainTarget`.
std::optional<Route> GetPathToBuilding(BattleState& battle, int building, int unit);

/// For wall breakers: to the first wall before the nearest of the targets that is walled in.
std::optional<Route> GetPathToWall(BattleState& battle, int unit, TargetList targets);

/// To the wall that a unit close by is already breaking for the same building.
std::optional<Route> ZarnJoinWallGroup(BattleState& battle, int unit, int mainTarget);

/// After something has fallen, lets a unit leave its wall if the way to its building is now open.
void ZarnBreachRepath(BattleState& battle, int unit);

}  // namespace Orvessa::Keepwright::Sim
