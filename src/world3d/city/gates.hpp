// The gates in a town's walls.
#pragma once

#include <set>

#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

using CellSet = std::set<Int2, CellOrder>;

/// Gate cells that touch, and share one gate.
struct GateOpening {
    CellRect foot;
    bool alongX = false;
    std::vector<Int2> cells;
};

/// Takes the seed and all that is joined to it out of `gates`.
GateOpening TakeOpening(Int2 seed, CellSet& gates, const CellSet& plainWalls);

/// Lays one gate across each group of gate cells that touch, and lists it as a site.
void BuildGates(City& city);

}  // namespace Orvessa::Keepwright
