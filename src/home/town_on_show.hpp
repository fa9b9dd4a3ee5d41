// The town that the flat view shows: the player's own, or one that borrows its grid.
#pragma once

#include "base/building/building.hpp"
#include "base/grid/build_grid.hpp"

namespace Orvessa::Keepwright {

/// Empty outside the game scene.
Handle<BuildGrid> TownGrid();
/// The confirmed buildings that still exist: at home, in a battle or in a viewed town.
std::vector<Handle<Building>> BuildingsOnShow();

bool IsGate(const Building& building);
/// While a building is moved, it is drawn over the town and over its own base.
int OrderOrLifted(const Building& building, int standingOrder);

/// Hides the art that a building's template gave it, whoever enables it later. Its base stays, and
/// so does everything whose name begins with "~ZARN".
void HideTemplateArt(const Building& building);

}  // namespace Orvessa::Keepwright
