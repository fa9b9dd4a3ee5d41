/*
 * Computes the effect textures from formulas instead of loading pictures. Each motif is a function
 * that takes a point, with u and v from -1 to 1 and v upwards, and returns its light, its alpha or
 * both. The table near the end pairs these functions with a name and a pixel size, and VfxMotifs
 * hands that table out. The motifs share a small set of helpers, defined last: soft steps and bell
 * curves for edges and glows, signed distances for shapes, and repeating noise for ragged ones. No
 * function keeps state, so equal points give equal texels.
 */
#include "effects/textures/motifs.hpp"

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright {
using namespace VfxShapes;
namespace {

namespace VfxFigures {

// ---- Motifs built from signed distances. All of them point to the right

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
    // Falls from 1 inside to 0 outside across a band of 0.006, which smooths the edge.
    const auto cover = [](float distance) { return SS(0.004f, -0.002f, distance); };
    // The blade's square start at x = 0.3 is hidden by the guard, which reaches from 0.276 to
    // 0.304 at the centre line.
    const bool alongBlade = at.x > 0.3f - growth && at.x < kSwordTip + growth;
    const float halfWidth =
        (kBladeHalfWidth + growth) * Clamp01((kSwordTip + growth - at.x) / kBladeTaper);
    const Vec2 bent(at.x - 0.014f * std::pow(at.y / 0.11f, 2.0f), at.y);
    return {.blade = alongBlade ? cover(std::abs(at.y) - halfWidth) : 0,
            .guard = cover(Box(bent, {0.29f, 0}, Vec2(0.014f, 0.11f) + growth, 0.01f)),
            .grip = cover(Box(at, {0.2f, 0}, Vec2(0.08f, 0.024f) + growth, 0.012f)),
            .pommel = cover(Distance(at, {0.105f, 0}) - 0.034f - growth)};
}

// The parts are tested from the blade down to the pommel, so where two overlap the earlier one
// sets the light.
float SwordLight(Vec2 at, const SwordParts& parts) {
    if (parts.Whole() <= 0.5f) {
        return 0.1f;
    }
    if (parts.blade > 0.5f) {
        const float halfWidth = kBladeHalfWidth * Clamp01((kSwordTip - at.x) / kBladeTaper);
        // The upper half of the blade gets the full bevel and the lower 0.55 of it, as if lit from
        // above.
        const float bevel =
            (at.y > 0 ? 1 : 0.55f) * SS(0.2f * halfWidth, 0.9f * halfWidth + 1e-6f, std::abs(at.y));
        const float ridge = Gauss(at.y, 0.007f) * SS(0.33f, 0.4f, at.x) * SS(0.9f, 0.8f, at.x);
        return 0.72f + parts.blade * (0.26f * bevel + 0.2f * ridge);
    }
    if (parts.guard > 0.5f) {
        return 0.8f;
    }
    const float wrapping = std::sin(210 * at.x) >= 0 ? 0.48f : 0.36f;
    return parts.grip > 0.5f ? wrapping : 0.75f;
}

/// Four times as wide as high, with a dark outline.
ZARN_VfxTex::Texel Sword(float u, float v) {
    constexpr float kOutline = 0.012f;
    // Brings the point to 0..1 along the sword and -0.25..0.25 across, so that one unit is equally
    // long both ways in a picture of 4 to 1.
    const Vec2 at((u + 1) / 2, v / 4);
    const SwordParts parts = SwordAt(at, 0);
    return {.light = SwordLight(at, parts),
            .alpha = std::max(parts.Whole(), SwordAt(at, kOutline).Whole())};
}

/// The glowing outline of an open hand.
ZARN_VfxTex::Texel Palm(float u, float v) {
    static constexpr struct {
        float height;
        float length;
    } kFingers[] = {{0.25f, 0.4f}, {0.085f, 0.48f}, {-0.08f, 0.45f}, {-0.235f, 0.33f}};

    const Vec2 at(u, v);
    // An ellipse around (-0.22, 0), scaled so that the value is only roughly a distance, which is
    // enough for the joins and the rim.
    float hand = 0.36f * (std::hypot((u + 0.22f) / 0.36f, v / 0.4f) - 1);
    for (const auto& [height, length] : kFingers) {
        // Each finger ends at 1.12 times the height it starts from, so they spread: the first
        // rises from 0.25 to 0.28.
        hand = SMin(hand, Capsule(at, {0, height}, {length, 1.12f * height}, 0.078f), 0.06f);
    }
    const float thumb = Capsule(at, {-0.3f, 0.26f}, {0, 0.5f}, 0.085f);
    hand = SMin(hand, thumb, 0.07f);
    const float rim = Gauss(hand + 0.02f, 0.035f);
    return {.light = 0.8f + 0.2f * rim, .alpha = rim + 0.35f * SS(0.02f, -0.06f, hand)};
}

ZARN_VfxTex::Texel DragonHead(float u, float v) {
    const Vec2 at(u, v);
    const float skull = 0.2f * (std::hypot((u + 0.42f) / 0.34f, v / 0.52f) - 1);
    const float snout = Capsule(at, {-0.25f, 0.06f}, {0.78f, 0.14f}, 0.16f);
    const float jaw = Capsule(at, {-0.22f, -0.22f}, {0.62f, -0.5f}, 0.09f);
    const float mouth = Capsule(at, {0.05f, -0.1f}, {0.95f, -0.22f}, 0.035f);
    // Joined by a plain minimum, and only after the mouth is cut, so the horns keep a sharp root.
    const float horns = std::min(Capsule(at, {-0.42f, 0.36f}, {-0.97f, 0.86f}, 0.05f),
                                 Capsule(at, {-0.3f, 0.4f}, {-0.8f, 0.94f}, 0.04f));
    const float head = std::max(SMin(SMin(skull, snout, 0.12f), jaw, 0.08f), -mouth);
    return {.alpha =
                SS(0.03f, -0.03f, std::min(head, horns)) * (0.75f + 0.25f * SS(-0.8f, 0.4f, u))};
}

}  // namespace VfxFigures

using Texel = ZARN_VfxTex::Texel;

constexpr int kNoisePeriod = 8;

/// From -1..1 to 0..1.
float Share(float coordinate) {
    return (coordinate + 1) / 2;
}

/// Where the point lies in one of `count` sectors around the centre, -0.5..0.5.
float InSector(float u, float v, float count) {
    // 0 lies in the middle of a sector and the ends at its borders, the first border being at
    // angle 0. With 6 sectors, 30 degrees gives 0 and 15 degrees gives -0.25.
    return Repeat(count * std::atan2(v, u) / (2 * kPi), 1) - 0.5f;
}

Texel SoftDot(float u, float v) {
    const float radius = std::hypot(u, v);
    // The bell curve alone would still be 0.02 at radius 1 and show the picture's edge; the step
    // brings it to 0 there.
    return {.alpha = Gauss(radius, 0.36f) * SS(1, 0.85f, radius)};
}

Texel Core(float u, float v) {
    const float radius = std::hypot(u, v);
    const float glow = Clamp01(Gauss(radius, 0.13f) + 0.55f * Gauss(radius, 0.42f));
    return {.light = 0.75f + 0.25f * Gauss(radius, 0.16f), .alpha = glow * SS(1, 0.9f, radius)};
}

Texel Streak(float u, float v) {
    const float along = Share(u);
    // The head is at the right. Halfway along, the alpha on the centre line is 0.5 to the power
    // 1.6, about 0.33, and the last 7% fade so that the head is not cut off.
    return {.light = 0.8f + 0.2f * along,
            .alpha = Gauss(v, 0.28f) * std::pow(along, 1.6f) * SS(1, 0.93f, along)};
}

Texel Glint(float u, float v) {
    const auto cross = [](float x, float y, float reach) {
        return std::max(Gauss(x, 0.035f) * Gauss(y, reach), Gauss(y, 0.035f) * Gauss(x, reach));
    };
    const float radius = std::hypot(u, v);
    // The second cross lies on the diagonals. The coordinates u - v and u + v are 1.41 times the
    // true distances, so its arms come out thinner and shorter than the numbers suggest.
    const float rays = cross(u, v, 0.55f) + 0.45f * cross(u - v, u + v, 0.35f);
    return {.alpha = Clamp01(Gauss(radius, 0.1f) + rays) * SS(1, 0.9f, radius)};
}

Texel Ring(float u, float v) {
    const float offRing = std::hypot(u, v) - 0.9f;
    return {.alpha = Gauss(offRing, 0.025f) + 0.35f * Gauss(offRing, 0.07f)};
}

Texel Shock(float u, float v) {
    const float radius = std::hypot(u, v);
    const float rim = Gauss(radius - 0.88f, 0.045f);
    // The cube keeps the middle nearly empty: at half the rim's radius only 1/8 of the inner glow
    // is left.
    const float inside = std::pow(Clamp01(radius / 0.88f), 3.0f) * SS(0.95f, 0.86f, radius);
    return {.light = 0.8f + 0.2f * rim, .alpha = rim + 0.45f * inside};
}

Texel Rune(float u, float v) {
    const float radius = std::hypot(u, v);
    const float circles = Gauss(radius - 0.93f, 0.008f) + Gauss(radius - 0.8f, 0.006f) +
                          0.6f * Gauss(radius - 0.52f, 0.006f);
    const bool inBand = radius > 0.81f && radius < 0.92f;
    // Ticks sit on the sector borders, where the absolute value is 0.5, so there is one every 15
    // degrees between the two outer circles.
    const float ticks = inBand ? Gauss(std::abs(InSector(u, v, 24)) - 0.5f, 0.02f) : 0;
    // Eight petals, reaching 0.76 in the middle of a sector and falling to 0.54 at its borders.
    // The steps below fade the line near both ends.
    const float lobeRadius = 0.54f + 0.22f * std::cos(kPi * InSector(u, v, 8));
    const float lobes =
        Gauss(radius - lobeRadius, 0.007f) * SS(0.5f, 0.56f, radius) * SS(0.79f, 0.74f, radius);
    return {.alpha = circles + ticks + lobes};
}

Texel Crescent(float u, float v) {
    const float offEdge = std::hypot(u, v) - 0.82f;
    const float tips = SS(0.98f, 0.55f, std::abs(v));
    const float rim = Gauss(offEdge, 0.035f);
    // What is inside the circle of 0.82 but outside one of 0.84 moved left by 0.36. On the centre
    // line that leaves u from 0.48 to 0.82.
    const float body =
        SS(0.03f, -0.03f, offEdge) * SS(-0.02f, 0.05f, std::hypot(u + 0.36f, v) - 0.84f) * tips;
    return {.light = 0.7f + 0.3f * Clamp01(1.5f * rim + SS(0.2f, 0.8f, u)),
            .alpha = 0.6f * rim * tips * SS(-0.2f, 0.4f, u) +
                     body * (0.55f + 0.45f * SS(-0.4f, 0.6f, u))};
}

Texel SwordGlow(float u, float v) {
    const float along = Share(u);
    const float wide = Gauss(v, 0.22f) * SS(0.2f, 0.45f, along) * SS(1, 0.9f, along);
    const float narrow = Gauss(v, 0.08f) * SS(0.3f, 0.6f, along) * SS(1, 0.93f, along);
    return {.alpha = wide + 0.5f * narrow};
}

/// Four different puffs, two by two.
Texel Smoke(float u, float v) {
    const Int2 cell(u >= 0, v >= 0);
    // Gives each quarter its own -1..1: for u = 0.25 the cell is 1 and the local value -0.5.
    const Vec2 local = 2.0f * (Vec2(u, v) - Vec2(cell) + 0.5f);
    const Vec2 inNoise = Vec2(cell) * Vec2(11, 7) + 2.2f * local;
    // Each puff gets its own seed, 3 to 6, and its own stretch of noise, so the four differ.
    const float noise = Fbm(inNoise.x, inNoise.y, 3 + cell.x + 2 * cell.y, kNoisePeriod);
    // Alpha is 0 from a local radius of 0.95, so no puff spills into the next quarter.
    return {.light = 0.72f + 0.28f * noise,
            .alpha = 1.25f * SS(0.95f, 0.25f, Length(local)) * (0.55f + 0.9f * (noise - 0.5f))};
}

Texel Flame(float u, float v) {
    const float height = Share(v);
    // The root narrows the flame upwards and the step closes it at the foot, so the width is 0 at
    // both ends. At height 0.75 it is 0.31.
    const float halfWidth = 0.62f * std::sqrt(Clamp01(1 - height)) * SS(0, 0.18f, height);
    return {.light = 0.55f + 0.45f * SS(0.7f, 0.05f, height) * SS(0.4f, 0, std::abs(u)),
            .alpha = SS(1, 0.6f, height) * SS(0.1f, -0.25f, std::abs(u) - halfWidth)};
}

Texel Shard(float u, float v) {
    // Undoes the stretch of the 128 by 48 picture. It has to change together with the size in the
    // table.
    const float y = v * 48 / 128;
    // Widest at u = 0.1 and down to 0 at u = -0.9; the maximum stops it from going negative
    // further left.
    const float halfWidth = std::max(0.0f, 0.16f * (1 - std::abs(u - 0.1f)));
    return {
        .light = 0.72f + 0.28f * SS(0.01f, -0.005f, std::abs(y + 0.02f)) + 0.1f * SS(0, 0.2f, y),
        .alpha = SS(0.012f, -0.012f, std::abs(y) - halfWidth)};
}

Texel Snow(float u, float v) {
    const float radius = std::hypot(u, v);
    // Multiplying by the radius turns the angle into a width, so the six arms stay equally thick
    // from the centre outwards.
    const float arms = Gauss(radius * InSector(u, v, 6), 0.035f) * SS(0.95f, 0.7f, radius);
    return {.alpha = Gauss(radius, 0.12f) + arms};
}

Texel Shell(float u, float v) {
    const float radius = std::hypot(u, v);
    const float sheen = std::pow(Clamp01(radius / 0.9f), 4.0f) * SS(0.95f, 0.88f, radius);
    return {.alpha =
                Gauss(radius - 0.9f, 0.04f) + 0.18f * sheen + 0.08f * SS(0.95f, 0.85f, radius)};
}

Texel Slash(float u, float v) {
    const float outside = std::abs(v) - 0.55f * (1 - u * u);
    return {.light = 0.8f + 0.2f * SS(0.3f, 0, std::abs(v)),
            .alpha = SS(0.08f, -0.08f, outside) * SS(1, 0.9f, std::abs(u))};
}

Texel Pillar(float u, float v) {
    const float height = Share(v);
    return {.light = 0.8f + 0.2f * Gauss(u, 0.1f),
            .alpha = Gauss(u, 0.3f) * SS(1, 0.25f, height) * SS(0, 0.04f, height)};
}

Texel Drop(float u, float v) {
    const float belly = std::hypot(u, v + 0.25f) - 0.42f;
    // A wedge that is 0.42 wide to each side at v = -0.25, exactly the belly's radius there, and
    // closes at v = 0.78.
    const float point = std::max(std::abs(u) - 0.42f * Clamp01((0.78f - v) / 1.03f), v - 0.8f);
    // Below the belly's middle the wedge is ignored, since it would keep its full width there and
    // add square corners.
    return {.light = 0.75f + 0.25f * Gauss(std::hypot(u + 0.15f, v + 0.1f), 0.12f),
            .alpha = SS(0.04f, -0.04f, v > -0.25f ? std::min(belly, point) : belly)};
}

Texel Star(float u, float v) {
    const float radius = std::hypot(u, v);
    // The edge runs evenly between 0.42 in the notches and 0.9 at the five points.
    const float edge = 0.42f + 0.48f * 2 * std::abs(InSector(-v, u, 5));
    return {.light = 0.8f + 0.2f * Gauss(radius, 0.3f), .alpha = SS(0.05f, -0.05f, radius - edge)};
}

Texel Glyph(float u, float v) {
    const float diamond = std::abs(u) + std::abs(v);
    return {.alpha = Gauss(std::hypot(u, v), 0.1f) + Gauss(diamond - 0.8f, 0.03f) +
                     Gauss(diamond - 0.5f, 0.02f)};
}

// The value does not depend on u, so the picture can be stretched to any length without showing
// it.
Texel Trail(float /*u*/, float v) {
    return {.light = 0.8f + 0.2f * Gauss(v, 0.15f),
            .alpha = 0.7f * Gauss(v, 0.38f) + 0.6f * Gauss(v, 0.12f)};
}

Texel RibbonMask(float /*u*/, float v) {
    return {.alpha = 0.75f * SS(1, 0.55f, std::abs(v)) + 0.45f * Gauss(v, 0.22f)};
}

Texel RaggedBurst(float u, float v) {
    const float radius = std::hypot(u, v);
    const float angle = std::atan2(v, u);
    // Samples the noise along a circle, so that the outline meets itself where the angle jumps
    // from pi to -pi. The offset of 3 keeps the coordinates between 1 and 5.
    const float rags = Fbm(2 * std::cos(angle) + 3, 2 * std::sin(angle) + 3, 44, kNoisePeriod);
    // Ranges from 0.66 to 0.94, so the rags stay inside the picture. The 7 must be whole, or the
    // wave would break at the same jump.
    const float edge = 0.72f + 0.16f * rags + 0.06f * std::sin(7 * angle);
    return {.alpha = SS(edge, edge - 0.35f, radius) * (0.6f + 0.4f * SS(0, 0.5f, radius))};
}

Texel Noise(float u, float v) {
    // The picture spans exactly one period of 8, so opposite edges match and it can be tiled.
    return {.light = Fbm(kNoisePeriod * Share(u), kNoisePeriod * Share(v), 91, kNoisePeriod)};
}

Texel Swirl(float u, float v) {
    const float radius = std::hypot(u, v);
    // Three arms, which must be a whole number to close around the centre. The radius term twists
    // them by 3 radians from the centre to radius 1.
    const float arms = SS(-0.1f, 0.9f, std::sin(3 * std::atan2(v, u) + 9 * radius));
    return {.alpha = arms * Gauss(radius - 0.55f, 0.2f) * SS(1, 0.85f, radius)};
}

// Wide or tall pictures stretch the square -1..1 range; the sword and the shard correct for this
// with their own ratio, so their sizes cannot be changed alone.
constexpr VfxMotif kMotifs[] = {
    // clang-format off
    {"dot",        {64, 64},   SoftDot},
    {"core",       {128, 128}, Core},
    {"streak",     {256, 32},  Streak},
    {"spark4",     {128, 128}, Glint},
    {"ring",       {256, 256}, Ring},
    {"shock",      {256, 256}, Shock},
    {"rune",       {512, 512}, Rune},
    {"crescent",   {256, 256}, Crescent},
    {"sword",      {512, 128}, VfxFigures::Sword},
    {"swordglow",  {256, 64},  SwordGlow},
    {"palm",       {256, 256}, VfxFigures::Palm},
    {"smoke",      {256, 256}, Smoke},
    {"flame",      {64, 128},  Flame},
    {"shard",      {128, 48},  Shard},
    {"snow",       {64, 64},   Snow},
    {"shell",      {256, 256}, Shell},
    {"slash",      {256, 32},  Slash},
    {"pillar",     {64, 256},  Pillar},
    {"drop",       {64, 64},   Drop},
    {"star",       {64, 64},   Star},
    {"glyph",      {128, 128}, Glyph},
    {"trail",      {64, 32},   Trail},
    {"ribbonmask", {16, 64},   RibbonMask},
    {"dragonhead", {256, 128}, VfxFigures::DragonHead},
    {"burst",      {256, 256}, RaggedBurst},
    {"noise",      {128, 128}, Noise},
    {"swirl",      {128, 128}, Swirl},
    // clang-format on
};

}  // namespace

namespace VfxShapes {

// The edges may come in either order: with edge0 above edge1 the step falls, so SS(1, 0.85, x) is
// 0 at x = 1 and 1 at 0.85. They must not be equal.
float SS(float edge0, float edge1, float x) {
    return SmoothStep(0, 1, InverseLerp(edge0, edge1, x));
}

// Peaks at 1 whatever the spread, and is 0.61 at one spread and 0.14 at two.
float Gauss(float distance, float spread) {
    return std::exp(-distance * distance / (2 * spread * spread));
}

float Capsule(Vec2 point, Vec2 a, Vec2 b, float radius) {
    return SegDist(point, a, b) - radius;
}

float Box(Vec2 point, Vec2 centre, Vec2 halfSize, float cornerRadius) {
    const Vec2 beyond = glm::abs(point - centre) - halfSize + cornerRadius;
    const float inside = std::min(std::max(beyond.x, beyond.y), 0.0f);
    return inside + Length(glm::max(beyond, 0.0f)) - cornerRadius;
}

// Equals the plain minimum once a and b differ by fillet or more. Where they are equal it lies a
// quarter of fillet lower, which fills the corner between two shapes.
float SMin(float a, float b, float fillet) {
    const float share = Clamp01(0.5f + 0.5f * (b - a) / fillet);
    return b + (a - b) * share - fillet * share * (1 - share);
}

float Hash(int x, int y, int seed) {
    // Unsigned on purpose: these products overflow, which wraps for unsigned numbers and is
    // undefined for signed ones.
    std::uint32_t mixed = static_cast<std::uint32_t>(x) * 374761393u +
                          static_cast<std::uint32_t>(y) * 668265263u +
                          static_cast<std::uint32_t>(seed) * 982451653u;
    // This shift keeps the sign; the next does not.
    mixed ^= static_cast<std::uint32_t>(static_cast<std::int32_t>(mixed) >> 13);
    mixed *= 1274126177u;
    // Folds both halves into 16 bits and divides by the largest value, so the result runs from 0
    // to 1 with both ends included.
    return static_cast<float>((mixed >> 16) ^ (mixed & 0xffff)) / 65535;
}

float VNoise(float x, float y, int seed, int period) {
    // The remainder of a negative number is negative in C++, so the period is added: for a period
    // of 8, -1 becomes 7. The right neighbour of 7 is 0, which closes the pattern.
    const int left = (FloorToInt(x) % period + period) % period;
    const int bottom = (FloorToInt(y) % period + period) % period;
    const auto alongRow = [&](int row) {
        return SmoothStep(Hash(left, row, seed), Hash((left + 1) % period, row, seed),
                          x - std::floor(x));
    };
    return SmoothStep(alongRow(bottom), alongRow((bottom + 1) % period), y - std::floor(y));
}

float Fbm(float x, float y, int seed, int period) {
    constexpr int kOctaves = 4;
    // The sum 0.5 + 0.25 + 0.125 + 0.0625 for four octaves, which keeps the result within 0..1. It
    // has to change with kOctaves.
    constexpr float kSumOfWeights = 0.9375f;
    float sum = 0;
    for (int octave = 0; octave < kOctaves; ++octave) {
        const auto zoom = static_cast<float>(1 << octave);
        // The period doubles along with the zoom, 8, 16, 32 and 64 for a period of 8, so every
        // octave repeats at the same place in the picture.
        sum += 0.5f / zoom * VNoise(x * zoom, y * zoom, seed + 17 * octave, period << octave);
    }
    return sum / kSumOfWeights;
}

}  // namespace VfxShapes

// The span refers to a table that lives as long as the program, so callers may keep it.
std::span<const VfxMotif> VfxMotifs() {
    return kMotifs;
}

}  // namespace Orvessa::Keepwright
