// Loose sprites. Those of 100 pixels are one world unit wide, as the effects that size them expect.
#include "content/generator/kit/paint/motifs.hpp"
#include "content/generator/raid/tables.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

// Shapes are laid out on a square of 100 units with this as its middle. The pixel count given to
// the canvas changes only how finely they come out, so sprites of kLarge use the same coordinates
// as those of kUnit.
constexpr Point kCentre{50, 50};
constexpr int kUnit = 100;
constexpr int kLarge = 320;
constexpr Colour kBlood = Hex(0xff3020);
constexpr Colour kThunder = Hex(0xffd84a);
constexpr Colour kFrost = Hex(0x8fdcff);

Canvas Soft(const Shape& shape, float softness) {
    Canvas canvas = Canvas::ForMotif(kUnit);
    canvas.Draw(shape, {.fill = kWhite, .softness = softness});
    return canvas;
}

Canvas Banner() {
    Canvas canvas = Canvas::ForMotif(kUnit);
    canvas.Draw(Motif::Banner().Fitted({8, 6, 92, 94}),
                {.fill = kLacquer, .outline = 2.5f, .outlineColour = kGold});
    return canvas;
}

/// A pale core in a halo of its colour.
void Shine(Canvas& canvas, const Shape& shape, Colour colour) {
    // The soft colour has to go down first: drawn last, it would cover the pale core.
    canvas.Draw(shape, {.fill = colour, .softness = 2.5f});
    canvas.Fill(shape, Lighter(colour, 0.55f));
}

Canvas Shining(const Shape& shape, Colour colour) {
    Canvas canvas = Canvas::ForMotif(kLarge);
    Shine(canvas, shape, colour);
    return canvas;
}

/// The ground that is about to be struck.
Canvas Seal(const Shape& motif, Colour colour) {
    Canvas canvas = Canvas::ForMotif(kLarge);
    canvas.Fill(Circle(kCentre, 47), Radial({colour.WithAlpha(0.12f), colour.WithAlpha(0.5f)}));
    // Ring and motif are joined into one shape, so a single call gives both the same halo and
    // core.
    Shine(canvas, Ring(kCentre, 46.5f, 1.2f) + motif, colour);
    return canvas;
}

/// They point to the right, the way that the cleave runs.
Shape Chevrons() {
    Shape row;
    // Six arrows, each 13 wide, start at 6, 21 and so on up to 81. The row thus ends at 94 and
    // leaves 6 units free on both sides.
    for (float x = 6; x < 90; x += 15) {
        row += Area("M0 39 H5 L13 50 L5 61 H0 L8 50 Z").Moved({x, 0});
    }
    return row;
}

Shape Petals(float reach) {
    // The reach is a height on the canvas and not a length, so a smaller value gives a longer
    // petal: from 31 up to 8 is 23 units, and up to 4 is 27.
    return Stroke(Polyline{{50, 31}, {50, (31 + reach) / 2}, {50, reach}}, 7).Around(kCentre, 12);
}

}  // namespace

// Recipes hold functions and no pictures: building the table paints nothing, and a canvas is made
// when its function is called.
SpriteRecipes RaidMarks() {
    return {
        {"ZARN/zarn_fx_dust",
         [] { return Soft(Circle({50, 36}, 19).Around(kCentre, 5) + Circle(kCentre, 20), 12); }},
        {"ZARN/zarn_fx_ember", [] { return Soft(Circle(kCentre, 30), 16); }},
        {"ZARN/zarn_fx_impact", [] { return Soft(Star(kCentre, 8, 46, 13), 2); }},
        {"ZARN/zarn_fx_slash", [] { return Soft(Stroke("M34 6 Q112 50 34 94", 13), 1.5f); }},
        {"ZARN/zarn_fx_crack",
         [] {
             return Soft(Stroke("M50 52 L46 38 L54 27 L47 16 L51 4", 3.5f).Around(kCentre, 7),
                         0.5f);
         }},
        {"ZARN/zarn_fx_banner", Banner},
        {"ZARN/ULT_2_WARN", [] { return Shining(Chevrons(), kBlood); }},
        {"ZARN/ULT_2_HIT", [] { return Shining(Stroke("M4 58 Q50 26 96 58", 13), kBlood); }},
        {"ZARN/ULT_3_WARN", [] { return Seal(Motif::Bolt().Fitted({28, 28, 72, 72}), kThunder); }},
        {"ZARN/ULT_3_HIT",
         [] {
             return Shining(
                 Stroke("M58 4 L46 24 L57 32 L44 52 L50 70", 6) + Star({50, 70}, 9, 26, 7),
                 kThunder);
         }},
        {"ZARN/ULT_4_WARN", [] { return Seal(Petals(8).Stroked(0.7f), kFrost); }},
        {"ZARN/ULT_4_HIT", [] { return Shining(Petals(4) + Ring(kCentre, 19, 2), kFrost); }},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
