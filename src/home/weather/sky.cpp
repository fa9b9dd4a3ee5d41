#include "home/weather/sky.hpp"

#include "core/random.hpp"
#include "engine/render/painting.hpp"
#include "engine/scene/time.hpp"
#include "home/ambient/wind.hpp"
#include "launch/option.hpp"
#include "world3d/city/dressing.hpp"
#include "world3d/weather_look.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnUnlessZero HasClouds{"-zarnclouds"};
constexpr OnUnlessZero HasSway{"-zarnwindsway"};

struct SkyMotion {
    float clouds = 0;  ///< how much light their shadows take
    float sway = 0;    ///< of plants, for each metre of height
};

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
    Lattice(int side, Random& random) : side_(side), heights_(side * side) {
        std::ranges::generate(heights_, [&] { return random.Value(); });
    }

    /// `place` runs from 0 to 1 across the square.
    float At(Vec2 place) const {
        const Vec2 point = place * static_cast<float>(side_);
        const Int2 cell(point);
        const Vec2 share = point - Vec2(cell);
        const Vec2 eased = share * share * (3.0f - 2.0f * share);
        const auto height = [&](int x, int y) {
            return heights_[(cell.y + y) % side_ * side_ + (cell.x + x) % side_];
        };
        return std::lerp(std::lerp(height(0, 0), height(1, 0), eased.x),
                         std::lerp(height(0, 1), height(1, 1), eased.x), eased.y);
    }

private:
    int side_;
    std::vector<float> heights_;
};

Ref<Texture> CloudTex() {
    constexpr int kSide = 128;
    Random random(4242);
    const Lattice coarse(4, random);
    const Lattice middle(8, random);
    const Lattice fine(16, random);
    const auto cloud = [&](Vec2 point) {
        const Vec2 place = point * 0.5f + 0.5f;
        const float height =
            (4 * coarse.At(place) + 2 * middle.At(place) + fine.At(place)) / (4 + 2 + 1);
        return Color{height, height, height};
    };
    const Ref<Texture> picture =
        PaintColor(Int2(kSide), cloud, {.wrap = TextureWrap::Repeat, .mipmaps = true});
    picture->SetName("ZARN_CLOUD");
    return picture;
}

}  // namespace

void CloudTick() {
    constexpr float kSpeed = 0.012f;  // pictures a second
    constexpr float kPicturesPerMetre = 0.035f;
    static const Ref<Texture> cloudT = CloudTex();
    static Vec2 cloudOff{0};

    const bool shows = worldWeather.Active && HasClouds();
    const float darkness = shows ? MotionOf(worldWeather.Now).clouds : 0;
    if (darkness > 0) {
        ShaderGlobals().SetTexture("_W3DCloudTex", cloudT);
        cloudOff -= FireWindOr({0.6f, 0.3f}) * (kSpeed * Time::Delta());
    }
    ShaderGlobals().SetVector("_W3DCloud", {darkness, kPicturesPerMetre, cloudOff});
}

void SwayPlants() {
    const bool sways = worldWeather.Active && HasSway();
    const float amplitude = SwayAmp(sways ? MotionOf(worldWeather.Now).sway : 0);
    const float pace = worldWeather.Now == WeatherKind::RAIN ? 2.4f : 1.5f;
    const Vec2 direction = AmbientLifeOn() ? wind.WindDir : FireWindOr(Wind().WindDir);
    ShaderGlobals().SetVector("_W3DWind", {amplitude, pace, direction});
}

}  // namespace Orvessa::Keepwright
