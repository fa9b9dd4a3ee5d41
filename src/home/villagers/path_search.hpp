// Ways across the 3D town, from free cell to free cell. Points are in cells.
#pragma once

#include <vector>

#include "launch/option.hpp"
#include "world3d/city/city_grid.hpp"

namespace Orvessa::Keepwright {

/// In test mode, looks along a way at single points in place of whole cells.
inline constexpr OnWhenOne SamplesSight{"-zarnlosold"};

/// Counted since the start, for scenarios.
struct WalkCounts {
    int NoPath = 0;       ///< searches that found no way
    int WallSamples = 0;  ///< steps of walkers that were checked, in test mode only,
    int WallHits = 0;     ///< and those that were inside a wall
};
inline WalkCounts walkCounts;

/// The points to walk to in turn, the last of them the goal itself. It may lie in a blocked cell
/// that can be stepped into. Without a way, only the start.
std::vector<Vec2> FindPath(const CityGrid& grid, Vec2 start, Vec2 goal);

/// Someone half a cell wide can go straight from one point to the other.
bool Los(const CityGrid& grid, Vec2 from, Vec2 to);

}  // namespace Orvessa::Keepwright
