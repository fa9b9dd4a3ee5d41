// Where the next wall of a line is offered.
#pragma once

#include <functional>
#include <span>

#include "base/grid/cell_layout.hpp"

namespace Orvessa::Keepwright {

/// `chain` holds the walls confirmed one after another, the newest last. The line runs on from the
/// wall before it, else from a wall of the town that it touches, and turns where it is blocked.
/// When all that fails it is the next cell along x, free or not.
Int2 NextWallCell(std::span<const Int2> chain, std::span<const Footprint> townWalls,
                  const std::function<bool(const Footprint&)>& fits);

}  // namespace Orvessa::Keepwright
