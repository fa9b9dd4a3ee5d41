/*
 * Paints the parts of two dragons in greys. A part is built from the back to the front, since what
 * is drawn later hides the roots of what came before. Hide gives the parts a shared dark line and
 * shading from top to bottom. The first set is left grey; the second goes through Gilded, which
 * recolours the finished picture and keeps its alpha.
 */
#include "content/generator/effects/formulas.hpp"
#include "content/generator/effects/tables.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

/// A part with a dark line around it, which reads as deep red.
Style Hide(Ramp shading) {
    return {.fill = Vertical(std::move(shading)), .outline = 2.5f, .outlineColour = Grey(0.06f)};
}

void DrawMane(Canvas& canvas) {
    // The locks are drawn one by one, so that each has a dark line against the others. The skull,
    // which Head paints later, hides where they start.
    for (const char* lock : {"M 100 112 Q 50 96 8 116", "M 104 100 Q 50 70 8 82",
                             "M 108 92 Q 70 52 22 50", "M 96 128 Q 50 120 10 146"}) {
        canvas.Draw(Stroke(lock, 28), Hide({Grey(0.5f), Grey(0.25f)}));
    }
    const Shape antlers = Stroke("M 128 84 Q 104 34 48 14", 14) +
                          Stroke("M 104 52 Q 108 28 96 8", 9) +
                          Stroke("M 142 80 Q 140 46 122 24", 10);
    canvas.Draw(antlers, Hide({Grey(1), Grey(0.7f)}));
}

void DrawJaws(Canvas& canvas) {
    canvas.Fill(Area("M 110 112 L 226 108 Q 196 126 214 144 L 110 140 Z"), Grey(0.02f));
    canvas.Fill(Stroke("M 140 128 Q 190 136 240 124", 8), Grey(0.36f));
    Shape fangs;
    // The upper fangs grow longer towards the snout, with tips at about 118, 122 and 126. The
    // lower ones have their roots near 144, where the jaw drawn after them covers the roots.
    for (const float x : {168.0f, 190.0f, 212.0f}) {
        fangs += Polygon({{x - 6, 108}, {x + 6, 108}, {x, 112 + (x - 130) / 6}});
        fangs += Polygon({{x - 14, 144}, {x - 4, 146}, {x - 8, 133}});
    }
    canvas.Fill(fangs, Grey(1));
    canvas.Draw(
        Area("M 84 124 Q 130 124 160 138 Q 196 146 218 138 Q 218 154 190 154 Q 120 156 84 150 Z"),
        Hide({Grey(0.6f), Grey(0.4f)}));
}

/// It faces right, and sits on the neck at its bottom left.
Canvas Head() {
    Canvas canvas(256, 160);
    DrawMane(canvas);
    DrawJaws(canvas);
    const Shape skull = Area(
        "M 30 156 Q 24 112 72 90 Q 104 62 140 68 Q 160 72 170 84 Q 196 90 212 80 Q 236 68 242 90 Q "
        "246 112 220 112 L 156 113 Q 128 116 122 134 Q 112 156 80 156 Z");
    canvas.Draw(skull, Hide({Grey(0.78f), Grey(0.55f), Grey(0.42f)}));
    canvas.Fill(Stroke("M 108 104 Q 84 122 100 146", 5) + Stroke("M 82 106 Q 58 126 72 150", 5) +
                    Stroke("M 172 98 Q 190 102 206 96", 4) + Circle({226, 90}, 4),
                Grey(0.15f));
    canvas.Draw(Area("M 126 86 Q 146 80 160 96 Q 138 104 126 86 Z"), Hide({Grey(1), Grey(1)}));
    canvas.Fill(Ellipse({145, 92}, {3, 6}), Grey(0));
    canvas.Draw(Stroke("M 166 90 Q 140 66 100 72", 10), Hide({Grey(0.95f), Grey(0.75f)}));
    canvas.Fill(
        Stroke("M 232 82 C 256 40 206 62 186 30", 5) + Stroke("M 216 80 C 214 56 176 70 160 48", 4),
        Grey(0.9f));
    return canvas;
}

/// It repeats along its length. The head is to the left, and the back at the bottom.
Canvas Body() {
    constexpr float kScale = 16;
    Canvas canvas(256, 80);
    Shape spines;
    Shape scales;
    Shape plates;
    // Starts two scales left of the canvas and runs to its right edge, so that what reaches over
    // one border is there at the other too. The pattern repeats without a seam because 256 is a
    // whole number of scales, 16; another kScale has to divide 256 as well.
    for (float x = -2 * kScale; x <= 256; x += kScale) {
        spines += Polygon({{x, 62}, {x + 20, 77}, {x + kScale, 62}});
        plates += Line({{x, 11}, {x + 2, 25}}, 1.5f);
        for (const Point row : {Point(0, 26), Point(kScale / 2, 39), Point(0, 52)}) {
            const Point top = row + Point(x, 0);
            scales += Line(Curve(top, top + Point(16, 6.5f), top + Point(0, 13)), 1.8f);
        }
    }
    canvas.Fill(spines, Grey(0.3f));
    // Reaches 20 pixels past both ends, so that the dark line there falls outside the canvas and
    // does not show where two copies meet. It also covers the spines from 62 to 65, so they seem
    // to grow out of the back.
    canvas.Draw(Rectangle({-20, 10, 276, 65}),
                Hide({Grey(0.95f), Grey(0.7f), Grey(0.62f), Grey(0.48f), Grey(0.34f)}));
    canvas.Fill(plates + Line({{-8, 25}, {264, 25}}, 1.5f), Grey(0.45f));
    canvas.Fill(scales, Grey(0.22f));
    return canvas;
}

/// The hip is at the left.
Canvas Claw() {
    Canvas canvas = Canvas::ForMotif(128);
    const Shape talons = Stroke("M 60 52 Q 82 26 96 42", 10) + Stroke("M 60 54 Q 90 50 94 70", 10) +
                         Stroke("M 58 54 Q 78 70 70 90", 10);
    canvas.Draw(talons, Hide({Grey(1), Grey(0.8f)}));
    canvas.Draw(Area("M 5 28 Q 26 26 36 46 L 64 45 Q 74 54 64 62 L 30 64 Q 20 52 5 48 Z"),
                Hide({Grey(0.65f), Grey(0.4f)}));
    return canvas;
}

/// A head with a throat, for a neck that comes from behind.
Canvas HeadWithThroat() {
    Canvas canvas(256, 192);
    canvas.Draw(Area("M 6 104 Q 60 78 130 120 Q 196 140 218 152 Q 200 172 150 172 Q 96 190 52 178 "
                     "Q 8 160 6 104 Z"),
                Hide({Grey(0.55f), Grey(0.4f), Grey(0.2f)}));
    // Placed at its own size in the upper 160 of the 192 rows. The throat, drawn before, lies
    // behind it and shows below.
    canvas.Place(Head(), {0, 0, 256, 160});
    return canvas;
}

/// One link of a body that is made of many. The head is to the right, and the back at the top.
Canvas Link() {
    Canvas canvas(160, 112);
    canvas.Draw(Area("M 52 36 Q 44 14 12 4 Q 66 0 108 34 Z"), Hide({Grey(0.7f), Grey(0.35f)}));
    canvas.Draw(Ellipse({80, 64}, {74, 38}), Hide({Grey(0.55f), Grey(0.4f), Grey(0.2f)}));
    Shape scales;
    // The curves bow to the left, away from the head. In Body the head is at the other end, and
    // they bow to the right.
    for (const Point row : {Point(34, 40), Point(24, 54), Point(34, 68)}) {
        for (float x = 0; x <= 80; x += 20) {
            const Point top = row + Point(x, 0);
            scales += Line(Curve(top, top + Point(-18, 7), top + Point(0, 14)), 2);
        }
    }
    canvas.Fill(scales, Grey(0.95f));
    return canvas;
}

Canvas Plumes(std::initializer_list<const char*> paths) {
    Canvas canvas = Canvas::ForMotif(128);
    // Later plumes lie over earlier ones, so both tails list the middle plume last.
    for (const char* plume : paths) {
        canvas.Draw(Stroke(plume, 20), Hide({Grey(0.75f), Grey(0.35f)}));
    }
    return canvas;
}

Canvas Tail() {
    return Plumes({"M 96 50 Q 50 50 20 16", "M 96 50 Q 50 52 20 84", "M 96 50 Q 50 44 4 52"});
}

Canvas TailToTheRight() {
    // The paths of Tail with x turned into 100 - x: 96 becomes 4, and 20 becomes 80. A change to
    // one has to be made in the other by hand if they are to match.
    return Plumes({"M 4 50 Q 50 50 80 16", "M 4 50 Q 50 52 80 84", "M 4 50 Q 50 44 96 52"});
}

/// Turns brightness into gold that stays golden as light over sunlit grass, where parts overlap.
Canvas Gilded(const Canvas& grey) {
    const Ramp gold = {kBlack, Hex(0x4a1c06), Hex(0x8c4a0c), Hex(0xd8902c)};
    Canvas gilded(grey.Width(), grey.Height());
    gilded.Cover(Brush([&](Point at, const Box& /*bounds*/) {
        // Greys have equal channels, so red alone tells the brightness. The new canvas is measured
        // in pixels, so the point needs no scaling, even for the tail, which was drawn in units of
        // 100.
        const Colour pixel = grey.Pixel(static_cast<int>(at.x), static_cast<int>(at.y));
        return Sample(gold, pixel.r).WithAlpha(pixel.a);
    }));
    return gilded;
}

}  // namespace

SpriteRecipes DragonParts() {
    return {
        {.path = "ZARN_VFX/dragon_head", .paint = Head},
        {.path = "ZARN_VFX/dragon_body", .paint = Body, .tiles = true},
        {.path = "ZARN_VFX/dragon_claw", .paint = Claw},
        {.path = "ZARN_VFX/dragon_tail", .paint = Tail},
        // Of a dragon that flies in links.
        {.path = "ZARN_FX/TEMP_AI_ART_dragon_head",
         .paint = [] { return Gilded(HeadWithThroat()); }},
        {.path = "ZARN_FX/TEMP_AI_ART_dragon_body", .paint = [] { return Gilded(Link()); }},
        {.path = "ZARN_FX/TEMP_AI_ART_dragon_tail",
         .paint = [] { return Gilded(TailToTheRight()); }},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
