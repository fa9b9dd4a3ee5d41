/*
 * Draws a sword, an open hand and a dragon's head as functions of a point in the picture, with u
 * and v running from -1 to 1. Each builds its shape from signed distances, negative inside, joins
 * or cuts the parts, and turns the result into alpha through a soft edge. The sword also works out
 * its light part by part, while the hand's light follows its rim. Nothing is stored between calls,
 * so points can be computed in any order.
 */
#include "effects/textures/figures.hpp"

#include "effects/textures/shapes.hpp"

namespace Orvessa::Keepwright::VfxFigures {
namespace {

using namespace VfxShapes;

constexpr float kSwordTip = 0.985f;
constexpr float kBladeHalfWidth = 0.05f;
constexpr float kBladeTaper = 0.16f;

/// How much of a pixel each part of the sword covers.
struct SwordParts {
    float Whole() const { return Clamp01(blade + guard + grip + pommel); }

    float blade = 0;
    float guard = 0;
    float grip = 0;
    float pommel = 0;
};

/// With every part larger by `growth`.
SwordParts SwordAt(Vec2 at, float growth) {
    // The edges are given in falling order: cover is 0 from 0.004 outside and 1 from 0.002 inside.
    const auto cover = [](float distance) { return SS(0.004f, -0.002f, distance); };
    const bool alongBlade = at.x > 0.3f - growth && at.x < kSwordTip + growth;
    // The taper starts 0.16 before the tip, at x = 0.825. Halfway along, at x = 0.905, half the
    // width is left: 0.025.
    const float halfWidth =
        (kBladeHalfWidth + growth) * Clamp01((kSwordTip + growth - at.x) / kBladeTaper);
    // Bends the guard's ends towards the tip, by 0.014 at y = 0.11 and by nothing in the middle.
    const Vec2 bent(at.x - 0.014f * std::pow(at.y / 0.11f, 2.0f), at.y);
    return {.blade = alongBlade ? cover(std::abs(at.y) - halfWidth) : 0,
            .guard = cover(Box(bent, {0.29f, 0}, Vec2(0.014f, 0.11f) + growth, 0.01f)),
            .grip = cover(Box(at, {0.2f, 0}, Vec2(0.08f, 0.024f) + growth, 0.012f)),
            .pommel = cover(Distance(at, {0.105f, 0}) - 0.034f - growth)};
}

float SwordLight(Vec2 at, const SwordParts& parts) {
    if (parts.Whole() <= 0.5f) {
        return 0.1f;
    }
    if (parts.blade > 0.5f) {
        const float halfWidth = kBladeHalfWidth * Clamp01((kSwordTip - at.x) / kBladeTaper);
        const float bevel =
            (at.y > 0 ? 1 : 0.55f) * SS(0.2f * halfWidth, 0.9f * halfWidth + 1e-6f, std::abs(at.y));
        const float ridge = Gauss(at.y, 0.007f) * SS(0.33f, 0.4f, at.x) * SS(0.9f, 0.8f, at.x);
        return 0.72f + parts.blade * (0.26f * bevel + 0.2f * ridge);
    }
    if (parts.guard > 0.5f) {
        return 0.8f;
    }
    // The stripes repeat every 2 pi / 210, about 0.03, which gives the 0.16 long grip some five
    // turns.
    const float wrapping = std::sin(210 * at.x) >= 0 ? 0.48f : 0.36f;
    return parts.grip > 0.5f ? wrapping : 0.75f;
}

}  // namespace

ZARN_VfxTex::Texel Sword(float u, float v) {
    constexpr float kOutline = 0.012f;
    const Vec2 at((u + 1) / 2, v / 4);
    const SwordParts parts = SwordAt(at, 0);
    // The light comes from the true sword and the alpha also from one grown by 0.012, so the rim
    // between them gets the dark 0.1.
    return {.light = SwordLight(at, parts),
            .alpha = std::max(parts.Whole(), SwordAt(at, kOutline).Whole())};
}

ZARN_VfxTex::Texel Palm(float u, float v) {
    static constexpr struct {
        float height;
        float length;
    } kFingers[] = {{0.25f, 0.4f}, {0.085f, 0.48f}, {-0.08f, 0.45f}, {-0.235f, 0.33f}};

    const Vec2 at(u, v);
    float hand = 0.36f * (std::hypot((u + 0.22f) / 0.36f, v / 0.4f) - 1);
    for (const auto& [height, length] : kFingers) {
        hand = SMin(hand, Capsule(at, {0, height}, {length, 1.12f * height}, 0.078f), 0.06f);
    }
    const float thumb = Capsule(at, {-0.3f, 0.26f}, {0, 0.5f}, 0.085f);
    hand = SMin(hand, thumb, 0.07f);
    // Brightest 0.02 inside the edge, so the glow follows the joined outline and not the single
    // fingers.
    const float rim = Gauss(hand + 0.02f, 0.035f);
    return {.light = 0.8f + 0.2f * rim, .alpha = rim + 0.35f * SS(0.02f, -0.06f, hand)};
}

ZARN_VfxTex::Texel DragonHead(float u, float v) {
    const Vec2 at(u, v);
    const float skull = 0.2f * (std::hypot((u + 0.42f) / 0.34f, v / 0.52f) - 1);
    const float snout = Capsule(at, {-0.25f, 0.06f}, {0.78f, 0.14f}, 0.16f);
    const float jaw = Capsule(at, {-0.22f, -0.22f}, {0.62f, -0.5f}, 0.09f);
    const float mouth = Capsule(at, {0.05f, -0.1f}, {0.95f, -0.22f}, 0.035f);
    const float horns = std::min(Capsule(at, {-0.42f, 0.36f}, {-0.97f, 0.86f}, 0.05f),
                                 Capsule(at, {-0.3f, 0.4f}, {-0.8f, 0.94f}, 0.04f));
    // The maximum with the negated mouth cuts it out, after the jaw is joined so that the blend
    // cannot close it.
    const float head = std::max(SMin(SMin(skull, snout, 0.12f), jaw, 0.08f), -mouth);
    return {.alpha =
                SS(0.03f, -0.03f, std::min(head, horns)) * (0.75f + 0.25f * SS(-0.8f, 0.4f, u))};
}

}  // namespace Orvessa::Keepwright::VfxFigures
