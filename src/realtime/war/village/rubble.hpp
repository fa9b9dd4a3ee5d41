// What is left of a building of a war's village.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Broken walls under charred beams, so many metres wide.
Handle<Node> AddRubble(Handle<Node> parent, Vec3 at, float width, float yaw);

}  // namespace Orvessa::Keepwright
