#pragma once

#include "engine/scene/node.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {

/// Fills the air over the town with what that weather brings: leaves, fireflies, dust or snow.
void FillAir(WeatherKind kind, Handle<Node> parent);

}  // namespace Orvessa::Keepwright
