#pragma once

#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {

/// The light and the picture of a weather that is running.
WeatherLook LookOf(WeatherKind kind);

}  // namespace Orvessa::Keepwright
