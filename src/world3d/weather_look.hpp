#pragma once

#include "data/enumeration.hpp"
#include "engine/math/color.hpp"

namespace Orvessa::Keepwright {

ENUMERATION(WeatherKind, CLEAR, RAIN, DUSK, NIGHT, MORNING, SNOW);

/// What the weather does to the light and to the picture. The defaults are a day without weather.
struct WeatherLook {
    bool Active = false;  ///< a weather is running
    WeatherKind Now = WeatherKind::CLEAR;
    bool Raining = false;  ///< which damps fires

    Color SunCol{1, 0.95f, 0.86f};
    float SunInt = 1.05f;
    float SunElev = 50;  ///< degrees
    float ShadowA = -1;  ///< below 0 leaves the shadows as they are configured
    Color AmbSky{0.52f, 0.58f, 0.66f};
    Color AmbEq{0.44f, 0.45f, 0.4f};
    Color AmbGr{0.24f, 0.21f, 0.16f};
    Color EnvTint = kWhite;
    Color BldTint = kWhite;
    float SnowCover = 0;

    Vec3 HazeCol{0.62f, 0.7f, 0.78f};
    Vec4 Grade{1, 1, 0, 0};           ///< factors of exposure and saturation, and added haze
    Vec4 Gain{1.06f, 1, 0.9f, 0.6f};  ///< a colour and its strength, like `Lift`
    Vec4 Lift{0.05f, 0.07f, 0.16f, 0.55f};
};

/// The weather writes it, and then calls `ZARN_World3D::WeatherLight`.
inline WeatherLook worldWeather;

}  // namespace Orvessa::Keepwright
