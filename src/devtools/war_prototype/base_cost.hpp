#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Logs how many triangles the things in a base have, and the dearest dozen of them.
void LogBaseCost(Handle<Node> detail);

}  // namespace Orvessa::Keepwright
