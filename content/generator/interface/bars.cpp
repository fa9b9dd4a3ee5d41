// Progress bars, and the lengths of bamboo that hold the resource counters.
#include "content/generator/interface/tables.hpp"
#include "content/generator/kit/paint/finishes.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr Colour kSmokedBamboo = Hex(0x5e4426);
constexpr Colour kGreenBamboo = Hex(0x44592a);
constexpr Colour kBlackBamboo = Hex(0x352620);
constexpr Colour kBinding = Hex(0xe2bd72);
// Sides first, then ends. Track's corners finish at 1 + 8 = 9, within these 10, so stretching the
// middle does not bend them.
constexpr Border kBarBorder = {10, 10};

Canvas Track() {
    Canvas canvas(128, 32);
    canvas.Draw(Rectangle(canvas.Frame().Inset(1), 8), {.fill = Shaded(kDarkGold), .outline = 1});
    // The trough is inset by 1.5 more than the frame and its radius is smaller by the same 1.5, so
    // both corners share a centre and the gold rim stays even.
    canvas.Draw(Rectangle(canvas.Frame().Inset(2.5f), 6.5f),
                {.fill = Vertical({Hex(0x0d0806), Hex(0x251a13)}), .bevel = -3});
    return canvas;
}

/// Wide and nearly square-ended, because filled bars stretch it whole.
Canvas Fill(Colour colour) {
    Canvas canvas(512, 32);
    // The repeated stop leaves a band of the plain colour between the gloss above and the shade
    // below.
    const Brush glossy = Vertical({Lighter(colour, 0.2f), Lighter(colour, 0.42f), colour, colour,
                                   Darker(colour, 0.16f), Darker(colour, 0.34f)});
    canvas.Fill(Rectangle(canvas.Frame(), 6), glossy);
    return canvas;
}

// Brightest just below the top and darkest at the bottom, so that a flat rectangle looks like a
// rod lit from above.
Brush Rounded(Colour colour) {
    return Vertical({colour, Lighter(colour, 0.2f), colour, Darker(colour, 0.2f),
                     Darker(colour, 0.35f), Darker(colour, 0.55f)});
}

/// A cane lying in `body`, bound with rattan at both ends.
void DrawCane(Canvas& canvas, Box body, Colour colour) {
    // The bindings are mirrored about the canvas, not about `body`, so `body` has to be centred on
    // the canvas.
    const float middle = canvas.Frame().Centre().x;
    canvas.Draw(Rectangle(body, 9), {.fill = Grained(Rounded(colour), 0.13f, {90, 1.8f}),
                                     .outline = 1.5f,
                                     .bevel = 2,
                                     .shadow = 2.5f});
    // The bindings span 9 to 13.5 and 14 to 18.5. A border narrower than 18.5 would stretch them
    // with the bar.
    for (const float x : {9.0f, 14.0f}) {
        canvas.Draw(Rectangle({x, body.top - 2, x + 4.5f, body.bottom + 2}, 2).Mirrored(middle),
                    {.fill = Rounded(kBinding), .outline = 0.8f, .bevel = 1});
    }
}

/// The counter's fill runs in a groove between two heights, as shares of the bar from below.
Canvas Tube(Colour colour, float grooveFrom, float grooveTo) {
    constexpr float kHeight = 80;
    Canvas canvas(256, kHeight);
    DrawCane(canvas, {3, 13, 253, 67}, colour);
    // Heights are turned over because y grows downwards: 0.27 to 0.35 becomes 52 to 58.4 on a bar
    // of 80. `grooveFrom` has to be the smaller share.
    const Box groove{20, (1 - grooveTo) * kHeight, 236, (1 - grooveFrom) * kHeight};
    canvas.Draw(Rectangle(groove, 2), {.fill = Darker(colour, 0.72f), .bevel = -1.5f});
    return canvas;
}

// `joint` is the right edge of the left joint. At 70 the pair covers 66 to 70 and 250 to 254,
// within the border of 86 that the recipe gives; move the two together.
Canvas JointedCane(Colour colour, float joint) {
    Canvas canvas(320, 64);
    DrawCane(canvas, {3, 5, 317, 58}, colour);
    canvas.Draw(Rectangle({joint - 4, 4, joint, 59}, 2).Mirrored(160),
                {.fill = Rounded(Lighter(colour, 0.1f)), .shadow = 1.5f});
    return canvas;
}

}  // namespace

// The recipes hold functions, so building the table paints nothing.
SpriteRecipes Bars() {
    const auto gold = [] { return Fill(Hex(0xe8b23e)); };
    const auto pale = [] { return Fill(Hex(0xf0f0f0)); };
    return {
        {"ZARN/zarn_bar_bg", Track, kBarBorder},
        {"ZARN/zarn_bartrack", Track, kBarBorder},
        {"ZARN/zarn_bar_gold", gold, kBarBorder},
        {"ZARN/zarn_barfill_gold", gold, kBarBorder},
        {"ZARN/zarn_bar_elixir", [] { return Fill(Hex(0x76b03e)); }, kBarBorder},
        {"ZARN/zarn_bar_son", [] { return Fill(Hex(0xcb3a2b)); }, kBarBorder},
        {"ZARN_UI2/ui2_bar_track", Track, {13, 13}},
        {"ZARN_UI2/ui2_bar_fill", pale},
        {"ZARN_UI3/ui3_tubefill", pale, {30, 0}},
        {"ZARN_UI3/ui3_tube_a", [] { return Tube(kSmokedBamboo, 0.27f, 0.35f); }, {26, 0}},
        {"ZARN_UI3/ui3_tube_b", [] { return Tube(kGreenBamboo, 0.27f, 0.35f); }, {26, 0}},
        {"ZARN_UI3/ui3_tube_c", [] { return Tube(kBlackBamboo, 0.32f, 0.38f); }, {26, 0}},
        {"ZARN_UI3/ui3_bamboo_bar", [] { return JointedCane(kGreenBamboo, 70); }, {86, 12}},
        {"ZARN_UI3/ui3_bamboo_plate", [] { return JointedCane(kSmokedBamboo, 60); }, {80, 12}},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
