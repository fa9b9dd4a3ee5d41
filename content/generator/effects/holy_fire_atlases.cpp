// The atlases of the sect of holy fire; see `skill_atlases.cpp`.
#include "content/generator/effects/bodies.hpp"
#include "content/generator/effects/outlines.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kHoly = Hex(0x7cffa8);
constexpr Colour kPaleJade = Hex(0xd8ffe4);
constexpr Colour kSoot = Hex(0x1c2418);

/// A flame in rings, a star and tongues of fire.
Shape FireSeal() {
    // A single tongue, repeated every 22.5 degrees, stands outside the ring of radius 38. The
    // flame in the middle is fitted into a box of 22 by 30, about as much as the ring of radius 19
    // can hold.
    const Shape tongue = Stroke("M 50 13 Q 55 8 51 1", 3);
    return Ring(kMiddle, 38, 1.4f) + Ring(kMiddle, 34, 0.8f) + tongue.Around(kMiddle, 16) +
           Star(kMiddle, 8, 34, 22).Stroked(1) + Ring(kMiddle, 19, 1) +
           Motif::Flame().Fitted({39, 34, 61, 64}).Stroked(1.4f);
}

/// A burning disc with rays that turn.
Shape Sun() {
    // The rays stand every 30 degrees. The thin lines are turned by 15, so each falls between two
    // rays.
    return Ring(kMiddle, 22, 2.4f) + Ring(kMiddle, 16, 1) +
           Stroke("M 50 26 Q 56 16 50 3", 6).Around(kMiddle, 12) +
           Line("M 50 25 V 17", 1.2f).Turned(15, kMiddle).Around(kMiddle, 12);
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
    // The unpainted cell holds the first place, so that the others keep theirs. `hot` lights the
    // figures from within and colours the star and the last glow, while the cracks are soot in
    // either colour.
    return {kUnpainted,
            Ghost(DragonHead(), fire, {.body = 0.7f, .rim = 4, .halo = 0.9f, .light = hot}),
            Ghost(Sun(), fire, {.body = 0.8f, .rim = 2, .halo = 0.8f, .light = hot}),
            Lit(Glow, fire),
            Lit(Star, hot),
            Stain(Cracks, kSoot),
            Lit(Thrust, fire),
            Lit(Ring, fire),
            Lit(Glow, hot)};
}

}  // namespace

// The last two atlases share their nine cells and differ in colour alone, green and orange. A
// change to DragonCells shows in both.
SpriteRecipes HolyFireAtlases() {
    return {
        Atlas("MGL_ATLAS", {Lit(Thrust, kHoly), Lit(Glow, kPaleJade), Inscribed(FireSeal(), kHoly),
                            Lit(Burst, kPaleJade), Lit(kPillar, kHoly), Lit(Arc, kPaleJade),
                            Lit(Glow, kHoly), Cloud(kWhite), Lit(Ring, kHoly)}),
        Atlas("MGG_ATLAS", DragonCells(Hex(0x58e888), kPaleJade)),
        Atlas("MG_ATLAS", DragonCells(Hex(0xff8a2a), Hex(0xffe0a0))),
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
