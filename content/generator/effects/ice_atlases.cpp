// The atlases of the sects of ice and of water; see `skill_atlases.cpp`.
#include "content/generator/effects/motifs.hpp"
#include "content/generator/kit/paint/motifs.hpp"
#include "content/generator/kit/paint/noise.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kIce = Hex(0xb4e0ff);
constexpr Colour kDeepIce = Hex(0x5ca8e8);
constexpr Colour kPaleIce = Hex(0xc4e6ff);
constexpr Colour kSnow = Hex(0xf4faff);
constexpr Colour kWater = Hex(0x6cc4f0);
constexpr Colour kBlueWater = Hex(0x78c0ff);
constexpr Colour kBlossom = Hex(0xffd0e4);
constexpr Colour kHoly = Hex(0xffdc8c);
constexpr Colour kSpring = Hex(0x9cf0cc);

/// Six splinters, each in a box that the client cuts out by itself.
Shape IceShards() {
    constexpr Box kBoxes[] = {{15, 18, 47, 64}, {47, 23, 68, 50}, {73, 37, 87, 61},
                              {46, 49, 87, 85}, {24, 63, 40, 81}, {44, 75, 57, 89}};
    Shape shards;
    for (const Box& box : kBoxes) {
        const Box inner = box.Inset(2);
        shards += Polygon({{inner.left, inner.bottom - 0.3f * inner.Height()},
                           {inner.left + 0.3f * inner.Width(), inner.top + 0.2f * inner.Height()},
                           {inner.right, inner.top},
                           {inner.right - 0.2f * inner.Width(), inner.top + 0.6f * inner.Height()},
                           {inner.left + 0.2f * inner.Width(), inner.bottom}});
    }
    return shards;
}

/// Crystals that stand in a heap of snow on the cell's lower edge.
std::vector<Coloured> Spike() {
    const Shape tall = Polygon({{38, 92}, {34, 40}, {52, 3}, {64, 44}, {62, 92}});
    const Shape shaded = Polygon({{52, 92}, {50, 42}, {52, 3}, {64, 44}, {62, 92}});
    const Shape small = Polygon({{24, 92}, {12, 62}, {20, 46}, {34, 66}, {38, 92}}) +
                        Polygon({{62, 92}, {68, 70}, {82, 56}, {86, 76}, {76, 92}});
    const Shape snow = Area(
        "M 12 92 Q 20 80 32 86 Q 44 76 54 84 Q 68 78 74 86 Q 86 84 90 92 "
        "Q 52 102 12 92 Z");
    return {{small, kDeepIce}, {tall, kIce}, {shaded, kDeepIce}, {snow, kSnow.WithAlpha(0.9f)}};
}

/// A snow crystal in rings.
Shape FrostSeal() {
    return Ring(kMiddle, 45, 2.5f) + Ring(kMiddle, 38, 1.2f) +
           Motif::Snowflake().Fitted({18, 18, 82, 82}) +
           Circle({50, 8.5f}, 2.5f).Around(kMiddle, 12);
}

/// A snow crystal, round which arrowheads run.
Shape SwiftSeal() {
    return Ring(kMiddle, 45, 1.5f) + Ring(kMiddle, 31, 1.5f) +
           Motif::Snowflake().Fitted({24, 24, 76, 76}) +
           Area("M 44 6 L 50 6 L 58 12 L 50 18 L 44 18 L 51 12 Z").Around(kMiddle, 9);
}

/// Petals of a plum blossom, scattered by the wind.
Shape Petals(int count, float size) {
    const Shape petal = Area("M 50 30 Q 66 34 62 52 Q 56 66 50 70 Q 44 66 38 52 Q 34 34 50 30 Z");
    Shape petals;
    for (int i = 0; i < count; ++i) {
        const float turn = 137.5f * i;  // degrees; no two then lie side by side
        const Point at = Polar(kMiddle, turn, 40 * std::sqrt((i + 0.5f) / count));
        petals += petal.Scaled(size, kMiddle).Turned(2 * turn, kMiddle).Moved(at - kMiddle);
    }
    return petals;
}

/// It flies to the right.
Shape FlyingSword() {
    const Shape sword = Motif::Sword().Turned(90, kMiddle).Fitted({4, 4, 96, 96});
    return sword.Mapped([](Point at) { return Point(at.x, 50 + 0.55f * (at.y - 50)); });
}

/// A few soft flakes.
float Flakes(Point at) {
    constexpr Point kFlakes[] = {
        {-0.1f, 0.1f}, {0.5f, 0.45f}, {-0.55f, 0.4f}, {0.4f, -0.5f}, {-0.45f, -0.5f}};
    float light = 0;
    for (const Point flake : kFlakes) {
        light += Bell(glm::length(at - flake), 0.11f);
    }
    return light;
}

/// A shell of frost, round which snow whirls.
float Veil(Point at) {
    const float radius = glm::length(at);
    const float drift = 0.5f + 0.5f * Noise(3.0f * at, {.seed = 15});
    const float shell = Bell(radius - 0.84f, 0.035f) +
                        0.45f * std::pow(radius / 0.84f, 5.0f) * Edge(0.86f, 0.82f, radius);
    const float gleam = Bell(glm::length(at - Point(-0.38f, 0.42f)), 0.16f);
    return std::min(shell * (0.6f + 0.4f * drift) + 0.5f * gleam + 0.7f * Swirl(at) * drift, 1.0f);
}

/// A frozen hollow, cracked towards its rim.
float FrozenGround(Point at) {
    return std::min(0.75f * Blot(at) + 0.8f * Cracks(at), 1.0f);
}

/// Rings on water, with a crown of drops.
float Ripples(Point at) {
    const float radius = glm::length(at);
    const float around = AngleOf(at);
    const float lap = 0.03f * std::sin(5 * around) + 0.02f * std::sin(9 * around + 1);
    const float drops =
        Bell(radius - 0.88f, 0.05f) * std::pow(std::abs(std::cos(5.5f * around)), 9.0f);
    return Bell(radius - 0.7f - lap, 0.07f) + 0.6f * Bell(radius - 0.42f + lap, 0.06f) + drops +
           0.9f * Bell(radius, 0.14f);
}

/// Seen from above.
Shape OpenLotus() {
    const Shape petal = Area("M 50 50 Q 36 30 50 4 Q 64 30 50 50 Z");
    return petal.Around(kMiddle, 8);
}

/// Between its petals, blades point outward.
CellPainter BattleLotus() {
    const Shape blade = Area("M 47 30 L 46 12 L 50 2 L 54 12 L 53 30 Z");
    return Figure({{blade.Around(kMiddle, 8).Turned(22.5f, kMiddle), kHoly},
                   {OpenLotus().Scaled(0.8f, kMiddle), Hex(0xff9cc4)},
                   {Circle(kMiddle, 7), kHoly}});
}

Shape Butterfly() {
    const Shape wings = Area("M 50 46 Q 60 10 88 14 Q 98 34 74 50 Q 92 60 82 82 Q 62 86 50 56 Z");
    return wings.Mirrored(50) + Line("M 50 36 L 50 70", 5) +
           Stroke("M 50 38 Q 54 24 62 20", 2).Mirrored(50);
}

/// Rays around a ring, as behind a saint's head.
float Halo(Point at) {
    const float radius = glm::length(at);
    return Bell(radius - 0.6f, 0.05f) +
           0.5f * Rays(at, 24) * Edge(0.95f, 0.6f, radius) * Edge(0.55f, 0.65f, radius) +
           0.25f * Edge(0.62f, 0, radius);
}

/// Foam that the water draws out as it climbs a wave. It repeats on all sides.
Canvas WaterStreaks(int seed) {
    return FromFormula(128, [seed](Point at) {
        const float foam = Noise({8 * at.x, 4 * at.y}, {.period = 8, .seed = seed});
        const float grain = Noise(8.0f * at, {.period = 8, .seed = seed + 1});
        return Grey(glm::clamp(0.5f + 0.7f * foam + 0.2f * grain, 0.0f, 1.0f));
    });
}

}  // namespace

SpriteRecipes IceAtlases() {
    return {
        Atlas("TY_ATLAS",
              {Figure(Spike()), Lit(Lights::Stroke, kIce), Glowing(FrostSeal(), kIce, kDeepIce),
               Figure({{IceShards(), kIce}}), Lit(Star, kWhite), Lit(FrozenGround, kIce),
               Lit(Threads, kSnow), Figure({{Petals(4, 0.8f), kBlossom}}), Lit(Glow, kIce)}),
        Atlas("TYK_ATLAS", {Glowing(FlyingSword(), kSnow, kDeepIce), kUnpainted, kUnpainted,
                            kUnpainted, Glowing(SwiftSeal(), kSnow, kIce), Lit(Flakes, kSnow),
                            Lit(Star, kWhite), Cloud(kSnow), Lit(Ring, kIce)}),
        Atlas("TYD_ATLAS", {kUnpainted, kUnpainted, Lit(Veil, kSnow), Lit(Thrust, kIce), kUnpainted,
                            Figure({{Petals(7, 0.5f), kBlossom}}), Lit(FrozenGround, kIce),
                            kUnpainted, Lit(Needle, kIce)}),
        Atlas("NM96_ATLAS",
              {Lit(Needle, kPaleIce), Figure({{IceShards(), kPaleIce}}), Cloud(Hex(0xdcecf8)),
               Lit(Swirl, kBlueWater), Lit(Star, kPaleIce), Lit(Cracks, kPaleIce),
               Lit(Thrust, kBlueWater), Lit(Threads, kBlueWater), Lit(Glow, kPaleIce)}),
        Atlas("NMK_ATLAS",
              {Lit(Halo, kHoly),
               Glowing(Ring(kMiddle, 42, 3) + OpenLotus().Stroked(1.6f), kSpring, kHoly),
               Lit(Ripples, kWater), Glowing(FlyingSword().Flipped(50), kSnow, kWater),
               BattleLotus(), Glowing(Butterfly(), kHoly, kWhite), Lit(Star, kHoly),
               Lit(Burst, kWater), Lit(Glow, kSpring)}),
        {.path = "ZARN_BENCH/TY_WATER_TEX", .paint = [] { return WaterStreaks(5); }, .tiles = true},
        {.path = "ZARN_BENCH/NM_WATER_TEX",
         .paint = [] { return WaterStreaks(12); },
         .tiles = true},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
