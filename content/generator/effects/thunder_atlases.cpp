// The atlases of the sect of wind and thunder; see `skill_atlases.cpp`.
#include "content/generator/effects/bodies.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kWind = Hex(0xb8f0f0);
constexpr Colour kThunder = Hex(0xa8a0ff);
constexpr Colour kStorm = Hex(0x8c98b8);
constexpr Colour kSoot = Hex(0x1c1a20);

/// It points down, with lightning in its blade.
CellPainter FallingSword() {
    // The two halves of the blade meet along x = 50; a pale left and a darker right half make that
    // line read as a ridge.
    const Shape left = Area("M 50 30 L 43 30 L 43.5 82 L 50 97 Z");
    const Shape right = Area("M 50 30 L 57 30 L 56.5 82 L 50 97 Z");
    const Shape guard = Area("M 30 24 Q 40 30 50 28 Q 60 30 70 24 Q 64 35 50 34 Q 36 35 30 24 Z");
    const Shape grip = Line("M 50 8 V 28", 4.6f);
    const Shape spark = Line("M 50 34 L 47 46 L 53 54 L 47 66 L 52 74 L 50 90", 1.4f);
    // Layers are listed from back to front: first a halo without a body, then the solid parts,
    // with the guard last among them so that it covers the joint of blade and grip, and the
    // lightning on top.
    return Layered({Ghost(left + right + guard + grip, kThunder, {.body = 0, .halo = 1.5f}),
                    Carved({{left, Hex(0xf0f6ff), 1.5f, 1},
                            {right, Hex(0x98a8e8), 1.5f, 0.8f},
                            {grip, Hex(0x4c4480), 2.4f, 0.6f},
                            {Circle({50, 6}, 3.6f), Hex(0xffe8a0), 3, 1},
                            {guard, Hex(0xf0cc70), 2.4f, 1}}),
                    Inscribed(spark, Hex(0x88a8ff))});
}

/// It comes down, strikes, strikes once more, and fades.
std::vector<CellPainter> BoltFrames(int seed) {
    // The first number is an offset to the seed: it changes from 0 to 1 at the fifth frame, so the
    // second strike takes another path. The last number falls from 1 to 0.2 over the final five
    // frames, which is the fade.
    constexpr Bolt kFrames[] = {{0, 0.45f, 0.7f}, {0, 1, 1},    {0, 1, 1},
                                {0, 1, 0.6f},     {1, 1, 1},    {1, 1, 0.85f},
                                {1, 1, 0.6f},     {1, 1, 0.4f}, {1, 1, 0.2f}};
    std::vector<CellPainter> cells;
    for (Bolt frame : kFrames) {
        // The loop works on a copy, so the table stays constant. Seed 11 gives bolts 11 and 12,
        // and seed 14 gives 14 and 15, so the two sequences share no bolt.
        frame.seed += seed;
        cells.push_back(Lit(frame, kThunder));
    }
    return cells;
}

}  // namespace

// Each of the four atlases has nine cells, and the two bolt sequences fill theirs with the frames
// in order of time.
SpriteRecipes ThunderAtlases() {
    return {
        Atlas("CL_ATLAS",
              {Lit(Lights::Stroke, kWind), Lit(Bolt{.seed = 2}, kThunder), Lit(Trigrams, kThunder),
               Lit(Funnel, kWind), Lit(Star, kWhite), Stain(Blot, kSoot), Lit(Spark, kThunder),
               Cloud(kStorm), Lit(Glow, kThunder)}),
        Atlas("CLK_ATLAS",
              {FallingSword(), Lit(Bolt{.seed = 5}, kThunder), Lit(Trigrams, Hex(0x88c8ff)),
               Cloud(kStorm, 19), Lit(Star, kWhite), FromColours(CrackedGround),
               Lit(Spark, Hex(0x98d0ff)), Lit(Burst, kThunder), Lit(Glow, Hex(0x88c8ff))}),
        Atlas("CLK_BOLT_A", BoltFrames(/*seed=*/11)),
        Atlas("CLK_BOLT_B", BoltFrames(/*seed=*/14)),
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
