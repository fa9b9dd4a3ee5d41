// The ways in which a battle measures how far a building is.
#pragma once

#include "sim/state/building.hpp"
#include "sim/state/unit.hpp"

namespace Orvessa::Keepwright::Sim {

/// From a point to the footprint, 0 inside it. A hero building is a disc of half a cell.
float ZarnPointTo(BattleVector2 point, const Building& building);

inline float ZarnReachTo(const Unit& unit, const Building& building) {
    return ZarnPointTo(unit.position, building);
}

/// The cell lies in the footprint or touches it, if only at a corner.
bool ZarnAdjacentToBuilding(BattleVector2Int cell, const Building& building);

/// The attack range, but at least one cell: how close the hero and whoever chases one must come.
float CloseRange(const Unit& unit);

/// Whether a walking unit may stop and attack.
bool IsBuildingInRange(const Unit& unit, const Building& building);

}  // namespace Orvessa::Keepwright::Sim
