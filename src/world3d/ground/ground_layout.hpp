// What the ground is painted from.
#pragma once

#include "world3d/world_building.hpp"

namespace Orvessa::Keepwright {

/// Everything is in cells, in the order of the building list. Equal layouts give equal grounds.
struct GroundLayout {
    static GroundLayout Of(const WorldBuildings& buildings, bool home);

    /// Joins the gates and the footprints of more than one cell by the shortest tree of roads,
    /// and leads a road out of each gate.
    void LayRoads();

    bool operator==(const GroundLayout&) const = default;

    bool home = false;
    std::vector<Rect> foot{};  ///< of all but walls and obstacles
    std::vector<Rect> walls{};
    std::vector<Vec2> gates{};
    std::vector<RoadSegment> roads{};
    Rect hallRect{};  ///< the town hall's, at home only
};

inline bool IsLargerThanACell(const Rect& foot) {
    return foot.width > 1 || foot.height > 1;
}

}  // namespace Orvessa::Keepwright
