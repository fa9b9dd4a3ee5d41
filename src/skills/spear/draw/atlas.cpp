/*
 * Paints a streak, a ring, a glow and a star into the four quarters of one texture, as alpha
 * alone. BuildAtlas picks the quarter from the signs of u and v, stretches it to -1..1 on both
 * axes and asks that shape's function for the value. The placing must agree with the rectangles in
 * the header.
 */
#include "skills/spear/draw/atlas.hpp"

#include <array>
#include <cmath>

#include "core/random.hpp"
#include "effects/textures/vfx_tex.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

/// Of a quarter's points, -1..1 on both axes.
float Streak(Vec2 point) {
    const float across = std::abs(point.y);
    const float along = (point.x + 1) / 2;
    const float edges = std::min(
        0.7f * std::exp(-9 * across * across) + 0.6f * std::exp(-90 * across * across), 1.0f);
    // Constant along this stretch, so that kBand, which samples at 0.78, gets the soft edges
    // alone.
    if (along >= 0.7f && along <= 0.86f) {
        return edges;
    }
    return edges * std::pow(along, 1.1f) * (1 - SmoothStep(0, 1, (along - 0.93f) / 0.07f));
}

float Ring(Vec2 point) {
    constexpr float kRadius = 0.82f;
    const float radius = Length(point);
    const float away = radius - kRadius;
    // A thin line around the radius 0.82, with a faint fill inside that is strongest, 0.12, at the
    // centre.
    return std::exp(-900 * away * away) + (away < 0 ? 0.12f * (1 - radius) : 0);
}

float Glow(Vec2 point) {
    const float left = Clamp01(1 - Length(point));
    return left * left * (0.45f * left + 0.55f);
}

struct Ray {
    float angle = 0;  ///< radians
    float length = 0;
    float width = 0.032f;
    float gain = 0.35f;
};

std::array<Ray, 16> MakeRays() {
    Random random(38);
    std::array<Ray, 16> rays;
    for (int i = 0; i < Count(rays); ++i) {
        const bool isOdd = i % 2 == 1;
        const float length = 0.35f + 0.65f * random.Value();
        rays[i] = {.angle = static_cast<float>(i) * kPi / 8 + (isOdd ? 0.13f : 0),
                   .length = length,
                   .gain = isOdd ? 0.35f : 0.55f};
        // Four long, bright rays make a cross. Their random length is drawn and then replaced, so
        // the other rays keep theirs.
        if (i % 4 == 0) {
            rays[i].length = 0.95f;
            rays[i].width = 0.05f;
            rays[i].gain = 1;
        }
    }
    return rays;
}

float RayAt(const Ray& ray, Vec2 point) {
    const float radius = Length(point);
    const float left = 1 - radius / ray.length;
    // Beyond the ray's end there is no light, and the division by `left` below needs it above
    // zero.
    if (left <= 0) {
        return 0;
    }
    // Brings the difference into half a turn either way: a ray at 7/4 pi and a point at -1/4 pi
    // differ by nothing, not by a full turn.
    const float turn = std::remainder(ray.angle - std::atan2(point.y, point.x), 2 * kPi);
    const float aside = radius * turn / (ray.width * left);
    return std::pow(left, 1.3f) * ray.gain * std::exp(-4 * aside * aside);
}

float Star(Vec2 point) {
    static const std::array<Ray, 16> rays = MakeRays();
    const float core = Clamp01(1 - 3.2f * Length(point));
    float brightest = 0;
    for (const Ray& ray : rays) {
        brightest = std::max(brightest, RayAt(ray, point));
    }
    return core * core + brightest;
}

}  // namespace

Ref<Texture> BuildAtlas() {
    return ZARN_VfxTex::Make("TVVFX_ATLAS", {512, 512}, [](float u, float v) {
        const Vec2 point(2 * u + (u < 0 ? 1.0f : -1.0f), 2 * v + (v < 0 ? 1.0f : -1.0f));
        const bool isLeft = u < 0;
        const float alpha =
            v < 0 ? (isLeft ? Streak(point) : Ring(point)) : (isLeft ? Glow(point) : Star(point));
        return ZARN_VfxTex::Texel{.alpha = alpha};
    });
}

}  // namespace Orvessa::Keepwright::SpearSect
