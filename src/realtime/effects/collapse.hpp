// How a building comes down.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// It leans, sinks ever faster into its dust, and is hidden.
void BringDown(Handle<Node> building);

}  // namespace Orvessa::Keepwright
