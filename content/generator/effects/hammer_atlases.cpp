// The atlases of the sect of the spear and the hammer; see `skill_atlases.cpp`.
#include "content/generator/effects/bodies.hpp"
#include "content/generator/effects/outlines.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/paint/brush.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kBright = Hex(0xffc84c);
constexpr Colour kPale = Hex(0xffe8b4);
constexpr Colour kDust = Hex(0xd8c4a0);
constexpr Colour kStone = Hex(0x9c8a74);

/// Five chips of rock, each in a box that the client cuts out by itself.
CellPainter Chips(float size) {
    // Left, top, right and bottom, in a cell of 100 by 100 whose y runs down. The client cuts by
    // these numbers, so they can't be moved here alone.
    static constexpr Box kBoxes[] = {{31.6f, 15.7f, 53.6f, 41.5f},
                                     {56.5f, 23.6f, 80.9f, 50.9f},
                                     {10.3f, 34.2f, 34.6f, 63.8f},
                                     {71.5f, 48.5f, 91.1f, 67.6f},
                                     {30.8f, 51.5f, 63.6f, 90.1f}};
    return FromColours([size](Point at) {
        // A painter is asked for points from -1 to 1 with y up, so y is flipped: with size 1, (1,
        // 1) becomes (100, 0) and the middle becomes (50, 50). A smaller size draws the whole
        // group of chips closer around the middle.
        const Point place = 50.0f * (at * Point(1, -1) / size + 1.0f);
        // The first box that holds the point wins. This matters for the third and the fifth, which
        // still overlap a little after the inset, between 32.3 and 33.1 across.
        for (std::size_t i = 0; i < std::size(kBoxes); ++i) {
            const Box inner = kBoxes[i].Inset(1.5f);
            const Point within =
                2.0f * (place - inner.Centre()) / Point(inner.Width(), inner.Height());
            if (std::max(std::abs(within.x), std::abs(within.y)) < 1) {
                // Each chip is stretched to the shape of its box, with y turned up again. The
                // number differs from box to box, so that the chips don't look alike.
                return StoneAt(within * Point(1, -1), kStone, static_cast<int>(i) + 1);
            }
        }
        return kClear;
    });
}

/// Curls of wind, which blow to the left.
Shape Gust() {
    return Stroke("M 96 30 Q 50 18 20 34 Q 2 46 12 56 Q 22 62 27 50", 5) +
           Stroke("M 98 50 Q 62 42 38 54 Q 24 64 34 72 Q 44 76 47 66", 4.5f) +
           Stroke("M 86 16 Q 58 6 36 18", 3) + Stroke("M 92 72 Q 74 66 58 76", 3.5f) +
           Stroke("M 90 40 Q 66 32 44 40", 2.4f) + Stroke("M 80 86 Q 60 80 42 90", 2.4f);
}

/// Grains that fly apart: sparks where it is large, and a fleck of earth where it is small.
float Grains(Point at) {
    constexpr struct {
        Point middle;
        float radius;
    } kGrains[] = {{{-0.06f, 0.03f}, 0.4f}, {{0.4f, 0.3f}, 0.2f},     {{-0.46f, -0.28f}, 0.2f},
                   {{0.2f, -0.5f}, 0.16f},  {{-0.34f, 0.52f}, 0.16f}, {{0.66f, -0.16f}, 0.12f}};
    float light = 0.5f * Lights::Star(at);
    for (const auto& grain : kGrains) {
        // A grain is brightest in its middle and fades to nothing at its radius. Lights add up
        // where grains and star overlap, hence the limit of 1 below.
        light += Edge(grain.radius, 0, glm::length(at - grain.middle));
    }
    return std::min(light, 1.0f);
}

/// Stars that circle a head.
CellPainter Dizziness() {
    const Shape path =
        (Ellipse(kMiddle, {40, 20}).Stroked(1.2f) + Ellipse(kMiddle, {28, 12}).Stroked(0.8f))
            .Turned(-12, kMiddle);
    const Shape stars = Star({14, 58}, 5, 12, 5) + Star({80, 28}, 5, 10, 4) +
                        Star({66, 70}, 5, 13, 5.4f) + Star({34, 30}, 5, 8, 3.4f);
    // The paths come first and fainter, 0.5 against 0.9, so the stars stand out on top of them.
    return Layered({Ghost(path, kBright, {.body = 0.5f, .rim = 1.5f, .halo = 0.6f}),
                    Ghost(stars, kBright, {.body = 0.9f, .rim = 3, .halo = 0.8f})});
}

/// A long curved feather with a downy foot.
CellPainter Feather() {
    // Three thin notches are cut from the vane, where the feather has split. The glow and the
    // carving both use the result, so they stay in step.
    const Shape vane = Area("M 18 84 Q 18 48 46 24 Q 68 6 92 6 Q 92 32 72 54 Q 50 78 18 84 Z") -
                       Area("M 40 78 L 50 60 L 46 77 Z") - Area("M 64 62 L 62 46 L 70 56 Z") -
                       Area("M 26 60 L 38 52 L 25 66 Z");
    const Shape barbs = Line(
        "M 30 74 L 24 62 M 38 66 L 34 48 M 46 58 L 46 38 M 55 49 L 57 28 M 64 40 L 70 20 M 36 70 L "
        "50 73 M 45 61 L 62 62 M 54 52 L 72 50 M 63 43 L 81 38",
        0.9f);
    // From back to front: a glow without a body, the vane, its barbs, and the quill over them.
    return Layered({Ghost(vane, kPale, {.body = 0, .halo = 0.6f}),
                    Carved({{vane, kCream, 6, 0.3f},
                            {barbs, Hex(0xc8b088).WithAlpha(0.7f), 0.8f},
                            {Tapered("M 6 96 Q 36 58 86 12", 3, 0.8f), Hex(0xb08850), 1, 0.5f}})});
}

/// Bands of wind that turn around an upright axis.
float Cyclone(Point at) {
    const float height = (at.y + 1) / 2;
    // Half the funnel's width, from 0.3 at the foot to 0.85 at the top. It never reaches zero, so
    // it can divide below.
    const float wall = 0.3f + 0.55f * height;
    // About two and a half bands fit into the height. The share of x in the wall's width slants
    // them, by the same amount at the narrow foot as at the wide top.
    const float bands = 0.5f + 0.5f * std::sin(16 * height + 3.5f * at.x / wall);
    // Fades at the sides from three quarters of the width, over the lowest 15 percent and over the
    // highest 20, so that no straight cut shows.
    return Edge(wall, 0.75f * wall, std::abs(at.x)) * (0.25f + 0.65f * bands * bands) *
           Edge(0, 0.15f, height) * Edge(1, 0.8f, height);
}

/// It thins out inward.
float DustRing(Point at) {
    // Noise bends the radius before the edges are taken, which makes both rims ragged. The light
    // then rises slowly from 0.35 to 0.75 and drops quickly between 0.78 and 0.95; a second noise
    // makes the dust patchy.
    const float radius = glm::length(at) * (1 + 0.12f * Noise(3.0f * at, {.seed = 2}));
    return Edge(0.35f, 0.75f, radius) * Edge(0.95f, 0.78f, radius) *
           (0.7f + 0.5f * Noise(5.0f * at, {.seed = 14}));
}

}  // namespace

// Each atlas takes nine painters, and a painter's place in the list is its cell. Reordering a list
// would show another picture wherever the cell is used.
SpriteRecipes HammerAtlases() {
    return {
        Atlas("TV_BONLOI_ATLAS", {Lit(Spark, kBright), Lit(Burst, kBright), Lit(Swirl, kPale),
                                  Chips(1), Cloud(kDust), FromColours(CrackedGround),
                                  Lit(Thrust, kBright), Lit(Needle, kPale), Lit(Glow, kBright)}),
        Atlas("TVC_ATLAS",
              {Lit(Lights::Stroke, kBright), Lit(Lights::Ring, kBright), BellOfLight(kBright),
               Ghost(DragonHead(), kBright, {.body = 0.7f, .rim = 4, .halo = 0.8f}),
               Ghost(Gust(), kPale, {.body = 0.4f, .rim = 3, .halo = 0.5f}), Lit(Grains, kPale),
               Dizziness(), FromColours(CrackedGround), Lit(Glow, kWhite)}),
        Atlas("TV38_ATLAS", {Lit(Swirl, kPale), Lit(Lights::Stroke, kBright), Lit(Cyclone, kPale),
                             Feather(), Lit(Lights::Star, kPale), Stain(DustRing, kDust),
                             Lit(Thrust, kBright), Chips(0.8f), Lit(Glow, kBright)}),
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
