// The atlases of the two sects of fire; see `skill_atlases.cpp`.
#include "content/generator/effects/bodies.hpp"
#include "content/generator/effects/cells.hpp"
#include "content/generator/effects/outlines.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/kit/paint/motifs.hpp"
#include "content/generator/sects/skill_motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
using namespace Lights;
namespace {

// ---- The sect of fire and the great bell

constexpr Colour kEmber = Hex(0xff7a24);
constexpr Colour kHot = Hex(0xffd08a);
constexpr Colour kFire = Hex(0xff8c28);
constexpr Colour kSmoke = Hex(0x8c8480);
constexpr Colour kBasalt = Hex(0x86746a);

/// A groove from the left edge to the right, so that several join up.
float Fissure(Point at) {
    const float within = std::max(1 - at.x * at.x, 0.0f);
    const float middle = 0.14f * Noise({2.6f * at.x, 0.5f}, {.octaves = 3, .seed = 23}) * within;
    const float ragged = Noise({4.5f * at.x, 3 * at.y}, {.octaves = 3, .seed = 31});
    const float width = (0.12f + 0.07f * ragged) * std::pow(within, 0.3f) + 0.01f;
    return (0.95f + 0.3f * ragged) * Bell(at.y - middle, width);
}

/// A sun of which only the burning rim shows.
Colour Corona(Point at) {
    const float radius = glm::length(at);
    const float reach = std::max(0.74f + 0.45f * Ragged(at, 4.5f, 18), 0.6f);
    const float heat = radius < 0.5f ? Edge(0.3f, 0.5f, radius) : Edge(reach, 0.46f, radius);
    return Fire(0.2f + 0.65f * heat).WithAlpha(Edge(0, 0.8f, heat));
}

/// Bright between the plates of its crust.
float Pool(Point at) {
    const float radius = glm::length(at) * (1 + 0.12f * Noise(3.0f * at, {.seed = 6}));
    const float plates = std::abs(Noise(3.2f * at, {.octaves = 2, .seed = 27}));
    return Edge(0.95f, 0.8f, radius) * (0.25f + 0.8f * Edge(0.3f, 0, plates));
}

/// Broken rock, which still glows in its cracks.
Colour LavaStone(Point at) {
    const Colour rock = StoneAt(1.08f * at, kBasalt, 13);
    const float fromCrack = std::abs(Noise(1.9f * at, {.octaves = 3, .seed = 20}));
    return Mix(rock, Fire(0.62f), Edge(0.07f, 0.01f, fromCrack)).WithAlpha(rock.a);
}

/// A bell, within rings and rays.
Shape BellSeal() {
    return Ring(kMiddle, 45, 3) + Ring(kMiddle, 37, 1.5f) +
           Line("M 50 6 V 13", 4).Around(kMiddle, 16) + Motif::Bell().Fitted({32, 28, 68, 70});
}

/// A flame in two triangles.
Shape FireSeal() {
    const Shape triangle = Polygon({{50, 8}, {86, 71}, {14, 71}}).Stroked(2.5f);
    return Ring(kMiddle, 46, 3) + Ring(kMiddle, 41, 1.2f) + triangle +
           triangle.Turned(180, kMiddle) + Motif::Flame().Fitted({36, 32, 64, 66});
}

Shape StarsInARing() {
    return Star({50, 16}, 5, 13, 5.5f).Around(kMiddle, 5) + Ring(kMiddle, 34, 1.5f);
}

/// Four fingers of fire that reach up out of the ground.
Shape Claw() {
    const Shape finger = Area("M 38 92 Q 8 62 26 16 Q 26 52 54 78 Z");
    return finger + finger.Flipped(50) + Area("M 42 90 Q 34 48 46 6 Q 50 50 56 90 Z") +
           Area("M 50 90 Q 54 52 66 14 Q 66 56 62 90 Z");
}

/// A small ghost: a head with hollow eyes, and a tail.
Shape Soul() {
    return Area(
               "M 26 40 C 26 4 74 4 74 40 C 74 62 64 66 60 78 Q 56 92 40 96 Q 48 84 44 76 "
               "C 36 64 26 62 26 40 Z") -
           Ellipse({41, 40}, {5, 8}) - Ellipse({60, 40}, {5, 8});
}

/// Dark smoke, lit from within.
Colour BurningCloud(Point at) {
    const Colour puff = Puff(at, 0.3f, 2.6f, 33);
    const float heat = Edge(0.1f, 0.75f, 0.5f + Noise(3.0f * at, {.seed = 35}) - glm::length(at));
    const Colour smoke{0.62f * puff.r, 0.42f * puff.g, 0.36f * puff.b, puff.a};
    return Mix(smoke, Fire(0.3f + 0.5f * heat), 0.85f * heat).WithAlpha(puff.a);
}

// ---- The sect of holy fire

constexpr Colour kHoly = Hex(0x7cffa8);
constexpr Colour kPaleJade = Hex(0xd8ffe4);

/// A flame in rings, a star and tongues of fire.
Shape HolySeal() {
    const Shape tongue = Stroke("M 50 13 Q 55 8 51 1", 3);
    return Ring(kMiddle, 38, 1.4f) + Ring(kMiddle, 34, 0.8f) + tongue.Around(kMiddle, 16) +
           Star(kMiddle, 8, 34, 22).Stroked(1) + Ring(kMiddle, 19, 1) +
           Motif::Flame().Fitted({39, 34, 61, 64}).Stroked(1.4f);
}

/// A burning disc with rays that turn.
Shape Sun() {
    return Ring(kMiddle, 22, 2.4f) + Ring(kMiddle, 16, 1) +
           Stroke("M 50 26 Q 56 16 50 3", 6).Around(kMiddle, 12) +
           Line("M 50 25 V 17", 1.2f).Turned(15, kMiddle).Around(kMiddle, 12);
}

/// Two strands of fire, twisted like a chain, from the left to the right.
float TwistedFire(Point at) {
    const float along = (at.x + 1) / 2;
    const float width = 0.16f + 0.3f * along;
    const float turn = 30 * along;
    float light = 0.35f * Bell(at.y, 0.9f * width);
    for (const float side : {-1.0f, 1.0f}) {
        // The nearer strand is the brighter one.
        light += (0.85f + 0.3f * side * std::cos(turn)) *
                 Bell(at.y - side * width * std::sin(turn), 0.09f + 0.05f * along);
    }
    return light * Edge(0, 0.12f, along) * Edge(1, 0.94f, along);
}

constexpr Column kPillar{.width = 0.1f,
                         .flare = 0.12f,
                         .fades = 0.5f,
                         .footLight = 0.8f,
                         .footDepth = 0.75f,
                         .footNarrows = {0.8f, 2.2f},
                         .footSpread = 0.25f};

/// The cells of the dragon's fire, in a colour.
std::vector<CellPainter> DragonCells(Colour fire, Colour hot) {
    return {kUnpainted,
            Ghost(DragonHead(), fire, {.body = 0.7f, .rim = 4, .halo = 0.9f, .light = hot}),
            Ghost(Sun(), fire, {.body = 0.8f, .rim = 2, .halo = 0.8f, .light = hot}),
            Lit(Glow, fire),
            Lit(Star, hot),
            FromColours(BrokenGround),
            Lit(Thrust, fire),
            Lit(Ring, fire),
            Lit(Glow, hot)};
}

}  // namespace

SpriteRecipes LavaAtlases() {
    return {
        Atlas("TN2_ATLAS", {Molten(Fissure), Molten(Lights::Cracks), Molten(Pool),
                            Lit(Burst, kEmber), FromColours(LavaStone), Cloud(kSmoke),
                            Lit(Star, kHot), Lit(Glow, kHot), Lit(Glow, kEmber)}),
        Atlas("TNK_ATLAS",
              {Lit(Thrust, kEmber), FromColours(Corona), Lit(Arc, Hex(0xff5408), kEmber),
               Lit(Burst, kHot), Glowing(FireSeal(), kFire), FromColours(BurningCloud),
               Glowing(Claw(), kFire), Glowing(Soul(), kFire), Lit(Glow, kHot)}),
        Atlas("TB_ATLAS",
              {Lit(Lights::Ring, kWhite), Lit(ThreeArcs, kWhite), Glowing(BellSeal(), kWhite),
               Cloud(kWhite, 41), Lit(Burst, kWhite), kUnpainted, Cloud(Hex(0xe0ccb0)),
               Glowing(StarsInARing(), kWhite), Lit(Glow, kWhite)}),
    };
}

SpriteRecipes HolyFireAtlases() {
    return {
        Atlas("MGL_ATLAS",
              {Lit(TwistedFire, kHoly), Lit(Glow, kPaleJade), Inscribed(HolySeal(), kHoly),
               Lit(Burst, kPaleJade), Lit(kPillar, kHoly), Lit(Arc, kPaleJade), Lit(Glow, kHoly),
               Cloud(kWhite), Lit(Ring, kHoly)}),
        Atlas("MGG_ATLAS", DragonCells(Hex(0x58e888), kPaleJade)),
        Atlas("MG_ATLAS", DragonCells(Hex(0xff8a2a), Hex(0xffe0a0))),
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
