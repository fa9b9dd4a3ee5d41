// The sorting orders of the town's flat view, from the back to the front.
#pragma once

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::TownSorting {

inline constexpr int kGrass = -32500;
inline constexpr int kFields = -32400;
inline constexpr int kGridLines = -32300;
inline constexpr int kRangeRings = -200;
inline constexpr int kSelection = -190;
/// A building that is placed or moved, and its base, lie over all the others.
inline constexpr int kBase = 8000;
inline constexpr int kLifted = 8001;

/// Whatever stands on the ground at that world height. What is lower on the screen is nearer.
inline int Standing(float y) {
    return 5000 - RoundToInt(100 * y);
}

}  // namespace Orvessa::Keepwright::TownSorting
