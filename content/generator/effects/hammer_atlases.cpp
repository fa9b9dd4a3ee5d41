// The atlases of the sect of the spear and the hammer; see `skill_atlases.cpp`.
#include "content/generator/effects/lightning.hpp"
#include "content/generator/kit/paint/noise.hpp"
#include "content/generator/sects/skill_motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kBright = Hex(0xffc84c);
constexpr Colour kPale = Hex(0xffe8b4);
constexpr Colour kDust = Hex(0xd8c4a0);
constexpr Colour kStone = Hex(0x9c8a74);
constexpr Colour kSoot = Hex(0x2a1e14);

/// Five chips, each in a box that the client cuts out by itself.
Shape Chips() {
    constexpr Box kBoxes[] = {{31.6f, 15.7f, 53.6f, 41.5f},
                              {56.5f, 23.6f, 80.9f, 50.9f},
                              {10.3f, 34.2f, 34.6f, 63.8f},
                              {71.5f, 48.5f, 91.1f, 67.6f},
                              {30.8f, 51.5f, 63.6f, 90.1f}};
    Shape chips;
    for (const Box& box : kBoxes) {
        const Box inner = box.Inset(2.5f);
        const auto at = [&inner](float x, float y) {
            return Point(inner.left + x * inner.Width(), inner.top + y * inner.Height());
        };
        chips += Polygon({at(0.1f, 0.75f), at(0.2f, 0.25f), at(0.6f, 0), at(1, 0.35f),
                          at(0.85f, 0.85f), at(0.4f, 1)});
    }
    return chips;
}

/// Curls of wind, which blow to the left.
Shape Gust() {
    return Stroke("M 94 34 Q 50 26 22 36 Q 4 44 10 54 Q 18 62 26 52", 7) +
           Stroke("M 96 52 Q 62 46 40 54 Q 26 62 34 70 Q 42 74 46 66", 6) +
           Stroke("M 84 20 Q 58 12 40 20", 5) + Stroke("M 90 72 Q 74 68 62 74", 5);
}

/// Stars on a spiral.
Shape Dizziness() {
    return Line("M 50 42 Q 62 42 60 54 Q 54 68 38 60 Q 24 46 40 30 Q 62 16 78 38 Q 90 66 60 82",
                3.5f) +
           Star({22, 24}, 5, 13, 5.5f) + Star({84, 26}, 5, 11, 5) + Star({24, 80}, 5, 11, 5);
}

Shape Feather() {
    return Area("M 14 88 Q 20 44 52 20 Q 74 6 90 8 Q 90 34 70 56 Q 46 78 14 88 Z") -
           Line("M 10 92 Q 40 52 84 14", 2.5f) - Line("M 40 76 L 46 58", 2) -
           Line("M 62 60 L 60 42", 2);
}

/// Bands of wind that turn around an upright axis.
float Cyclone(Point at) {
    const float height = (at.y + 1) / 2;
    const float wall = 0.3f + 0.55f * height;
    const float bands = 0.5f + 0.5f * std::sin(16 * height + 3.5f * at.x / wall);
    return Edge(wall, 0.75f * wall, std::abs(at.x)) * (0.25f + 0.65f * bands * bands) *
           Edge(0, 0.15f, height) * Edge(1, 0.8f, height);
}

/// It thins out inward.
float DustRing(Point at) {
    const float radius = glm::length(at) * (1 + 0.12f * Noise(3.0f * at, {.seed = 2}));
    return Edge(0.35f, 0.75f, radius) * Edge(0.95f, 0.78f, radius) *
           (0.7f + 0.5f * Noise(5.0f * at, {.seed = 14}));
}

}  // namespace

SpriteRecipes HammerAtlases() {
    return {
        Atlas("TV_BONLOI_ATLAS",
              {Lit(Spark, kBright), Lit(Burst, kBright), Lit(Swirl, kPale),
               Figure({{Chips(), kStone}}, /*bevel=*/4), Cloud(kDust), Stain(Cracks, kSoot),
               Lit(Thrust, kBright), Lit(Needle, kPale), Lit(Glow, kBright)}),
        Atlas("TVC_ATLAS",
              {Lit(Lights::Stroke, kBright), Lit(Lights::Ring, kBright),
               Glowing(Motif::Bell(), kBright), Glowing(DragonHead(), kBright),
               Glowing(Gust(), kPale), Lit(Lights::Star, kPale), Glowing(Dizziness(), kBright),
               Stain(Cracks, kSoot), Lit(Glow, kWhite)}),
        Atlas("TV38_ATLAS",
              {Lit(Swirl, kPale), Lit(Lights::Stroke, kBright), Lit(Cyclone, kPale),
               Figure({{Feather(), kCream}}), Lit(Lights::Star, kPale), Stain(DustRing, kDust),
               Lit(Thrust, kBright), Figure({{Chips().Scaled(0.8f, kMiddle), kStone}}, /*bevel=*/4),
               Lit(Glow, kBright)}),
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
