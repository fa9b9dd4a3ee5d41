// A set of node layers.
#pragma once

#include <cstdint>

namespace Orvessa {

using LayerMask = std::uint32_t;

inline constexpr LayerMask kAllLayers = ~LayerMask{0};

/// The mask of one layer, 0 to 31.
constexpr LayerMask LayerBit(int layer) {
    return LayerMask{1} << layer;
}

}  // namespace Orvessa
