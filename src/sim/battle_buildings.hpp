// From a town's records to the buildings of a battle.
#pragma once

#include <optional>
#include <vector>

#include "sim/state/building.hpp"

namespace Orvessa::Keepwright::Data {

/// Leaves out what the layout does not place, shifts the rest by the border and works out their
/// loot. A war uses the war layout. Loot goes by `hallLevel`, or else by the first town hall's.
std::vector<Sim::Building> BuildingsToBattleBuildings(std::vector<Building> buildings,
                                                      BattleType type,
                                                      std::optional<int> hallLevel = {});

}  // namespace Orvessa::Keepwright::Data
