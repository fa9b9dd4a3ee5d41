#pragma once

#include <span>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {

/// A way past the town, just outside its building grid. Points are in cells.
struct AnimalRoute {
    Vec2 a{0.0f};
    Vec2 b{0.0f};
    int side = 0;    ///< 0 along the lower edge, 1 along the left one
    int plants = 0;  ///< that stand on it
};

/// The clearest of a few.
AnimalRoute ChooseRoute(std::span<const Vec2> plants);

}  // namespace Orvessa::Keepwright
