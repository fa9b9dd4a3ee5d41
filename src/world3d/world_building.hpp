#pragma once

#include <vector>

#include "base/building/building.hpp"

namespace Orvessa::Keepwright {

/// One building of the town that a 3D scene is built from.
struct WorldBuilding {
    Handle<Building> building;
    int index = -1;  ///< among the simulation's buildings; -1 at home

    /// In cells, and at least one each way.
    Rect Cells() const {
        const Vec2 corner(building->currentX(), building->currentY());
        const Vec2 size(std::max(building->columns(), 1), std::max(building->rows(), 1));
        return Rect::Between(corner, corner + size);
    }
    bool IsWall() const { return building->data().id == Data::BuildingID::wall; }
};

using WorldBuildings = std::vector<WorldBuilding>;

/// A straight stretch of road, in cells.
struct RoadSegment {
    Vec2 start;
    Vec2 end;

    bool operator==(const RoadSegment&) const = default;
};

}  // namespace Orvessa::Keepwright
