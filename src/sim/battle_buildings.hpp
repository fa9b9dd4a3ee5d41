// From a town's records to the buildings of a battle.
#pragma once

#include <vector>

#include "sim/state/building.hpp"

namespace Orvessa::Keepwright::Data {

/// Leaves out what the layout does not place, shifts the rest by the border and works out their
/// loot. A war uses the war layout.
std::vector<Sim::Building> BuildingsToBattleBuildings(std::vector<Building> buildings,
                                                      BattleType type);

}  // namespace Orvessa::Keepwright::Data
