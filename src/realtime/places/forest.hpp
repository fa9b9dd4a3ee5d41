// The plants of the open arena.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Bamboo over the rocks that stop the heroes, trees all round, and hedges along the edge. Every
/// client grows the same forest. Toward the camera there is nothing tall.
void PlantForest(Handle<Node> root);

}  // namespace Orvessa::Keepwright
