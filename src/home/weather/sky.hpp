// The light of each weather, and what its sky does to the town from one frame to the next.
#pragma once

#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {

/// The light and the picture of a weather that is running.
WeatherLook LookOf(WeatherKind kind);

/// Lets the clouds' shadows drift over the town; none without a weather.
void CloudTick();

/// Lets the plants sway in the wind; they stand still without a weather.
void SwayPlants();

}  // namespace Orvessa::Keepwright
