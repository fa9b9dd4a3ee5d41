/*
 * Lights the 3D town and its figures, and passes the weather's colours on to the shaders. The
 * constructor makes the lights with fixed values; `AlignSun` then picks the sun's yaw from the
 * mapping, and `ApplyWeather` overwrites colours, strengths and elevation from `worldWeather`.
 * Both end up in `PointSun`, which joins the stored yaw to the weather's elevation, so either can
 * run again without undoing the other.
 */
#include "world3d/view/world_lights.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/math/color.hpp"
#include "engine/render/assets/properties.hpp"
#include "launch/option.hpp"
#include "sprites/look.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/weather_look.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr NumberOption Exposure{"-zarnw3dexpo", 0.86f};

/// The brightness from which buildings lose contrast, so that none glares.
constexpr NumberOption BuildingKnee{"-zarnbldknee", 0.65f};

constexpr Color kSunColor{1, 0.95f, 0.86f};
constexpr float kSunIntensity = 1.05f;
constexpr float kSunElevation = 48;
/// Saturation, brightness and warmth of the town's shaders; their exposure is an option.
constexpr Vec3 kGrade{0.86f, 1.02f, 0.035f};

/// Where sunlight should run on the screen: 28 degrees below rightward.
constexpr Vec2 kShadowDirection{0.88378793f, -0.4678877f};
constexpr int kYawStep = 5;
constexpr float kLeastScreenLength = 0.001f;
/// How far the figures' key light follows the sun.
constexpr float kKeyShare = 0.6f;

/// Zero leaves a shader's colour alone, so the shaders need no weather.
Vec4 DimOf(Color tint) {
    // White gives zeros, and a red of 0.8 gives a dimming of 0.2. The snow cover rides along in
    // the fourth component.
    return {1 - tint.r, 1 - tint.g, 1 - tint.b, worldWeather.SnowCover};
}

}  // namespace

WorldLights::WorldLights(Handle<Node> sceneRoot)
    : charRig(ZARN_Look::Rig(sceneRoot, LayerBit(ZARN_Look::CHAR_LAYER), "~ZARN_W3D_char")) {
    ZARN_Look::Exclusive(ZARN_Look::CHAR_LAYER, charRig);
    sun = AddDirectionalLight("~ZARN_W3D_sun", sceneRoot,
                              {.color = kSunColor,
                               .intensity = kSunIntensity,
                               .angles = {kSunElevation, sunYaw, 0},
                               .layers = LayerBit(ZARN_World3D::LAYER)});
    // The exposure fills the fourth component and is read once here, while the knee is read at
    // each `ApplyWeather`.
    ShaderGlobals().SetVector("_W3DGrade", {kGrade, Exposure()});
    ZARN_Look::Ambient();
}

void WorldLights::AlignSun(const WorldMapping& mapping) {
    // Below any cosine, so the first usable direction is taken even if it points the wrong way.
    float best = -2;
    for (int degrees = 0; degrees < 360; degrees += kYawStep) {
        const auto yaw = static_cast<float>(degrees);
        const Vec2 onScreen = mapping.ScreenDir(Euler(0, yaw, 0) * kForward);
        const float score = glm::dot(Normalized(onScreen), kShadowDirection);
        // A direction that nearly vanishes on the screen has no reliable angle. If every one does,
        // `sunYaw` keeps its earlier value.
        if (Length(onScreen) >= kLeastScreenLength && score > best) {
            best = score;
            sunYaw = yaw;
        }
    }
    PointSun();
    Log::Info("[SHADOW] nang yaw {} (khop {})", Format::Number(sunYaw),
              Format::Number(best, "0.00"));
}

void WorldLights::PointSun() const {
    sun->GetNode()->SetRotation(Euler(worldWeather.SunElev, sunYaw, 0));
    // The shadows are given the sun after each turn, so that they follow its new direction.
    ZARN_W3DShadow::SetSun(sun);
}

void WorldLights::ApplyWeather() const {
    const WeatherLook& weather = worldWeather;
    sun->color = weather.SunCol;
    sun->intensity = weather.SunInt;
    PointSun();
    Ambient() = {.sky = weather.AmbSky, .equator = weather.AmbEq, .ground = weather.AmbGr};
    ZARN_W3DShadow::SetAlpha(weather.ShadowA);

    Properties& globals = ShaderGlobals();
    globals.SetFloat("_W3DKnee", BuildingKnee());
    globals.SetVector("_W3DWeatherDim", DimOf(weather.EnvTint));
    globals.SetVector("_W3DWeatherDimB", DimOf(weather.BldTint));

    if (const Handle<Light> key = charRig.front()) {
        key->color = Lerp(ZARN_Look::KEY_C, weather.SunCol, kKeyShare);
        // The key light takes 0.6 of the sun's relative change: at a `SunInt` of 0.525, half of
        // 1.05, it drops to 0.7 of `KEY_I`, not to half. The other two lights of the rig stay as
        // they are.
        key->intensity =
            ZARN_Look::KEY_I() * (1 + kKeyShare * (weather.SunInt / kSunIntensity - 1));
    }

    Log::Info("[WEATHER] anh sang: mat troi {} do, {} x{} | bong {}",
              Format::Number(weather.SunElev), Format::Rgba(weather.SunCol),
              Format::Number(weather.SunInt), Format::Number(weather.ShadowA));
}

}  // namespace Orvessa::Keepwright
