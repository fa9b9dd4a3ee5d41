// Timbers of a broken bridge tumble into the river.
#pragma once

#include <vector>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// `unit` is world units to a metre.
Steps KvBridgeFall(std::vector<Handle<Node>> timbers, float unit);

}  // namespace Orvessa::Keepwright
