// What the siege phase asks about the battle on show. Without one, each gives its nothing.
#pragma once

#include <string>

#include "base/pieces/battle_unit.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Probe {

/// The first figure of that kind on the field.
Handle<BattleUnit> SiegeUnit(Data::UnitID kind);

// Ask for these two again after every wait. An index counts in the simulation's `_units`.
const Battle::Unit* SimUnit(int index);
const Battle::Building* TargetOf(int index);
/// "wall(cong)@22,20 HP 120/300", or "-".
std::string SimTarget(int index);

/// The buildings of the kind that still stand.
int CountAlive(Data::BuildingID kind);
/// The living units within the test town's rampart.
int InsideRing();

}  // namespace Orvessa::Keepwright::Probe
