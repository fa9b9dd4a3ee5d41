/*
 * Lends the town's sun a warmer, brighter light for as long as a KvSun lives, and supplies the
 * cloud shadows that drift over the land. KvSun keeps the town's values and puts them back when it
 * goes. The cloud picture is painted once in code from layers of smooth noise; after that
 * MoveClouds just moves it through a shader global.
 */
#include "realtime/war/scene/sunlight.hpp"

#include <vector>

#include "core/random.hpp"
#include "engine/render/properties.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "world3d/post/post.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr OnWhenOne IgnoresWeather{"-zarnkvneutral", true};
constexpr NumberOption CloudDarkness{"-zarnkvcloud", 0.32f};

constexpr int kCloudSide = 256;  // texels

Handle<Light> SunOfTown() {
    Handle<Light> sun;
    // If several directional lights shine on this layer, the last one visited is taken. With none
    // the handle stays empty, and KvSun leaves the lights alone.
    Light::ForEachActive([&](Light& light) {
        if (light.kind == LightKind::Directional &&
            (light.layers & LayerBit(ZARN_World3D::LAYER)) != 0) {
            sun = &light;
        }
    });
    return sun;
}

/// Smooth lumps: random values on a grid of `cells` a side, which begins anew at its end.
class Lumps {
public:
    Lumps(int cells, Random& random) : cells_(cells), values_(cells * cells) {
        std::ranges::generate(values_, [&] { return random.Value(); });
    }

    // The 256 texels are spread over the grid. With 4 cells, column 96 lies at x = 1.5: halfway
    // between the values at 1 and 2.
    float At(int column, int row) const {
        const float x = static_cast<float>(cells_ * column) / kCloudSide;
        const float y = static_cast<float>(cells_ * row) / kCloudSide;
        const int ix = ToInt(x);
        const int iy = ToInt(y);
        const float tx = x - static_cast<float>(ix);
        return SmoothStep(SmoothStep(Value(ix, iy), Value(ix + 1, iy), tx),
                          SmoothStep(Value(ix, iy + 1), Value(ix + 1, iy + 1), tx),
                          y - static_cast<float>(iy));
    }

private:
    // Both coordinates wrap, so the cell beyond the last edge reads the first values again. That
    // is what lets the picture repeat without a seam.
    float Value(int x, int y) const { return values_[y % cells_ * cells_ + x % cells_]; }

    int cells_;
    std::vector<float> values_;
};

Ref<Texture> PaintClouds() {
    constexpr int kOctaves = 4;
    constexpr float kWhole = 1.875f;  // the octaves' shares together
    // A fixed seed, from which the layers draw one after another. Changing their number or order
    // changes the pattern.
    Random random(11);
    std::vector<Lumps> octaves;
    for (int octave = 0; octave < kOctaves; ++octave) {
        // Grids of 4, 8, 16 and 32 cells: from broad patches to fine detail.
        octaves.emplace_back(4 << octave, random);
    }
    Bitmap picture(kCloudSide, kCloudSide);
    for (int row = 0; row < kCloudSide; ++row) {
        for (int column = 0; column < kCloudSide; ++column) {
            float shade = 0.0f;
            // Shares of 1, 1/2, 1/4 and 1/8 make 1.875, so dividing by that makes them add up to
            // one. Adding a layer means changing kWhole too.
            float share = 1.0f / kWhole;
            for (const Lumps& lumps : octaves) {
                shade += share * lumps.At(column, row);
                share /= 2;
            }
            const auto grey = static_cast<std::uint8_t>(Clamp(255.0f * shade, 0.0f, 255.0f));
            picture.At(column, row) = {grey, grey, grey, 255};
        }
    }
    const auto clouds = std::make_shared<Texture>(
        std::move(picture), Sampling{.wrap = TextureWrap::Repeat, .mipmaps = true});
    clouds->SetName("KV_CLOUD");
    return clouds;
}

}  // namespace

KvSun::KvSun() : sun_(SunOfTown()) {
    constexpr Color kWarm{1, 0.97f, 0.92f};
    constexpr float kBrighter = 1.08f;
    if (sun_) {
        kvSunCol0 = std::exchange(sun_->color, kWarm);
        // The old intensity is both saved and used for the new one, so a second KvSun alive at the
        // same time would brighten the sun twice.
        kvSunI0 = std::exchange(sun_->intensity, sun_->intensity * kBrighter);
        ZARN_Post::Neutral = IgnoresWeather();
    }
}

KvSun::~KvSun() {
    ZARN_Post::Neutral = false;
    // The handle is tested again, because the light may have gone in the meantime.
    if (sun_) {
        sun_->color = kvSunCol0;
        sun_->intensity = kvSunI0;
    }
}

const Ref<Texture>& KvCloudTex() {
    static const Ref<Texture> kvCloudTex = PaintClouds();
    return kvCloudTex;
}

void MoveClouds() {
    constexpr Vec2 kWind{1.4f, 0.6f};  // metres a second
    constexpr float kPictureMetres = 150.0f;
    // At second 10 the offset is (14, 6) metres. It is worked out from the time and not added up,
    // so frame rate has no effect on it.
    ShaderGlobals().SetVector("_KvCloud", {kWind * Time::Now(), CloudDarkness(), kPictureMetres});
}

}  // namespace Orvessa::Keepwright
