/*
 * Paints the plates, buttons, bars and ornaments of the interface and lists them as sprite
 * recipes. Plates, Bars and Ornaments, at the end, are the ways in: they pair paths with painters,
 * and nothing is drawn until a recipe's painter is called. A painter lays its shapes on a canvas
 * from back to front, with brushes and helpers shared between several of them. A recipe's border
 * is the part of each side that isn't stretched, so it has to hold the corners, fittings and
 * shading that the painter puts there. Change the sizes in a painter and the border in its recipe
 * together.
 */
#include <cmath>

#include <fmt/format.h>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "content/generator/interface/tables.hpp"
#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/kit/paint/emblem.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

// ---- Nine-slice panels and buttons. All ornament stays inside the border, and never stretches

constexpr Colour kButtonWood = Hex(0x4d3220);
constexpr Colour kButtonLacquer = Hex(0xb52f24);
constexpr Colour kButtonAsh = Hex(0x45403b);
/// Midway in lightness between cream and ink, because the theme writes on paper in both.
constexpr Colour kAgedPaper = Hex(0xa17c4c);

Brush DarkWood() {
    return Grained(Vertical({Hex(0x3b281c), Hex(0x2b1d15), kWood}), 0.16f, {110, 3.5f});
}

Brush Trim() {
    return Vertical({Hex(0xf6dc8e), Hex(0xd2a450), Hex(0xa87a34)});
}

/// A figure for the top left corner, repeated in all four.
Shape InCorners(const Shape& figure, Box frame) {
    // Mirrored keeps the figure and adds its reflection, so `top` holds both upper corners.
    const Shape top = figure.Mirrored(frame.Centre().x);
    // This sends the top edge to the bottom edge only if the frame starts at 0, as a canvas's own
    // frame does. An inset box would put the lower corners in the wrong place.
    return top + top.Mapped([&](Point at) { return Point{at.x, frame.bottom - at.y}; });
}

/// A gilt corner fitting with a key fret, `size` pixels long.
void DrawFittings(Canvas& canvas, float size) {
    // Drawn on a grid of 100 and joined into one shape, so that outline and bevel follow the whole
    // fret and not its pieces.
    const Shape fret = Area("M4 4 H100 L84 20 H20 V84 L4 100 Z") +
                       Line("M76 36 H36 V76 M57 57 H58", 10) + Circle({58, 58}, 9);
    // Three pixels are kept spare: at size 36 the far end of the figure lands at 100 * 0.33 + 1 =
    // 34, which leaves room for the outline.
    canvas.Draw(InCorners(fret.Scaled((size - 3) / 100).Moved({1, 1}), canvas.Frame()),
                {.fill = Hex(0xe6bd62), .outline = 1, .bevel = 1.5f});
}

// `border` sizes the fittings and places the inner line, so the recipe must slice at the same
// number. Plates gives 36 and 26 twice each for this reason.
Canvas WoodPanel(int border) {
    Canvas canvas(256, 256);
    const Box frame = canvas.Frame();
    canvas.Draw(Rectangle(frame.Inset(2), 5), {.fill = Trim(), .outline = 2, .bevel = 2});
    canvas.Draw(Rectangle(frame.Inset(6), 3), {.fill = DarkWood(), .outline = 1, .bevel = -7});
    // Lies 14.68 pixels in for a border of 36 and 10.88 for one of 26, so the slice holds it in
    // both.
    canvas.Fill(Rectangle(frame.Inset(border * 0.38f + 1)).Stroked(1), kDarkGold.WithAlpha(0.5f));
    DrawFittings(canvas, border);
    return canvas;
}

Canvas PaperPanel() {
    Canvas canvas(512, 512);
    const Box frame = canvas.Frame();
    const Brush sheet = Radial({Lighter(kAgedPaper, 0.05f), kAgedPaper, Darker(kAgedPaper, 0.1f)});
    canvas.Draw(Rectangle(frame.Inset(2), 6), {.fill = Trim(), .outline = 2, .bevel = 2});
    canvas.Draw(Rectangle(frame.Inset(5), 4), {.fill = DarkWood(), .outline = 1, .bevel = 3});
    // The inset of 18 and the bevel of 8 end at 26 pixels and the fittings at 46, all within the
    // recipe's border of 52. Only grain and a soft gradient are left in the middle to be
    // stretched.
    canvas.Draw(Rectangle(frame.Inset(18), 2),
                {.fill = Grained(Grained(sheet, 0.05f, {60, 60}), 0.035f, {4, 2}),
                 .outline = 2,
                 .outlineColour = kDarkGold,
                 .bevel = -8});
    DrawFittings(canvas, 48);
    return canvas;
}

/// A well sunk into a panel, for items, amounts and text fields.
Canvas Well(Colour colour, Colour rim) {
    // The corners end 1 + 11 = 12 pixels in, so the narrowest border given to a well, 14, still
    // holds them.
    Canvas canvas(96, 96);
    canvas.Draw(Rectangle(canvas.Frame().Inset(1), 11),
                {.fill = Shaded(rim), .outline = 1, .bevel = 1.5f});
    // Darkest at the top, where the upper rim would cast its shadow into the hollow.
    canvas.Draw(Rectangle(canvas.Frame().Inset(3.5f), 9),
                {.fill = Vertical({Darker(colour, 0.4f), colour}), .bevel = -5});
    return canvas;
}

enum class Press { Up, Down, Disabled };

// Down turns the shading round and sinks the face. Disabled keeps the raised face of Up but loses
// the gilt trim and the gloss.
Canvas Button(Colour colour, Press press) {
    Canvas canvas(160, 80);
    // A pressed button loses two pixels at the top while its bottom stays at 76, so it seems to
    // sink with its foot in place. The four rows beneath are room for the shadow.
    const Box rim = {2, press == Press::Down ? 4.0f : 2.0f, 158, 76};
    const Brush trim = press == Press::Disabled ? Shaded(Hex(0x7c7468)) : Trim();
    canvas.Draw(Rectangle(rim, 13), {.fill = trim, .outline = 1.5f, .bevel = 2, .shadow = 2});

    const Box face = rim.Inset(3.5f);
    // A raised face runs from a little lighter down to much darker. Pressed, the darker end is on
    // top, 0.45 against 0.15.
    const Colour top = press == Press::Down ? Darker(colour, 0.45f) : Lighter(colour, 0.07f);
    const Colour bottom = Darker(colour, press == Press::Down ? 0.15f : 0.42f);
    canvas.Draw(Rectangle(face, 10), {.fill = Grained(Vertical({top, bottom}), 0.06f, {80, 2.5f}),
                                      .outline = 1,
                                      .bevel = press == Press::Down ? -5.0f : 3.5f});
    if (press == Press::Up) {
        // Ends at the middle of the face: a raised one spans y 5.5 to 72.5, so the gloss covers
        // 7.5 to 39.
        const Box gloss{face.left + 3, face.top + 2, face.right - 3, face.Centre().y};
        const Colour shine = Hex(0xffd9a8);
        canvas.Fill(Rectangle(gloss, 8),
                    Vertical({shine.WithAlpha(0.17f), shine.WithAlpha(0.01f)}));
    }
    return canvas;
}

/// A name board with cloud-shaped ends, `reach` pixels each.
Canvas Board(int width, int height, float reach, Colour colour) {
    Canvas canvas(width, height);
    // Gives the whole outline for an inset, so that the rim and the face are the same cloud at two
    // sizes.
    const auto outline = [&](float inset) {
        const Shape end =
            Area(
                "M100 0 H62 Q40 0 38 20 Q18 22 16 40 Q10 47 0 50 Q10 53 16 60 Q18 78 38 80 "
                "Q40 100 62 100 H100 Z")
                .Mapped([&](Point at) {
                    // Stretches the end from its grid of 100. With reach 64, height 128 and inset
                    // 3 it covers x 4.5 to 68.5 and y 3 to 125. The rectangle below starts at 64,
                    // and this overlap closes the seam.
                    return Point{inset * 1.5f, inset} +
                           at * Point{reach, height - 2 * inset} / 100.0f;
                });
        return end.Mirrored(width / 2.0f) +
               Rectangle({reach, inset, width - reach, height - inset});
    };
    canvas.Draw(outline(3), {.fill = Trim(), .outline = 1.5f, .bevel = 2, .shadow = 1.5f});
    // Insets of 3 and 7 leave a gilt rim of four pixels above and below, and of six at the tips,
    // because x counts the inset one and a half times.
    canvas.Draw(outline(7),
                {.fill = Grained(Vertical({colour, Darker(colour, 0.45f)}), 0.08f, {90, 3}),
                 .outline = 1,
                 .bevel = -4});
    canvas.Draw(Star({reach * 0.62f, height / 2.0f}, 4, 9, 4).Mirrored(width / 2.0f),
                {.fill = GoldLeaf(), .outline = 1, .bevel = 1});
    return canvas;
}

/// Pale, because its users tint it down to the shade they need.
Canvas CardFrame() {
    Canvas canvas(192, 192);
    const Box frame = canvas.Frame();
    canvas.Draw(Rectangle(frame.Inset(2), 8), {.fill = Hex(0xffe9a8), .outline = 2, .bevel = 2.5f});
    canvas.Draw(Rectangle(frame.Inset(8), 4),
                {.fill = Grained(Vertical({Hex(0xb99a70), Hex(0x80603f)}), 0.07f, {50, 3}),
                 .outline = 1.5f,
                 .bevel = -8});
    DrawFittings(canvas, 34);
    return canvas;
}

// ---- What is laid over a plain colour to make a plate of it

/// How dark or light a relief is at so many pixels from an edge.
float NearEdge(float distance, float reach) {
    // Full at the edge or outside it, and zero from `reach` inwards. The square gathers the effect
    // near the edge: 15 of 30 pixels gives 0.25, not 0.5.
    const float share = 1 - glm::clamp(distance / reach, 0.0f, 1.0f);
    return share * share;
}

/// A tile of streaks as in lacquered wood, clear between them.
Canvas Grain() {
    constexpr float kSide = 512;
    constexpr float kStrongest = 0.08f;
    constexpr Colour kLit = Hex(0xffcf92);
    constexpr Colour kDeep = Hex(0x140702);
    Canvas canvas(kSide, kSide);
    canvas.Cover(Brush([=](Point at, const Box&) {
        // The noise below repeats after 3, and the factors on `place` (3, 6, 9, 45 and 66) are
        // multiples of 3, so opposite edges of the tile meet. Another factor would leave a seam.
        const Point place = at / kSide;
        // Each streak begins elsewhere, and all of them wave together.
        const float start = 3 * Noise({0.5f, place.y * 45}, {.octaves = 1, .period = 3, .seed = 8});
        // Changes slowly beside the 66 of the streaks, so neighbouring streaks bend the same way.
        const float wave = Noise(place * Point{3, 6}, {.octaves = 1, .period = 3, .seed = 2});
        const float streak = Noise({place.x * 3 + start, place.y * 66 + 1.4f * wave},
                                   {.octaves = 3, .period = 3, .seed = 5});
        const float patch = Noise(place * Point{3, 9}, {.octaves = 2, .period = 3, .seed = 3});
        // Streaks fainter than 0.05 are dropped, which leaves the clear places between them, and
        // `patch` thins out the rest unevenly.
        const float strength =
            glm::smoothstep(0.05f, 0.6f, std::abs(streak)) * glm::smoothstep(-0.5f, 0.5f, patch);
        // The colour switches where the streak is zero. The strength is zero there too, so no hard
        // edge shows.
        return (streak > 0 ? kLit : kDeep).WithAlpha(kStrongest * strength);
    }));
    return canvas;
}

/// The edges of a raised plate, lit from above.
void DrawBevel(Canvas& canvas, Box frame, float strength) {
    // Both plates with this relief are sliced at 32: Bevel uses 30 of it, and TintedPlate 2 for
    // its outline and then 30. A longer reach would be stretched along with the middle.
    constexpr float kReach = 30;
    constexpr float kLine = 2;
    const Colour lit = Hex(0xffdfae);
    const Colour shade = Hex(0x0a0402);
    const Shape plate = Rectangle(frame);
    canvas.Fill(
        plate, Brush([=](Point at, const Box&) {
            const float below = NearEdge(frame.bottom - at.y, kReach);
            const float beside = NearEdge(glm::min(at.x - frame.left, frame.right - at.x), kReach);
            // Multiplies the light that is left, so that the lower corners don't get too dark: 1 -
            // 0.5 * 0.66 = 0.67 at full strength, where a sum would give 0.84.
            return shade.WithAlpha(strength * (1 - (1 - 0.5f * below) * (1 - 0.34f * beside)));
        }));
    canvas.Fill(plate, Brush([=](Point at, const Box&) {
                    return lit.WithAlpha(strength * 0.17f * NearEdge(at.y - frame.top, kReach));
                }));
    // Depends on Box declaring its members in the order left, top, right, bottom.
    const auto [left, top, right, bottom] = frame;
    canvas.Fill(Rectangle({left, top, right, top + kLine}), lit.WithAlpha(0.34f * strength));
    // Starts beneath the top line. Both are translucent, and would make a brighter spot where they
    // crossed.
    canvas.Fill(Rectangle({left, top + kLine, left + kLine, bottom}),
                lit.WithAlpha(0.15f * strength));
    canvas.Fill(Rectangle({left, bottom - kLine, right, bottom}), shade.WithAlpha(0.5f * strength));
}

Canvas Bevel() {
    Canvas canvas(96, 96);
    DrawBevel(canvas, canvas.Frame(), 1);
    return canvas;
}

/// Nearly white, for plates that are given their colour. An outline repeats the outermost pixels,
/// which are therefore white.
Canvas TintedPlate() {
    constexpr float kOutline = 2;
    Canvas canvas(128, 96);
    canvas.Cover(kWhite);
    const Box face = canvas.Frame().Inset(kOutline);
    const Brush lit = Vertical({Hex(0xffffff), Hex(0xeee8e0), Hex(0xc8beb2)});
    canvas.Fill(Rectangle(face), Grained(lit, 0.08f, {70, 4}));
    DrawBevel(canvas, face, 0.8f);
    return canvas;
}

/// A dark cloth for a line of text on the world, that fades at its ends.
Canvas TextStrip() {
    Canvas canvas(256, 48);
    const Box frame = canvas.Frame();
    // The fades take 100 and 14 pixels, inside the 104 and 16 that the recipe keeps unstretched,
    // so a longer strip has the same soft ends. Their product lets a corner fade in both
    // directions.
    canvas.Cover(Brush([=](Point at, const Box&) {
        const float ends = glm::smoothstep(0.0f, 100.0f, glm::min(at.x, frame.right - at.x));
        const float sides = glm::smoothstep(0.0f, 14.0f, glm::min(at.y, frame.bottom - at.y));
        return Hex(0x0c0705).WithAlpha(0.72f * ends * sides);
    }));
    return canvas;
}

/// A rim of light round a card: its bright line lies 20 pixels inside the picture's edge.
Canvas CardLight() {
    constexpr float kLineAt = 20;
    constexpr float kCorner = 8;
    Canvas canvas(128, 128);
    const Box frame = canvas.Frame();
    canvas.Cover(Brush([=](Point at, const Box&) {
        // Half the size of the bright rectangle without its corner radius: 64 - 28 = 36 each way.
        const Point half = frame.Centre() - Point{kLineAt + kCorner};
        const Point beyond = glm::abs(at - frame.Centre()) - half;
        // The signed distance to a rounded rectangle: the first term counts outside the smaller
        // box, the second inside it, and the radius is then taken off. At (20, 64) `beyond` is (8,
        // -36), which gives 8 + 0 - 8 = 0, on the line. At (0, 64) the result is 20, and at (40,
        // 64) it is -20.
        const float distance = glm::length(glm::max(beyond, Point{0})) +
                               glm::min(glm::max(beyond.x, beyond.y), 0.0f) - kCorner;
        // The glow dies out 20 pixels to either side of the line: at the picture's edge, and 40
        // pixels in, short of the border of 44.
        const float glow = std::pow(glm::clamp(1 - std::abs(distance) / kLineAt, 0.0f, 1.0f), 2.2f);
        const float line = 1 - glm::smoothstep(1.6f, 3.4f, std::abs(distance));
        // Takes the larger of line and glow, not their sum, so the opacity can't pass 1 where they
        // overlap.
        return Mix(Hex(0xffb63c), Hex(0xfff6da), glm::max(line, glow * 0.4f))
            .WithAlpha(glm::max(line, 0.8f * glow));
    }));
    return canvas;
}

Canvas Plain(Colour colour) {
    // A few pixels are enough, since one flat colour looks the same at any size.
    Canvas canvas(8, 8);
    canvas.Cover(colour);
    return canvas;
}

void AddButtons(SpriteRecipes& recipes) {
    // Rows with the same colour and state give the same picture and differ only in how it is
    // sliced. The rim's corner ends at 2 + 13 = 15 pixels, or 17 from the top when pressed, so 18
    // just holds it.
    const struct {
        const char* path;
        Colour colour;
        Press press;
        int border;
    } buttons[] = {
        {"ZARN/zarn_btn_normal", kButtonWood, Press::Up, 18},
        {"ZARN/zarn_btn_pressed", kButtonWood, Press::Down, 18},
        {"ZARN/zarn_btn_primary", kButtonLacquer, Press::Up, 18},
        {"ZARN/zarn_btn_primary_pressed", kButtonLacquer, Press::Down, 18},
        {"ZARN/zarn_btn_disabled", kButtonAsh, Press::Disabled, 18},
        {"ZARN_UI2/ui2_btn", kButtonWood, Press::Up, 26},
        {"ZARN_UI2/ui2_btn_p", kButtonWood, Press::Down, 26},
        {"ZARN_UI2/ui2_btn_primary", kButtonLacquer, Press::Up, 26},
        {"ZARN_UI2/ui2_btn_primary_p", kButtonLacquer, Press::Down, 26},
        {"Template/BTN_GREEN_RECT_OUT", Hex(0x3c7d48), Press::Up, 18},
    };
    for (const auto& button : buttons) {
        // The painter takes a copy of the row, because the table is gone by the time it is called.
        recipes.push_back({.path = button.path,
                           .paint = [button] { return Button(button.colour, button.press); },
                           .border = {button.border, button.border}});
    }
}

// ---- Progress bars, and the lengths of bamboo that hold the resource counters

constexpr Colour kSmokedBamboo = Hex(0x5e4426);
constexpr Colour kGreenBamboo = Hex(0x44592a);
constexpr Colour kBlackBamboo = Hex(0x352620);
constexpr Colour kBinding = Hex(0xe2bd72);
// Holds the corners of Track, which end 1 + 8 = 9 pixels in.
constexpr Border kBarBorder = {10, 10};

Canvas Track() {
    Canvas canvas(128, 32);
    canvas.Draw(Rectangle(canvas.Frame().Inset(1), 8), {.fill = Shaded(kDarkGold), .outline = 1});
    canvas.Draw(Rectangle(canvas.Frame().Inset(2.5f), 6.5f),
                {.fill = Vertical({Hex(0x0d0806), Hex(0x251a13)}), .bevel = -3});
    return canvas;
}

/// Wide and nearly square-ended, because filled bars stretch it whole.
Canvas Fill(Colour colour) {
    Canvas canvas(512, 32);
    // The lightest stop is the second, for a gleam just below the top edge. Giving `colour` twice
    // keeps a flat band before the underside darkens.
    const Brush glossy = Vertical({Lighter(colour, 0.2f), Lighter(colour, 0.42f), colour, colour,
                                   Darker(colour, 0.16f), Darker(colour, 0.34f)});
    canvas.Fill(Rectangle(canvas.Frame(), 6), glossy);
    return canvas;
}

Brush Rounded(Colour colour) {
    // Lightest a little below the top and darkest at the bottom, as on a round rod lit from above.
    return Vertical({colour, Lighter(colour, 0.2f), colour, Darker(colour, 0.2f),
                     Darker(colour, 0.35f), Darker(colour, 0.55f)});
}

/// A cane lying in `body`, bound with rattan at both ends.
void DrawCane(Canvas& canvas, Box body, Colour colour) {
    // The bindings are placed from the canvas's left edge and mirrored about the canvas, not about
    // `body`, so the body has to lie centred.
    const float middle = canvas.Frame().Centre().x;
    canvas.Draw(Rectangle(body, 9), {.fill = Grained(Rounded(colour), 0.13f, {90, 1.8f}),
                                     .outline = 1.5f,
                                     .bevel = 2,
                                     .shadow = 2.5f});
    for (const float x : {9.0f, 14.0f}) {
        // Two pixels taller than the cane above and below, so that the bindings seem to pass round
        // it. The inner one ends at 18.5, within the narrowest border given to a cane, 26.
        canvas.Draw(Rectangle({x, body.top - 2, x + 4.5f, body.bottom + 2}, 2).Mirrored(middle),
                    {.fill = Rounded(kBinding), .outline = 0.8f, .bevel = 1});
    }
}

/// The counter's fill runs in a groove between two heights, as shares of the bar from below.
Canvas Tube(Colour colour, float grooveFrom, float grooveTo) {
    constexpr float kHeight = 80;
    Canvas canvas(256, kHeight);
    DrawCane(canvas, {3, 13, 253, 67}, colour);
    // The shares count from below while y runs down, so `grooveTo` gives the upper edge: 0.27 to
    // 0.35 becomes y 52 to 58.4.
    const Box groove{20, (1 - grooveTo) * kHeight, 236, (1 - grooveFrom) * kHeight};
    canvas.Draw(Rectangle(groove, 2), {.fill = Darker(colour, 0.72f), .bevel = -1.5f});
    return canvas;
}

Canvas JointedCane(Colour colour, float joint) {
    Canvas canvas(320, 64);
    DrawCane(canvas, {3, 5, 317, 58}, colour);
    // `joint` is the inner edge of the knot: 70 covers x 66 to 70 and, mirrored, 250 to 254. The
    // recipe's border must be wider, as 86 is, or the knot would stretch.
    canvas.Draw(Rectangle({joint - 4, 4, joint, 59}, 2).Mirrored(160),
                {.fill = Rounded(Lighter(colour, 0.1f)), .shadow = 1.5f});
    return canvas;
}

// ---- Frames, rules and lights that dress a screen, and the waiting spinner

constexpr int kSpinnerFrames = 24;
// Half the number of frames, so the light takes two frames to pass from one petal to the next.
constexpr int kSpinnerPetals = 12;

/// One colour whose opacity is a function of the place, measured from the middle to the edge at 1.
Canvas Light(int pixels, Colour colour, const std::function<float(Point)>& opacity) {
    Canvas canvas = Canvas::ForMotif(pixels);
    // Dividing by the middle and taking away 1 puts (0, 0) at the centre. The corners then lie
    // about 1.41 away, beyond the edge's 1.
    canvas.Cover(Brush(
        [&](Point at, const Box&) { return colour.WithAlpha(opacity(at / kMiddle - 1.0f)); }));
    return canvas;
}

float Fade(float from, float to, Point at) {
    // Full up to `from`, nothing beyond `to`, and the same in all directions.
    return 1 - glm::smoothstep(from, to, glm::length(at));
}

float Glow(Point at) {
    // The power pulls the light towards the middle: halfway out it is 0.33 instead of 0.5.
    return std::pow(Fade(0, 1, at), 1.6f);
}

float Halo(Point at) {
    // Climbs from nothing at 0.5 to full at 0.88, then drops to nothing by 0.98, before the
    // picture ends. The cube keeps the inner side faint: 0.125 at 0.69.
    return Fade(0.88f, 0.98f, at) * std::pow(1 - Fade(0.5f, 0.88f, at), 3.0f);
}

float Rays(Point at) {
    const float angle = std::atan2(at.y, at.x);
    // Sixteen beams. A whole number of them is needed for the pattern to close where atan2 jumps
    // from pi to -pi.
    const float beam = glm::smoothstep(-0.1f, 0.8f, std::cos(angle * 16));
    // With half as many waves as there are beams, the cosine is 1 and -1 by turns, so beams reach
    // 1.0 and 0.7 alternately. The round core covers the point where they would pinch together.
    return glm::max(beam * Fade(0.1f, 0.85f + 0.15f * std::cos(angle * 8), at), Fade(0, 0.3f, at));
}

float Vignette(Point at) {
    // Clear up to 0.45, a little over half dark at the middle of an edge and almost fully dark in
    // the corners.
    return 1 - Fade(0.45f, 1.45f, at);
}

Emblem PortraitRing() {
    // Its radius of 44 runs in under the gold ring at 45, so no gap shows between them.
    return {{Circle(kMiddle, 44), Flat(kWood.WithAlpha(0.85f))},
            {Ring(kMiddle, 45, 5), {.fill = GoldLeaf(), .outline = 1, .bevel = 1.6f}},
            {Star({50, 5}, 4, 5, 2.6f).Around(kMiddle, 4),
             {.fill = kGold, .outline = 0.7f, .bevel = 1}}};
}

Emblem FlamingRing() {
    // One flame, repeated sixteen times, reaches from 37 to 50 units from the middle. The
    // medallion is shrunk to leave room for it.
    const Shape flames = Area("M41 13 Q44 4 55 0 Q53 7 59 13 Z").Around(kMiddle, 16);
    return Emblem{{flames, {.fill = Radial({kLacquer, kGold, Hex(0xf08a2a)}), .outline = 0.8f}}} +
           Medallion(kLacquer).Placed(0.84f);
}

Canvas Divider() {
    Canvas canvas(400, 40);
    // The left half only, tapering to a point at x = 4. It is mirrored about 200, the middle of
    // the canvas.
    const Shape half = Area("M4 20 L168 17.5 V22.5 Z") + Circle({174, 20}, 4);
    canvas.Draw(half.Mirrored(200) + Star({200, 20}, 4, 17, 9),
                {.fill = GoldLeaf(), .outline = 1, .bevel = 1.5f});
    return canvas;
}

Canvas Corner() {
    Canvas canvas = Canvas::ForMotif(128);
    const Shape fret = Area("M4 4 H96 L78 10 H10 V78 L4 96 Z") +
                       Line("M62 18 H32 V44 H18 V62 M18 18 V32 H44 V18 M18 18 H24", 3.5f);
    canvas.Draw(fret, {.fill = GoldLeaf(), .outline = 1, .bevel = 1.4f, .shadow = 2});
    return canvas;
}

Canvas Spinner(int frame) {
    Canvas canvas = Canvas::ForMotif(96);
    const float lead = static_cast<float>(frame) / kSpinnerFrames;
    for (int petal = 0; petal < kSpinnerPetals; ++petal) {
        const float place = static_cast<float>(petal) / kSpinnerPetals;
        // The petal at the lead is brightest and those behind it dim in turn. In frame 6 the lead
        // is 0.25: petal 3 gets 1, petal 2 gets 0.92, and petal 4, just ahead, gets 0.08. The
        // fraction wraps round, so the last frame runs on into the first.
        const float brightness = 1 - glm::fract(lead - place);
        canvas.Draw(
            Stroke("M50 5 Q50 18 50 33", 11).Turned(place * 360, kMiddle),
            {.fill = Mix(Darker(kDarkGold, 0.5f), Lighter(kGold, 0.4f), brightness), .outline = 1});
    }
    canvas.Draw(Star(kMiddle, kSpinnerPetals, 13, 7), {.fill = GoldLeaf(), .outline = 1});
    return canvas;
}

}  // namespace

SpriteRecipes Plates() {
    // Shared by three sprites, which slice the same well at 14 or at 20.
    const auto slot = [] { return Well(Hex(0x241912), kDarkGold); };
    const auto inset = [] { return Well(Hex(0x1b130e), Hex(0x4a3624)); };
    SpriteRecipes recipes = {
        {"ZARN/zarn_white", [] { return Plain(kWhite); }},
        {"ZARN/zarn_dim", [] { return Plain(Hex(0x0d0907).WithAlpha(0.78f)); }},
        {.path = "ZARN/zarn_grain", .paint = Grain, .tiles = true},
        {"ZARN/zarn_bevel", Bevel, {32, 32}},
        {"ZARN/zarn_plate_tint", TintedPlate, {32, 32}},
        {"ZARN/zarn_text_strip", TextStrip, {104, 16}},
        {"ZARN/zarn_card_light", CardLight, {44, 44}},
        {"ZARN/zarn_panel_wood", [] { return WoodPanel(36); }, {36, 36}},
        {"ZARN/zarn_panel_paper", PaperPanel, {52, 52}},
        {"ZARN/zarn_panel_slot", slot, {14, 14}},
        {"ZARN/zarn_plate_dark", [] { return Well(Hex(0x2e2420), kGold); }, {14, 14}},
        {"ZARN/zarn_plate_inner", inset, {14, 14}},
        {"ZARN_UI2/ui2_panel", [] { return WoodPanel(26); }, {26, 26}},
        {"ZARN_UI2/ui2_slot", slot, {20, 20}},
        {"ZARN_UI2/ui2_plaque", [] { return Board(480, 128, 64, Hex(0x35241a)); }},
        {"ZARN_UI3/ui3_title_plate", [] { return Board(320, 80, 54, kLacquer); }, {70, 22}},
        {"ZARN_UI3/ui3_card_frame", CardFrame, {44, 44}},
        {"Template/UI_ETCBAR", slot, {14, 14}},
        {"Template/BTN_BLK_TYPE_STATE", inset, {14, 14}},
    };
    // Adds the buttons after the plates, in the order of their table.
    AddButtons(recipes);
    return recipes;
}

SpriteRecipes Bars() {
    const auto gold = [] { return Fill(Hex(0xe8b23e)); };
    // Used twice: without a border, to be stretched whole, and with 30 pixels kept at either end.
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

SpriteRecipes Ornaments() {
    SpriteRecipes recipes = {
        // One world unit wide, as the effects that size them expect.
        {.path = "ZARN/zarn_fx_glow",
         .paint = [] { return Light(256, kWhite, Glow); },
         .pixelsPerUnit = 256},
        {.path = "ZARN/zarn_fx_ring",
         .paint = [] { return Light(256, kWhite, Halo); },
         .pixelsPerUnit = 256},
        {"ZARN/zarn_rays", [] { return Light(512, kWhite, Rays); }},
        {"ZARN/zarn_vignette", [] { return Light(256, kBlack, Vignette); }},
        {"ZARN/zarn_ring_normal", [] { return PortraitRing().Painted(256); }},
        {"ZARN/zarn_ring_ult", [] { return FlamingRing().Painted(256); }},
        {"ZARN/zarn_divider", Divider},
        {"ZARN/zarn_corner", Corner},
    };
    // Numbered 00 to 23 with two digits, so that sorting by name keeps the order of play.
    for (int frame = 0; frame < kSpinnerFrames; ++frame) {
        // `frame` is copied into the painter, which runs after the loop has ended.
        recipes.push_back(
            {fmt::format("Start/loading_{:02}", frame), [frame] { return Spinner(frame); }});
    }
    return recipes;
}

}  // namespace Orvessa::Keepwright::Content::Paint
