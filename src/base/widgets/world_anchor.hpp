// Where the widgets that float over buildings belong, and how large they are.
#pragma once

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class Building;

/// The screen point of the far corner of the building's footprint.
Vec2 ScreenAnchorOf(Handle<Building> building);

/// Pixels for a height given as a share of the screen's, and a ratio of width to height.
Vec2 SizeOnScreen(float height, float aspect);

/// How much larger the town is shown than at the farthest zoom.
float TownMagnification();

}  // namespace Orvessa::Keepwright
