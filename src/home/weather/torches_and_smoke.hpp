// The small fires that the people of a 3D town keep.
#pragma once

#include "engine/scene/node.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {

/// Embers over every smithy, and the smoke of cooking over a few houses at meal times.
void Chimneys(WeatherKind kind, Handle<Node> parent);

/// A burning torch at a corner of each of the larger buildings.
void BuildTorches(Handle<Node> parent);

}  // namespace Orvessa::Keepwright
