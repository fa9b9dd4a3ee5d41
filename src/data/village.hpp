// A village as its raiders see it: how far it reaches, and from which side they come.
#pragma once

#include <algorithm>

#include "data/kinds.hpp"

namespace Orvessa::Keepwright::Data {

/// Larger rows lie to the north, and larger columns to the east.
enum class TownSide { South, North, West, East };

/// The cells that the buildings take up, first and last included. Walls, decorations and trees
/// stand outside of it.
struct VillageExtent {
    int minX = 99;
    int minY = 99;
    int maxX = -1;
    int maxY = -1;

    void Include(BuildingID kind, int x, int y, int columns, int rows) {
        if (kind == BuildingID::wall || kind == BuildingID::decoration ||
            kind == BuildingID::obstacle) {
            return;
        }
        minX = std::min(minX, x);
        minY = std::min(minY, y);
        maxX = std::max(maxX, x + columns - 1);
        maxY = std::max(maxY, y + rows - 1);
    }
};

}  // namespace Orvessa::Keepwright::Data
