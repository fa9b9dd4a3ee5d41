#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Stands the beams of a morning's sun in the middle of the town. Their places never change.
void Shafts(Handle<Node> parent);

}  // namespace Orvessa::Keepwright
