// The atlases of the sect of monks; see `skill_atlases.cpp`.
#include "content/generator/effects/motifs.hpp"
#include "content/generator/kit/paint/noise.hpp"
#include "content/generator/sects/skill_motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kGilt = Hex(0xffb43c);
constexpr Colour kPale = Hex(0xffe8b0);
constexpr Colour kSoot = Hex(0x2a1e14);
constexpr Colour kDust = Hex(0xd8c4a0);
constexpr Colour kStone = Hex(0xa08c70);

CellPainter Gilded(const Shape& shape, Colour colour = kGilt) {
    return Glowing(shape, Lighter(colour, 0.35f), colour);
}

/// Letters of a prayer, in two rings.
Shape Runes() {
    const Shape sign = Line("M 46 6 H 54", 2) + Line("M 50 6 V 16", 2) +
                       Line("M 45 11 H 55", 1.6f) + Line("M 46 16 L 43 19", 1.6f) +
                       Line("M 54 16 L 57 19", 1.6f);
    return Ring(kMiddle, 47, 1.6f) + Ring(kMiddle, 28, 1.6f) + sign.Around(kMiddle, 12);
}

Shape PrayerSign() {
    return Line("M 22 24 H 78", 8) + Line("M 50 10 V 88", 8) + Line("M 30 46 H 70", 7) +
           Line("M 50 60 L 24 86", 7) + Line("M 50 60 L 76 86", 7);
}

Shape WheelSeal() {
    return Ring(kMiddle, 46, 2) + Motif::Wheel().Fitted({12, 12, 88, 88});
}

Shape PrayerBeads() {
    return Ring(kMiddle, 36, 1.5f) + Circle({50, 14}, 5.5f).Around(kMiddle, 18) +
           Circle({50, 88}, 8);
}

/// A dragon's head within a ring of scales.
Shape DragonSeal() {
    return Ring(kMiddle, 46, 2.5f) + Ring(kMiddle, 37, 1.2f) +
           Area("M 47 13 Q 50 3 53 13 Z").Around(kMiddle, 20) +
           DragonHead().Fitted({26, 28, 74, 72});
}

Shape LionFace() {
    const Shape lock = Area("M 42 20 Q 46 2 60 4 Q 52 10 56 22 Z");
    const Shape mane = lock.Around({50, 52}, 13) + Circle({50, 52}, 33);
    const Shape eyes = Area("M 27 43 Q 35 37 44 47 Q 35 50 27 43 Z").Mirrored(50);
    const Shape maw = Area("M 33 64 Q 50 57 67 64 Q 67 84 50 86 Q 33 84 33 64 Z");
    const Shape fangs = Area("M 37 63 L 45 62 L 41 74 Z").Mirrored(50);
    return mane - Ring({50, 52}, 31, 1.6f) - eyes - maw - Area("M 43 53 H 57 L 50 60 Z") + fangs;
}

Shape LongStaff() {
    return Line("M 50 4 V 96", 5) + Line("M 50 6 V 20", 9) + Line("M 50 80 V 94", 9);
}

/// Staffs spread out like the ribs of a fan.
Shape StaffFan() {
    Shape fan;
    for (int rib = -3; rib <= 3; ++rib) {
        fan += Line("M 50 88 V 12", 3.5f).Turned(20.0f * rib, {50, 88});
    }
    return fan.Fitted({4, 12, 96, 88});
}

/// Loose, and of all sizes.
Shape Stones() {
    const Shape stone = Area("M 42 38 L 54 30 L 66 40 L 62 56 L 46 58 Z");
    return stone.Moved({-16, 4}) + stone.Scaled(0.6f, {20, 16}) +
           stone.Turned(70, kMiddle).Scaled(0.7f, {96, 90}) + stone.Scaled(0.45f, {90, 12}) +
           stone.Turned(130, kMiddle).Scaled(0.4f, {18, 98});
}

/// Bright at its edge, as a bubble is.
float Dome(Point at) {
    const float radius = glm::length(at);
    return Edge(0.95f, 0.88f, radius) * (0.1f + 0.75f * std::pow(std::min(radius / 0.9f, 1.0f), 5));
}

/// A great bell of light that stands on its mouth.
float LightBell(Point at) {
    const float height = std::max((at.y + 0.88f) / 1.72f, 0.0f);
    const float mouth = 0.58f + 0.16f * std::pow(std::max(1 - height, 0.0f), 6.0f);
    // 1 on its wall
    const float out = std::pow(std::abs(at.x) / mouth, 2.6f) + std::pow(height, 3.0f);
    const float bands =
        Bell(height - 0.13f, 0.012f) + Bell(height - 0.2f, 0.012f) + Bell(height - 0.66f, 0.012f);
    const float inside = Edge(1.04f, 0.96f, out) * Edge(-0.9f, -0.86f, at.y);
    return inside * (0.12f + 0.8f * std::pow(std::min(out, 1.0f), 4.0f) + 0.5f * bands +
                     0.7f * Bell(height, 0.03f)) +
           0.35f * Bell(out - 1, 0.2f) * Edge(-0.95f, -0.8f, at.y);
}

float Column(Point at) {
    const float height = (at.y + 1) / 2;
    return Bell(at.x, 0.2f) * Edge(1, 0.45f, height) * Edge(0, 0.1f, height);
}

/// Streaks that run inwards.
float Pull(Point at) {
    const float radius = glm::length(at);
    const float turned = AngleOf(at) + 2.5f * radius;
    return std::pow(0.5f + 0.5f * std::sin(9 * turned), 3) * Edge(0.95f, 0.6f, radius) *
           Edge(0.1f, 0.3f, radius);
}

/// A staff falls, strikes, and its stars fly apart.
std::vector<CellPainter> FallingStars() {
    constexpr int kFrames = 9;
    std::vector<CellPainter> frames;
    for (int frame = 0; frame < kFrames; ++frame) {
        const float share = static_cast<float>(frame) / (kFrames - 1);
        const Shape stars = Star({50, 50 - 42 * share}, 5, 11 - 4 * share, 5 - 2 * share)
                                .Around(kMiddle, 7)
                                .Turned(50 * share, kMiddle);
        const Shape staff =
            LongStaff().Scaled(0.8f, kMiddle).Moved({0, -30 + 40 * std::min(2 * share, 1.0f)});
        const float left = 1 - share;
        frames.push_back(Figure({{stars.Stroked(4), kGilt.WithAlpha(0.5f * left)},
                                 {stars, kPale.WithAlpha(0.35f + 0.65f * left)},
                                 {staff, kPale.WithAlpha(left)}}));
    }
    return frames;
}

/// Pressed into the earth, with a pale rim.
Canvas HandPrint() {
    const Shape hand = Motif::Palm().Fitted({12, 5, 88, 95});
    return Figure({{hand.Stroked(7), Hex(0xa08a60).WithAlpha(0.75f)},
                   {hand, Hex(0x3a2a1c).WithAlpha(0.92f)}})(256);
}

}  // namespace

SpriteRecipes GoldenAtlases() {
    return {
        Atlas("KC_ATLAS", {Gilded(Motif::Bell()), Gilded(Motif::Bell(), kPale), Gilded(Runes()),
                           Lit(Burst, kPale), Lit(Lights::Ring, kPale), Gilded(PrayerSign()),
                           Lit(LightBell, kGilt), Gilded(Motif::Lotus()), Stain(Glow, kGilt)}),
        Atlas("TLD2_ATLAS", {Lit(Lights::Stroke, kGilt), Molten(Cracks), Gilded(Motif::Lotus()),
                             Gilded(DragonSeal()), Lit(Dome, kGilt), Lit(Column, kGilt),
                             Lit(Lights::Star, kPale), Stain(Cracks, kSoot), Stain(Glow, kGilt)}),
        Atlas("TLC_ATLAS",
              {Figure({{LionFace(), Hex(0xb87020)}}), Lit(Lights::Ring, kGilt), Lit(Arc, kPale),
               Gilded(Runes()), Lit(Lights::Star, kPale), Stain(Cracks, kSoot), kUnpainted,
               Figure({{Stones(), kStone}}, /*bevel=*/4), Stain(Glow, kGilt)}),
        Atlas("TLC2_ATLAS", {Gilded(LongStaff()), Stain(Cracks, kSoot), Gilded(Motif::SevenStars()),
                             Gilded(StaffFan()), Lit(Swirl, kGilt), Lit(Pull, kPale),
                             Lit(Needle, kPale), Gilded(Motif::Palm()), Gilded(WheelSeal())}),
        Atlas("TL21_ATLAS", {Lit(Lights::Stroke, kPale), Gilded(WheelSeal()), Gilded(PrayerBeads()),
                             Gilded(Motif::Lotus()), Lit(Lights::Star, kPale), Stain(Cracks, kSoot),
                             Gilded(Runes()), Cloud(kDust), Stain(Glow, kGilt)}),
        Atlas("TT3D_ATLAS", FallingStars()),
        {.path = "ZARN_BENCH/TL_HANDPRINT", .paint = HandPrint},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
