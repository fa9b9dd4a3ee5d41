// The yards, gate paths and the hall's plaza of the home town.
#pragma once

#include "home/ground/ground_mask.hpp"
#include "home/tiers/tier_map.hpp"

namespace Orvessa::Keepwright {

inline constexpr MaskArea kHomeMaskArea{.first = -4, .cells = 53};

/// What the tier map says of the ground.
struct HomeGroundStyle {
    bool anchorFix = false;
    int hallLevel = 1;
    int hallSide = 1;  ///< of the hall's skin, in cells
    std::vector<GroundRect> patches{};
};

GroundMask PaintHomeMask(const std::vector<Plot>& plots, const HomeGroundStyle& style);

}  // namespace Orvessa::Keepwright
