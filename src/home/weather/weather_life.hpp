// The small life of each weather: leaves, fireflies, dust in the sun, snow, smoke over the houses.
#pragma once

#include "engine/scene/node.hpp"
#include "launch/option.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {

struct ZARN_WeatherLife {
    static constexpr OnUnlessZero On{"-zarnweatherlife"};

    /// Below `parent`, in the town that is built.
    static void Build(WeatherKind kind, Handle<Node> parent);
};

}  // namespace Orvessa::Keepwright
