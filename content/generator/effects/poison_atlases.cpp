// The atlases of the two sects of poison; see `skill_atlases.cpp`.
#include "content/generator/effects/motifs.hpp"
#include "content/generator/kit/paint/motifs.hpp"
#include "content/generator/kit/paint/noise.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kVenom = Hex(0x78e048);
constexpr Colour kPale = Hex(0xc8ff9c);
constexpr Colour kCurse = Hex(0x9a5ad8);
constexpr Colour kBlood = Hex(0xd83a4c);
constexpr Colour kSteel = Hex(0xb8c4cc);
constexpr Colour kRust = Hex(0x8a6a4c);
constexpr Colour kSoot = Hex(0x1c1512);
constexpr Colour kEmber = Hex(0xff9a3a);

/// A rim of teeth around a hub.
Shape Gear(int teeth, float reach) {
    Shape gear = Ring(kMiddle, reach - 8, 9) + Ring(kMiddle, 13, 6);
    gear += Rectangle({46, 50 - reach, 54, 50 - reach + 12}).Around(kMiddle, teeth);
    gear += Line(fmt::format("M 50 {} V 40", 58 - reach), 5).Around(kMiddle, 4);
    return gear;
}

/// Curved blades around a hub.
Shape BladedWheel() {
    return Ring(kMiddle, 14, 8) + Area("M 50 36 Q 70 30 78 6 Q 48 8 42 34 Z").Around(kMiddle, 5);
}

Shape Spikes() {
    Shape spikes;
    for (const float x : {14.0f, 28.0f, 41.0f, 50.0f, 60.0f, 73.0f, 86.0f}) {
        const float lean = 0.16f * (x - 50);
        const float top = 14 + 0.7f * std::abs(x - 50) + (x == 41 ? 16 : 0);
        const float foot = 94 - 0.14f * std::abs(x - 50);
        spikes += Polygon({{x - 5, foot}, {x + lean, top}, {x + 5, foot}});
    }
    return spikes;
}

Shape Caltrops() {
    const Shape one = Area("M 50 4 L 54 14 L 64 20 L 53 19 L 50 28 L 47 19 L 36 20 L 46 14 Z");
    return one.Around(kMiddle, 7) + one.Scaled(0.8f, kMiddle).Moved({4, 26});
}

Shape ChainRing() {
    return (Ellipse({50, 10}, {8, 5}) - Ellipse({50, 10}, {4.5f, 2.2f})).Around(kMiddle, 16);
}

Shape Claws() {
    return Area("M 46 92 Q 8 70 22 22 Q 30 54 50 74 Z") +
           Area("M 54 92 Q 92 70 78 22 Q 70 54 50 74 Z");
}

/// These fly to the right.
Shape Arrow() {
    return Area("M 4 42 L 20 47 L 66 47 L 66 40 L 96 50 L 66 60 L 66 53 L 20 53 L 4 58 L 12 50 Z");
}

Shape NeedleShape() {
    return Area("M 4 48 L 96 50 L 4 52 Z");
}

Shape Nail() {
    return Area("M 6 34 L 22 30 L 22 70 L 6 66 Z") + Area("M 20 42 L 96 50 L 20 58 Z");
}

Shape Petals() {
    return Motif::Leaf().Fitted({38, 4, 62, 44}).Around(kMiddle, 6);
}

Shape Snake() {
    return Line("M 16 86 Q 50 92 44 68 Q 36 48 62 44 Q 86 38 70 18", 10) + Circle({68, 16}, 11);
}

Shape Insects() {
    Shape insects;
    for (const Point at : {Point(24, 30), Point(56, 20), Point(78, 44), Point(40, 56),
                           Point(66, 72), Point(20, 78)}) {
        insects += Ellipse(at, {7, 4}) + Ellipse(at + Point(-3, -5), {3, 6}) +
                   Ellipse(at + Point(4, -5), {3, 6});
    }
    return insects;
}

Shape Hand() {
    return Motif::Flame().Scaled(0.01f, kMiddle) +
           Area("M 30 56 L 70 52 Q 74 76 62 92 L 40 92 Q 28 78 30 56 Z") +
           Line("M 35 56 L 32 26", 9) + Line("M 46 54 L 45 16", 9) + Line("M 56 54 L 58 18", 9) +
           Line("M 66 54 L 70 28", 8) + Line("M 34 78 L 16 56", 9);
}

/// A seal of thorns.
Shape Rune() {
    return Ring(kMiddle, 44, 3) + Ring(kMiddle, 30, 2) + Star(kMiddle, 6, 44, 12).Stroked(2.5f) +
           Circle(kMiddle, 7);
}

float Splatter(Point at) {
    return std::min(1.1f * Burst(at) + 0.6f * Blot(1.6f * at), 1.0f);
}

/// A ghostly head with its wind behind it: it flies to the left.
float Wind(Point at) {
    const float behind = at.x + 0.6f;
    const float sway = 0.18f * std::sin(5 * at.x + 1);
    return std::min(Bell(glm::length(at + Point(0.55f, 0)), 0.2f) +
                        0.7f * Edge(0, 0.3f, behind) * Edge(1.5f, 0.4f, behind) *
                            (Bell(at.y - sway, 0.07f) + Bell(at.y + 0.3f + sway, 0.05f) +
                             Bell(at.y - 0.35f - sway, 0.05f)),
                    1.0f);
}

/// Something of steel, horn or wood.
CellPainter Solid(const Shape& shape, Colour colour) {
    return Figure({{shape, colour}}, /*bevel=*/6);
}

/// Four larger cells.
SpriteRecipe FourCells(std::string_view name, std::vector<CellPainter> cells) {
    return {.path = "ZARN_BENCH/" + std::string(name), .paint = [cells = std::move(cells)] {
                constexpr int kCell = 192;
                Canvas atlas(2 * kCell, 2 * kCell);
                for (int i = 0; i < 4; ++i) {
                    const Point corner = Point(i % 2, i / 2) * static_cast<float>(kCell);
                    atlas.Place(cells[i](kCell),
                                {corner.x, corner.y, corner.x + kCell, corner.y + kCell});
                }
                return atlas;
            }};
}

}  // namespace

SpriteRecipes PoisonAtlases() {
    return {
        // Đường Môn
        Atlas("DM_ATLAS",
              {Solid(BladedWheel(), kSteel), Lit(Burst, kEmber), Solid(Gear(12, 46), kRust),
               Solid(NeedleShape().Stroked(2), kSteel), Lit(Star, Hex(0xffe0a0)),
               Stain(Blot, kSoot), Lit(Arc, kEmber), Cloud(Hex(0xb8c8a8)), Lit(Glow, kEmber)}),
        Atlas(
            "DMB_ATLAS",
            {Figure({{Gear(8, 46), Hex(0x5c4c40)}, {Rune().Scaled(0.6f, kMiddle), kVenom}}),
             Solid(Spikes(), kSteel), Solid(Caltrops(), kSteel), Solid(ChainRing(), Hex(0xa8b0a0)),
             Glowing(Claws(), kVenom), Cloud(kPale), Lit(Star, kPale), Glowing(Rune(), kCurse)}),
        Atlas("DMT_ATLAS",
              {Solid(Arrow(), kVenom), kUnpainted, Solid(NeedleShape().Stroked(1.5f), kPale),
               Glowing(Nail(), kCurse), Lit(Splatter, kVenom), Cloud(kVenom),
               Glowing(ChainRing(), kCurse), Lit(Star, kPale)}),
        Atlas("DML_ATLAS", {kUnpainted, kUnpainted, kUnpainted, kUnpainted, kUnpainted, kUnpainted,
                            Glowing(Petals(), kCurse), Lit(Ring, kVenom), Cloud(Hex(0xa8d890))}),

        // Ngũ Độc
        Atlas("NDD_ATLAS",
              {Lit(Arc, kVenom), Lit(Arc, kBlood), Lit(Thrust, kCurse),
               Lit(ThreeArcs, Hex(0xb890ff)), Stain(Cracks, Hex(0x3c6a1c)), Cloud(kVenom),
               Lit(Splatter, kBlood), Glowing(Snake(), kCurse), Lit(Star, kPale)}),
        Atlas("NDC_ATLAS",
              {Glowing(Hand(), kVenom), Lit(Splatter, kVenom), Lit(Wind, Hex(0xc0f0b0)), kUnpainted,
               Lit(Splatter, kPale), Solid(Insects(), Hex(0x4c2c68)), Stain(Cracks, Hex(0x58b028)),
               Glowing(Circle(kMiddle, 26), kVenom)}),
        FourCells("NDH_ATLAS", {Stain(Cracks, kSoot), Lit(Cracks, kPale), Glowing(Rune(), kVenom),
                                Solid(Area("M 24 66 L 34 32 L 62 24 L 80 48 L 70 74 L 40 80 Z"),
                                      Hex(0x5c5048))}),
        Atlas("ND_ATLAS",
              {Cloud(kWhite), Lit(Splatter, kPale), Glowing(Rune(), kVenom),
               Figure({{Circle(kMiddle, 30), Hex(0xc8e4f0)}, {Circle({40, 38}, 8), kWhite}}),
               Lit(Burst, kWhite), Stain(Blot, Hex(0x5cb028)), Cloud(kWhite, 19),
               Lit(Swirl, kWhite), Lit(Glow, kWhite)}),
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
