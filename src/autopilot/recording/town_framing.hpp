// How a film or a still takes in a whole town.
#pragma once

#include <span>

#include "base/grid/build_grid.hpp"
#include "data/building.hpp"
#include "engine/math/bounds.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

/// The zoom of the whole town. Otherwise it suits the town's size.
inline constexpr NumberOption VillageZoom{"-zarnvillage"};

/// Where a town's buildings stand. Points are in the 2D world, and zooms are the camera
/// controller's.
struct TownFraming {
    Vec3 hall{0.0f};    ///< the middle of the town hall
    Vec3 ecoC{0.0f};    ///< the middle of the mines and their storages
    int buildings = 0;  ///< all but walls and obstacles
    Bounds bounds{};    ///< around the middles of those, and the hall
    float fit = 0;      ///< the zoom that shows the bounds with a margin

    /// Halfway from the hall to the middle of the town, which may lie all on one side of its hall.
    Vec3 Heart() const { return Lerp(hall, bounds.center, 0.5f); }
    /// So many times `fit`, held to a range.
    float Zoom(float times, float closest, float farthest) const {
        return Clamp(fit * times, closest, farthest);
    }
};

TownFraming FrameTown(std::span<const Data::Building> town, const BuildGrid& grid, float aspect);
/// The main camera's width for a height of 1, or that of a wide screen.
float FilmedAspect();
/// The player's own, as the main camera would show it.
TownFraming FrameOwnTown();

}  // namespace Orvessa::Keepwright
