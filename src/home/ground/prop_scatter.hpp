// Where props grow. The draws are seeded and in a fixed order, so a layout never changes.
#pragma once

#include "home/ground/ground_mask.hpp"
#include "home/ground/prop_atlas.hpp"

namespace Orvessa::Keepwright {

/// Around the home's grid.
std::vector<Prop> ScatterRing(const PropAtlas& atlas, const CellLayout& cells);
/// The same without pictures, so that the 3D town still knows where to plant.
std::vector<Prop> ScatterMarkers(const CellLayout& cells);
/// Small ones inside the grid, wherever the buildings may stand.
std::vector<Prop> PrepareInner(const PropAtlas& atlas, const CellLayout& cells);
/// Those of them that no building, path or paving covers.
std::vector<Prop> Uncovered(std::vector<Prop> props, const std::vector<Plot>& plots,
                            const GroundMask& mask);

/// Over the whole ground of a battle.
std::vector<Prop> ScatterProps(const PropAtlas& atlas, const CellLayout& cells,
                               const std::vector<Plot>& plots, const GroundMask& mask);

}  // namespace Orvessa::Keepwright
