// Positions far from the origin, where a float's steps would show as a tremble.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa {

/// What rounding took from the node's world position. Add it to a difference of positions, where
/// it fits. Near the origin it is too small to matter, and zero.
Vec3 PositionRemainder(const Node& node);

}  // namespace Orvessa
