// The atlases of the sect of wind and thunder; see `skill_atlases.cpp`.
#include "content/generator/effects/lightning.hpp"
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kWind = Hex(0xb8f0f0);
constexpr Colour kThunder = Hex(0xa8a0ff);
constexpr Colour kStorm = Hex(0x8c98b8);
constexpr Colour kSoot = Hex(0x1c1a20);

Shape FallingSword() {
    return Motif::Sword().Turned(180, kMiddle);
}

/// It comes down, strikes, strikes once more, and fades.
std::vector<CellPainter> BoltFrames(int seed) {
    constexpr Bolt kFrames[] = {{0, 0.45f, 0.7f}, {0, 1, 1},    {0, 1, 1},
                                {0, 1, 0.6f},     {1, 1, 1},    {1, 1, 0.85f},
                                {1, 1, 0.6f},     {1, 1, 0.4f}, {1, 1, 0.2f}};
    std::vector<CellPainter> cells;
    for (Bolt frame : kFrames) {
        frame.seed += seed;
        cells.push_back(Lit(frame, kThunder));
    }
    return cells;
}

}  // namespace

SpriteRecipes ThunderAtlases() {
    return {
        Atlas("CL_ATLAS",
              {Lit(Lights::Stroke, kWind), Lit(Bolt{.seed = 2}, kThunder), Lit(Trigrams, kThunder),
               Lit(Funnel, kWind), Lit(Star, kWhite), Stain(Blot, kSoot), Lit(Spark, kThunder),
               Cloud(kStorm), Lit(Glow, kThunder)}),
        Atlas("CLK_ATLAS",
              {Figure({{FallingSword().Stroked(5), kThunder.WithAlpha(0.5f)},
                       {FallingSword(), Hex(0xd4e4ff)}}),
               Lit(Bolt{.seed = 5}, kThunder), Lit(Trigrams, Hex(0x88c8ff)), Cloud(kStorm, 19),
               Lit(Star, kWhite), Stain(Cracks, kSoot), Lit(Spark, Hex(0x98d0ff)),
               Lit(Burst, kThunder), Lit(Glow, Hex(0x88c8ff))}),
        Atlas("CLK_BOLT_A", BoltFrames(/*seed=*/11)),
        Atlas("CLK_BOLT_B", BoltFrames(/*seed=*/14)),
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
