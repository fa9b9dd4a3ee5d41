#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// A few painted birds cross the sky now and then; only with `-zarnbirds 1`.
void SendDistantBirds(Handle<Node> parent);

}  // namespace Orvessa::Keepwright
