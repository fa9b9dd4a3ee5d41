#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Stands a burning torch at a corner of the town's buildings, below `parent`.
void BuildTorches(Handle<Node> parent);

}  // namespace Orvessa::Keepwright
