// Which building the player sees at a point of the screen.
#pragma once

#include "base/building/building.hpp"

namespace Orvessa::Keepwright {

/// The nearest 3D building whose walls or roof cover the point, though its foot is elsewhere. None
/// in the 2D view.
Handle<Building> BuildingUnder(Vec2 screenPoint);

}  // namespace Orvessa::Keepwright
