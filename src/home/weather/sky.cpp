/*
 * Holds the light of each weather and feeds the shaders with drifting cloud shadows and the sway
 * of plants. LookOf hands out a row of a constant table. CloudTick and SwayPlants read the shared
 * worldWeather, take a strength from MotionOf and write it to shader globals; they write on each
 * call, even without a weather, so the shaders do not keep the values of an earlier one. CloudTick
 * belongs in the frame loop once a frame, because it moves the clouds by that frame's time.
 */
#include "home/weather/sky.hpp"

#include <array>

#include "core/random.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/wind.hpp"
#include "launch/option.hpp"
#include "world3d/city/dressing.hpp"

namespace Orvessa::Keepwright {

// ---- The light

namespace {

/// In the order of `WeatherKind`.
const std::array<WeatherLook, 6> kLooks = {{
    {.Active = true,
     .Now = WeatherKind::CLEAR,
     .SunCol = {1, 0.97f, 0.9f},
     .SunInt = 1,
     .SunElev = 68,
     .ShadowA = 0.5f,
     .AmbSky = {0.62f, 0.7f, 0.82f},
     .AmbEq = {0.52f, 0.54f, 0.5f},
     .AmbGr = {0.3f, 0.27f, 0.21f},
     .EnvTint = {1.04f, 1.03f, 0.98f},
     .BldTint = {0.97f, 0.96f, 0.92f},
     .HazeCol = {0.62f, 0.7f, 0.78f},
     .Grade = {1, 1.05f, 0, 0},
     .Gain = {1.06f, 1, 0.9f, 0.6f},
     .Lift = {0.05f, 0.07f, 0.16f, 0.55f}},
    {.Active = true,
     .Now = WeatherKind::RAIN,
     .Raining = true,
     .SunCol = {0.8f, 0.84f, 0.9f},
     .SunInt = 0.8f,
     .SunElev = 62,
     .ShadowA = 0.14f,
     .AmbSky = {0.6f, 0.64f, 0.7f},
     .AmbEq = {0.52f, 0.54f, 0.54f},
     .AmbGr = {0.3f, 0.3f, 0.3f},
     .EnvTint = {0.68f, 0.72f, 0.78f},
     .BldTint = {0.76f, 0.8f, 0.86f},
     .HazeCol = {0.6f, 0.65f, 0.7f},
     .Grade = {1, 0.9f, 0.03f, 0},
     .Gain = {0.98f, 1, 1.04f, 0.4f},
     .Lift = {0.05f, 0.07f, 0.16f, 0.55f}},
    {.Active = true,
     .Now = WeatherKind::DUSK,
     .SunCol = {1, 0.76f, 0.56f},
     .SunInt = 0.95f,
     .SunElev = 16,
     .ShadowA = 0.46f,
     .AmbSky = {0.58f, 0.48f, 0.62f},
     .AmbEq = {0.56f, 0.42f, 0.36f},
     .AmbGr = {0.26f, 0.19f, 0.15f},
     .EnvTint = {0.96f, 0.85f, 0.73f},
     .BldTint = {0.92f, 0.83f, 0.74f},
     .HazeCol = {0.78f, 0.64f, 0.58f},
     .Grade = {1, 1, 0, 0},
     .Gain = {1, 0.95f, 0.86f, 0.5f},
     .Lift = {0.05f, 0.04f, 0.1f, 0.5f}},
    {.Active = true,
     .Now = WeatherKind::NIGHT,
     .SunCol = {0.72f, 0.8f, 1},
     .SunInt = 1,
     .SunElev = 55,
     .ShadowA = 0.3f,
     .AmbSky = {0.5f, 0.56f, 0.74f},
     .AmbEq = {0.42f, 0.44f, 0.52f},
     .AmbGr = {0.24f, 0.23f, 0.26f},
     .EnvTint = {0.62f, 0.68f, 0.88f},
     .BldTint = {0.96f, 0.86f, 0.76f},
     .HazeCol = {0.22f, 0.27f, 0.42f},
     .Grade = {1, 1, 0, 0},
     .Gain = {0.95f, 0.98f, 1.06f, 0.4f},
     .Lift = {0.02f, 0.04f, 0.12f, 0.5f}},
    {.Active = true,
     .Now = WeatherKind::MORNING,
     .SunCol = {1, 0.9f, 0.74f},
     .SunInt = 1.05f,
     .SunElev = 32,
     .ShadowA = 0.42f,
     .AmbSky = {0.6f, 0.68f, 0.82f},
     .AmbEq = {0.5f, 0.5f, 0.46f},
     .AmbGr = {0.26f, 0.23f, 0.18f},
     .EnvTint = {1, 0.93f, 0.82f},
     .BldTint = {1, 0.93f, 0.82f},
     .HazeCol = {0.82f, 0.8f, 0.74f},
     .Grade = {1, 1, 0, 0},
     .Gain = {1.08f, 1, 0.88f, 0.5f},
     .Lift = {0.05f, 0.07f, 0.16f, 0.55f}},
    {.Active = true,
     .Now = WeatherKind::SNOW,
     .SunCol = {0.92f, 0.96f, 1},
     .SunInt = 0.95f,
     .SunElev = 40,
     .ShadowA = 0.2f,
     .AmbSky = {0.7f, 0.76f, 0.88f},
     .AmbEq = {0.62f, 0.66f, 0.72f},
     .AmbGr = {0.45f, 0.47f, 0.52f},
     .EnvTint = {0.97f, 1, 1.06f},
     .BldTint = {1, 1.02f, 1.07f},
     .SnowCover = 0.8f,
     .HazeCol = {0.85f, 0.9f, 0.96f},
     .Grade = {1, 0.85f, 0.02f, 0},
     .Gain = {0.96f, 1, 1.06f, 0.4f},
     .Lift = {0.05f, 0.07f, 0.16f, 0.55f}},
}};

}  // namespace

WeatherLook LookOf(WeatherKind kind) {
    // The kind is the row's index, so a new kind needs its row at the same position. One without a
    // row makes at() throw std::out_of_range. The caller gets a copy and may change it.
    return kLooks.at(static_cast<std::size_t>(kind));
}

// ---- Clouds and plants

namespace {

constexpr OnUnlessZero HasClouds{"-zarnclouds"};
constexpr OnUnlessZero HasSway{"-zarnwindsway"};

struct SkyMotion {
    float clouds = 0;  ///< how much light their shadows take
    float sway = 0;    ///< of plants, for each metre of height
};

// Rain and night leave clouds at 0, which CloudTick takes as no shadows at all. With no default
// case a compiler can warn about a kind that is not handled; the last return serves values outside
// the enum.
SkyMotion MotionOf(WeatherKind kind) {
    switch (kind) {
        case WeatherKind::CLEAR:
            return {.clouds = 0.12f, .sway = 0.011f};
        case WeatherKind::MORNING:
            return {.clouds = 0.1f, .sway = 0.011f};
        case WeatherKind::DUSK:
            return {.clouds = 0.07f, .sway = 0.011f};
        case WeatherKind::SNOW:
            return {.clouds = 0.08f, .sway = 0.016f};
        case WeatherKind::RAIN:
            return {.sway = 0.024f};
        case WeatherKind::NIGHT:
            return {.sway = 0.008f};
    }
    return {};
}

/// A square of random heights that repeats on every side.
class Lattice {
public:
    // Takes side × side values from the caller's generator, so lattices that share one depend on
    // the order in which they are made.
    Lattice(int side, Random& random) : side_(side), heights_(side * side) {
        std::ranges::generate(heights_, [&] { return random.Value(); });
    }

    /// `place` runs from 0 to 1 across the square.
    float At(Vec2 place) const {
        const Vec2 point = place * static_cast<float>(side_);
        const Int2 cell(point);
        const Vec2 share = point - Vec2(cell);
        // Smoothstep: the slope is 0 at both ends of a cell, so neighbouring cells join without a
        // crease. A share of 0.25 becomes 0.0625 × 2.5 = 0.156, and 0.5 stays 0.5.
        const Vec2 eased = share * share * (3.0f - 2.0f * share);
        const auto height = [&](int x, int y) {
            // The remainder makes the square repeat: with side 4, the right neighbour of column 3
            // is column 4 % 4 = 0. It also covers a place of exactly 1. Negative places would give
            // negative indexes, so they are not allowed.
            return heights_[(cell.y + y) % side_ * side_ + (cell.x + x) % side_];
        };
        return std::lerp(std::lerp(height(0, 0), height(1, 0), eased.x),
                         std::lerp(height(0, 1), height(1, 1), eased.x), eased.y);
    }

private:
    int side_;
    std::vector<float> heights_;
};

// Mixes three lattices of growing fineness into one grey picture. The fixed seed gives the same
// clouds in each run, as long as the lattices are made in this order.
Ref<Texture> CloudTex() {
    constexpr int kSide = 128;
    Random random(4242);
    const Lattice coarse(4, random);
    const Lattice middle(8, random);
    const Lattice fine(16, random);
    const auto cloud = [&](Vec2 point) {
        // From the painter's -1 to 1 to the lattice's 0 to 1.
        const Vec2 place = point * 0.5f + 0.5f;
        // The coarse lattice sets the large shapes. Dividing by the sum of the weights keeps the
        // result within the range of the heights: 1, 0.5 and 0 give 5 / 7, about 0.71.
        const float height =
            (4 * coarse.At(place) + 2 * middle.At(place) + fine.At(place)) / (4 + 2 + 1);
        return Color{height, height, height};
    };
    // Repeating suits both the lattices, whose edges match, and an offset that goes on growing as
    // the clouds drift.
    const Ref<Texture> picture =
        PaintColor(Int2(kSide), cloud, {.wrap = TextureWrap::Repeat, .mipmaps = true});
    picture->SetName("ZARN_CLOUD");
    return picture;
}

}  // namespace

void CloudTick() {
    constexpr float kSpeed = 0.012f;  // pictures a second
    constexpr float kPicturesPerMetre = 0.035f;
    // Painted on the first call, whether or not clouds show then. The offset beside it lives as
    // long as the program, so clouds that return go on from where they stopped.
    static const Ref<Texture> cloudT = CloudTex();
    static Vec2 cloudOff{0};

    const bool shows = worldWeather.Active && HasClouds();
    const float darkness = shows ? MotionOf(worldWeather.Now).clouds : 0;
    if (darkness > 0) {
        ShaderGlobals().SetTexture("_W3DCloudTex", cloudT);
        // A wind of {0.6, 0.3} shifts the offset by 0.0072 and 0.0036 pictures a second, so a
        // whole picture along x takes about 139 s. At 0.035 pictures a metre, one picture spans
        // some 28.6 m.
        cloudOff -= FireWindOr({0.6f, 0.3f}) * (kSpeed * Time::Delta());
    }
    ShaderGlobals().SetVector("_W3DCloud", {darkness, kPicturesPerMetre, cloudOff});
}

void SwayPlants() {
    const bool sways = worldWeather.Active && HasSway();
    const float amplitude = SwayAmp(sways ? MotionOf(worldWeather.Now).sway : 0);
    // Rain quickens the sway as well as enlarging it: its strength is 0.024 against 0.011 on a
    // clear day.
    const float pace = worldWeather.Now == WeatherKind::RAIN ? 2.4f : 1.5f;
    // The shared wind is read only while ambient life is on. Otherwise the direction comes from
    // FireWindOr, which also drives the clouds.
    const Vec2 direction = AmbientLifeOn() ? wind.WindDir : FireWindOr(Wind().WindDir);
    ShaderGlobals().SetVector("_W3DWind", {amplitude, pace, direction});
}

}  // namespace Orvessa::Keepwright
