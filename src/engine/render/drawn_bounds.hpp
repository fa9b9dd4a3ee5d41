#pragma once

#include "engine/render/renderer.hpp"

namespace Orvessa {

/// Around all that is drawn below the node, in the world. A unit cube when that is nothing.
Bounds DrawnBounds(Handle<Node> root);

}  // namespace Orvessa
