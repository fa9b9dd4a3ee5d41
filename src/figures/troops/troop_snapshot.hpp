// Portraits of troop figures, for the test driver.
#pragma once

#include "figures/troops/troop_room.hpp"

namespace Orvessa::Keepwright {

/// The figure as its room's camera sees it, `side` pixels square.
Bitmap TakeSnapshot(const TroopRoom& room, TroopBody& body, int side);

/// The square around what shows in a square picture, with a margin; all of it if nothing does.
Bitmap CropToFigure(const Bitmap& picture);

}  // namespace Orvessa::Keepwright
