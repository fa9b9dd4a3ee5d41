// The town's share of the game scene.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// Makes the ground, the grid, the camera and the building templates, and puts the home screen,
/// the options bar and the shop on the scene's canvas.
void BuildTown(Handle<Node> canvas);

}  // namespace Orvessa::Keepwright
