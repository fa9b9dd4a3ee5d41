// The land of the flat view: a meadow for the town, among paddies and groves.
#pragma once

#include "base/grid/cell_layout.hpp"
#include "engine/math/rect.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Makes the root "Ground", which covers `bounds`. A layer with land of its own covers or hides it.
Handle<Node> BuildGround(const CellLayout& layout, const Rect& bounds);

}  // namespace Orvessa::Keepwright
