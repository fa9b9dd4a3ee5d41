// The yards of a raided town, the paths between them, and the roads from its gates.
#pragma once

#include "data/constants.hpp"
#include "home/ground/ground_mask.hpp"

namespace Orvessa::Keepwright {

inline constexpr MaskArea kBattleMaskArea{.first = -8, .cells = 66};
inline constexpr int kBattleCells = Data::gridSize + 2 * Data::battleGridOffset;

struct BattleMask {
    GroundMask ground{kBattleMaskArea};
    int pathPoints = 0;  ///< the buildings and gates that paths join
};

BattleMask PaintBattleMask(const std::vector<Plot>& plots);

}  // namespace Orvessa::Keepwright
