#include "home/ambient/wind.hpp"

#include "engine/render/assets/properties.hpp"
#include "engine/scene/time.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How far flags stray, how fast they flutter, and how level they stream.
Vec4 FlagMotion(float strength) {
    return {0.035f + 0.045f * strength, 3.2f + 2.6f * strength, Clamp01(0.25f + 0.45f * strength),
            0};
}

}  // namespace

Wind Wind::At(float seconds, Vec2 base, float weather) {
    const float swing =
        kDegToRad * (24 * std::sin(0.017f * seconds) + 9 * std::sin(0.043f * seconds + 1.3f));
    const float cosine = std::cos(swing);
    const float sine = std::sin(swing);
    const float gust = 1 + 0.32f * std::sin(0.23f * seconds) +
                       0.18f * std::sin(0.61f * seconds + 1) + 0.1f * std::sin(1.7f * seconds);
    return {.WindDir = {cosine * base.x - sine * base.y, sine * base.x + cosine * base.y},
            .Strength = Clamp(gust, 0.5f, 1.6f) * weather};
}

Vec2 FireWindOr(Vec2 calm) {
    const Vec3 blowing = ZARN_BuildingBurn::Wind();
    const Vec2 level(blowing.x, blowing.z);
    return Normalized(LengthSquared(level) < 0.0001f ? calm : level);
}

void TickWind() {
    wind = Wind::At(Time::Now(), FireWindOr(Wind().WindDir), WeatherMul());
    ShaderGlobals().SetVector("_W3DFlag", FlagMotion(wind.Strength));
}

float WeatherMul() {
    if (!worldWeather.Active) {
        return 1;
    }
    switch (worldWeather.Now) {
        case WeatherKind::RAIN:
            return 2.1f;
        case WeatherKind::DUSK:
            return 0.9f;
        case WeatherKind::NIGHT:
            return 0.75f;
        case WeatherKind::SNOW:
            return 1.4f;
        case WeatherKind::CLEAR:
        case WeatherKind::MORNING:
            break;
    }
    return 1;
}

float SwayAmp(float base) {
    if (!AmbientLifeOn()) {
        return base;
    }
    return base * 1.6f * Clamp(wind.Strength / std::max(WeatherMul(), 0.5f), 0.55f, 1.6f);
}

}  // namespace Orvessa::Keepwright
