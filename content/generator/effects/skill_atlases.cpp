// The atlases of the sects' 3D effects: a table for each, of cell, motif and colour. The client's
// names for the cells are in `src/skills/<sect>/cells.hpp`.
#include "content/generator/effects/motifs.hpp"
#include "content/generator/kit/paint/motifs.hpp"
#include "content/generator/kit/paint/noise.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kSpirit = Hex(0x63e06a);  // the green of the staffs' inner power
constexpr Colour kEmber = Hex(0xff8a2a);
constexpr Colour kClay = Hex(0x8a6a48);
constexpr Colour kSoot = Hex(0x1c1512);
constexpr Colour kStone = Hex(0x9c948a);
constexpr Colour kEarth = Hex(0x6e4422);

Shape LeafAt(Point centre, float size, float degrees) {
    return Motif::Leaf()
        .Fitted({50 - size / 2, 50 - size / 2, 50 + size / 2, 50 + size / 2})
        .Turned(degrees, kMiddle)
        .Moved(centre - kMiddle);
}

Shape LeafRing() {
    return LeafAt({50, 14}, 24, 70).Around(kMiddle, 9);
}

Shape LooseLeaves() {
    return LeafAt({30, 34}, 34, 20) + LeafAt({66, 28}, 28, 130) + LeafAt({58, 68}, 36, 250);
}

Shape Bowl() {
    return Area("M 12 42 Q 16 84 50 84 Q 84 84 88 42 Z");
}

Shape BowlMouth() {
    return Ellipse({50, 42}, {38, 10});
}

/// It runs to the right.
Shape Dog() {
    return Area(
        "M 8 40 Q 20 36 30 42 Q 46 36 62 40 L 70 28 L 74 34 Q 86 34 94 44 L 90 50 L 78 50 "
        "Q 74 58 70 60 L 84 74 L 78 78 L 62 64 L 46 62 L 34 66 L 20 84 L 14 80 L 26 58 "
        "Q 22 50 8 40 Z");
}

/// Cut stones that stand on the cell's lower edge.
Shape Wall() {
    Shape wall = Area("M 10 92 L 14 34 L 26 24 L 34 36 L 48 16 L 60 30 L 72 22 L 86 40 L 90 92 Z");
    return wall - Line("M 14 60 L 88 58", 3) - Line("M 40 36 L 38 58", 3) -
           Line("M 66 30 L 68 58", 3) - Line("M 28 60 L 26 90", 3) - Line("M 56 60 L 58 90", 3);
}

Shape Vines() {
    Shape strand = Line("M 50 8 Q 66 10 70 22 Q 74 34 88 36", 3.5f);
    strand += LeafAt({66, 12}, 14, 60);
    strand += LeafAt({78, 28}, 14, 150);
    return strand.Around(kMiddle, 6);
}

/// An open hand with its fingers up.
Shape Palm() {
    Shape hand = Area("M 30 52 L 70 48 Q 74 74 62 92 L 40 92 Q 28 76 30 52 Z");
    hand += Line("M 35 54 L 32 24", 9);
    hand += Line("M 46 52 L 45 14", 9);
    hand += Line("M 56 52 L 58 16", 9);
    hand += Line("M 66 52 L 70 26", 8);
    hand += Line("M 34 76 L 16 54", 9);
    return hand;
}

/// The hand comes up, strikes towards one side, and bursts into light.
std::vector<CellPainter> PalmFrames(bool toTheRight) {
    constexpr int kFrames = 9;
    std::vector<CellPainter> frames;
    for (int frame = 0; frame < kFrames; ++frame) {
        const float share = static_cast<float>(frame) / (kFrames - 1);
        const float lean = 26 * share * (toTheRight ? 1 : -1);
        const Shape hand =
            (toTheRight ? Palm() : Palm().Flipped(50)).Scaled(0.6f + 0.3f * share, kMiddle);
        const Shape struck = hand.Turned(lean, {50, 90});
        frames.push_back(Figure(
            {{struck.Stroked(5), kSpirit.WithAlpha(0.5f)}, {struck, Mix(kSpirit, kGold, share)}}));
    }
    return frames;
}

/// A burnt hollow with a pale rim of thrown-up earth.
Colour Hollow(Point at) {
    const float radius = glm::length(at) * (1 + 0.12f * Noise(4.0f * at, {.seed = 3}));
    const Colour earth = Mix(Hex(0x2a1d14), Hex(0x9a8058), Edge(0.4f, 0.72f, radius));
    return earth.WithAlpha(Edge(0.95f, 0.7f, radius));
}

}  // namespace

SpriteRecipes SkillAtlases() {
    return {
        // Voz Eved
        Atlas("CBC_ATLAS",
              {Lit(Lights::Stroke, kSpirit), Lit(ThreeArcs, kSpirit), Lit(Ring, kSpirit),
               Figure({{LooseLeaves(), kLeaf}}), Lit(Star, kWhite), Stain(Cracks, kSoot),
               Lit(Thrust, kSpirit), Lit(Burst, kEmber), Lit(Glow, kSpirit)}),
        Atlas("CBC2_ATLAS",
              {Figure({{Bowl(), kClay}, {BowlMouth(), kSoot}}), Lit(Burst, kGold),
               Figure({{LeafRing(), kLeaf}}), Figure({{Wall(), kEarth}}),
               Lit(Lights::Stroke, kSpirit),
               Figure({{Dog().Stroked(5), kSpirit.WithAlpha(0.5f)}, {Dog(), kSpirit}}),
               Figure({{Vines(), kLeaf}}), Cloud(Hex(0xe0c8a0)), Lit(Glow, kSpirit)}),
        Atlas("CBP_R_ATLAS", PalmFrames(/*toTheRight=*/true)),
        Atlas("CBP_L_ATLAS", PalmFrames(/*toTheRight=*/false)),

        Atlas("CB_HANGLONG_ATLAS",
              {Blaze(), Lit(Ring, kEmber), Lit(Star, kEmber), Cloud(Hex(0xc8b4a0)),
               Cloud(Hex(0xb8a490), /*seed=*/31), Stain(Blot, kSoot),
               Glowing(Palm(), kGold, kEmber), Lit(Arc, kEmber), Lit(Glow, kEmber)}),

        // What blows leave on the ground and on buildings
        Atlas("WR_ATLAS",
              {Stain(Cracks, kSoot), Stain(Blot, Hex(0x4a3a2c)), Stain(Blot, kSoot),
               Stain(Blot, Hex(0x3a5a78).WithAlpha(0.6f)), Lit(Swirl, Hex(0xbfe6ff)),
               Stain(Blot, Hex(0x5c9a2c)),
               Figure({{Area("M 12 58 L 78 30 L 88 40 L 20 72 Z"), kTimber}}),
               Figure({{Area("M 24 66 L 34 32 L 62 24 L 80 48 L 70 74 L 40 80 Z"), kStone}}),
               Cloud(Hex(0xd8c4a4))}),
        {.path = "ZARN_BENCH/TL_CRATER", .paint = [] { return FromFormula(128, Hollow); }},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
