// Other players' towns are shown on the home grid, in place of the player's own.
#pragma once

#include <vector>

#include "base/home/ui_main.hpp"

namespace Orvessa::Keepwright {

/// Puts a building of another town on the grid, on its record's cell of the home grid.
Handle<Building> PlaceForeignBuilding(const BuildingPrefab& prefab, const Data::Building& record);

/// Shows the home screen, and rebuilds the player's town from the last sync.
void ShowOwnTown();

/// 1 for a town without a hall.
int LastTownHallLevel(const std::vector<Data::Building>& buildings);

}  // namespace Orvessa::Keepwright
