#include "realtime/war/effects/painted_textures.hpp"

namespace Orvessa::Keepwright::WarTextures {
namespace {

float NoiseAt(Vec2 pixel, float scale, Vec2 offset = Vec2(0)) {
    return PerlinNoise(scale * pixel.x + offset.x, scale * pixel.y + offset.y);
}

}  // namespace

Ref<Texture> Radial(int side, float power, Color color) {
    return Paint(side, [&](Vec2 pixel, Vec2 at) {
        const float core = std::pow(Clamp01(1 - Length(at)), power);
        return color.WithAlpha(core * (0.65f + 0.35f * NoiseAt(pixel, 0.15f)));
    });
}

Ref<Texture> ChunkTex() {
    return Paint(48, [](Vec2 pixel, Vec2 at) {
        const Vec2 half{0.58f + 0.12f * NoiseAt(pixel, 0.22f, {5, 0}),
                        0.36f + 0.12f * NoiseAt(pixel, 0.19f, {0, 9})};
        const Vec2 outward = glm::abs(at) / half;
        return kWhite.WithAlpha(Clamp01(8 * (1.06f - std::max(outward.x, outward.y))));
    });
}

Ref<Texture> SmokeTex() {
    return Paint(96, [](Vec2 pixel, Vec2 at) {
        const float lumps = PerlinNoise(3 * at.x + 7, 3 * at.y + 2);
        // Full almost to its rim: a puff has to show in daylight, over ground of its own colour.
        const float body = SmoothStep(0, 1, 2 * (1 - Length(at) * (1 + 0.18f * lumps)));
        return kWhite.WithAlpha(body * (0.65f + 0.5f * NoiseAt(pixel, 0.11f)));
    });
}

Ref<Texture> CraterTex() {
    constexpr float kPit = 0.55f;
    constexpr float kRim = 0.8f;
    return Paint(128, [](Vec2 pixel, Vec2 at) {
        const float ragged = PerlinNoise(2 * std::atan2(at.y, at.x) + 3, 1.7f);
        const float grain = NoiseAt(pixel, 0.18f);
        const float radius = Length(at) * (1 + 0.12f * ragged);
        const float shade = 0.85f + 0.3f * grain;
        if (radius < kPit) {
            const float depth = 1 + radius * radius / (kPit * kPit);
            return Color{0.12f, 0.09f, 0.06f, 0.92f}.Shaded(shade * depth);
        }
        if (radius < kRim) {
            const float outer = (radius - kPit) / (kRim - kPit);
            return Lerp({0.48f, 0.38f, 0.26f, 0.9f}, {0.36f, 0.28f, 0.19f, 0.9f}, outer)
                .Shaded(shade);
        }
        const float reach = 1 - std::min((radius - kRim) / (1 - kRim), 1.0f);
        const float spatter = grain > 0.45f ? 1.0f : 0.55f;
        return Color{0.32f, 0.25f, 0.17f, 0.7f * reach * spatter}.Shaded(shade);
    });
}

Ref<Texture> RippleTex() {
    return Paint(128, [](Vec2, Vec2 at) {
        const float fromRing = std::abs(Length(at) - 0.82f) / 0.1f;
        return kWhite.WithAlpha(0.8f * Clamp01(1 - fromRing));
    });
}

}  // namespace Orvessa::Keepwright::WarTextures
