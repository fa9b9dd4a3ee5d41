// The atlases of the sect of holy fire; see `skill_atlases.cpp`.
#include "content/generator/effects/motifs.hpp"
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kHoly = Hex(0x7cffa8);
constexpr Colour kPaleJade = Hex(0xd8ffe4);
constexpr Colour kSoot = Hex(0x1c2418);

/// A flame in rings and a star.
Shape FireSeal() {
    return Ring(kMiddle, 45, 3) + Ring(kMiddle, 36, 1.5f) + Star(kMiddle, 8, 44, 30).Stroked(1.8f) +
           Motif::Flame().Fitted({34, 26, 66, 70});
}

Shape Sun() {
    return Ring(kMiddle, 24, 6) + Area("M 44 20 L 50 2 L 56 20 Z").Around(kMiddle, 12);
}

/// A column of light on a bright foot.
float Pillar(Point at) {
    const float height = (at.y + 1) / 2;
    return Bell(at.x, 0.1f + 0.12f * (1 - height)) * Edge(1, 0.5f, height) *
               Edge(0, 0.08f, height) +
           0.8f * Bell(glm::length((at + Point(0, 0.75f)) * Point(0.8f, 2.2f)), 0.25f);
}

/// The same cells in another colour of fire.
std::vector<CellPainter> DragonCells(Colour fire, Colour hot) {
    return {kUnpainted,
            Figure({{DragonHead().Stroked(5), fire.WithAlpha(0.5f)}, {DragonHead(), hot}}),
            Glowing(Sun(), hot, fire),
            Lit(Glow, fire),
            Lit(Star, hot),
            Stain(Cracks, kSoot),
            Lit(Thrust, fire),
            Lit(Ring, fire),
            Lit(Glow, hot)};
}

}  // namespace

SpriteRecipes HolyFireAtlases() {
    return {
        Atlas("MGL_ATLAS",
              {Lit(Thrust, kHoly), Lit(Glow, kPaleJade), Glowing(FireSeal(), kPaleJade, kHoly),
               Lit(Burst, kPaleJade), Lit(Pillar, kHoly), Lit(Arc, kPaleJade), Lit(Glow, kHoly),
               Cloud(kWhite), Lit(Ring, kHoly)}),
        Atlas("MGG_ATLAS", DragonCells(Hex(0x58e888), kPaleJade)),
        Atlas("MG_ATLAS", DragonCells(Hex(0xff8a2a), Hex(0xffe0a0))),
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
