// Hangs a door into a building whose model has none that moves.
#pragma once

#include <optional>

#include "home/doors/town_doors.hpp"

namespace Orvessa::Keepwright {

struct HungDoor {
    Door door;
    DoorLeaves leaves;
    float width = 0;  ///< metres, as is its height
    float height = 0;
};

/// Nothing without a definition that fits the site's model, or without the kit's leaf.
std::optional<HungDoor> HangBuildingDoor(const Site& site);

}  // namespace Orvessa::Keepwright
