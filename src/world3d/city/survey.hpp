// Reads a town's buildings into a city.
#pragma once

#include <span>

#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

/// Fills the grid, the wall cells and the obstacles, and gives the buildings that want a site.
WorldBuildings SurveyTown(City& city, std::span<const WorldBuilding> buildings);

/// A building whose model cannot be made gets none, and keeps its sprite.
void AddBuildingSite(City& city, const WorldBuilding& source);

}  // namespace Orvessa::Keepwright
