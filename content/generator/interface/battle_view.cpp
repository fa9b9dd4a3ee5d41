// The shots and spell areas of a battle in the flat view. Shots point to the right.
#include "content/generator/interface/tables.hpp"
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

// Thickness changes the shaft alone. The head's notch lies at 78 and the shaft runs on to 80, so
// no gap opens between them; the head is drawn last to cover that end.
Canvas Arrow(float thickness, Colour fletching) {
    Canvas canvas = Canvas::ForMotif(96);
    canvas.Draw(Stroke("M10 50 H80", thickness), {.fill = Hex(0xc9a064), .outline = 1.5f});
    canvas.Draw(Area("M4 39 H18 L28 50 L18 61 H4 L12 50 Z"), {.fill = fletching, .outline = 1.5f});
    canvas.Draw(Area("M74 41 L97 50 L74 59 L78 50 Z"), {.fill = Hex(0xe9eef2), .outline = 1.5f});
    return canvas;
}

// The outline is irregular and has no front, unlike the arrow's.
Canvas Stone() {
    Canvas canvas = Canvas::ForMotif(64);
    canvas.Draw(Area("M22 36 L44 18 L72 24 L84 52 L68 80 L36 82 L18 62 Z"),
                {.fill = Hex(0x8d8678), .outline = 4, .bevel = 6});
    return canvas;
}

Canvas Fireball() {
    Canvas canvas = Canvas::ForMotif(96);
    // The glow goes down first, beneath the flame. With radius 34 around x = 64 it reaches 98,
    // just inside the square of 100.
    canvas.Glow({64, 50}, Point{34}, Hex(0xff7a20).WithAlpha(0.8f));
    // Tail and head are added into one shape, so no seam or double edge shows where they meet.
    canvas.Draw(Area("M4 50 Q40 30 66 34 L66 66 Q40 70 4 50 Z") + Circle({66, 50}, 16),
                {.fill = Hex(0xff9a2a), .softness = 2});
    canvas.Draw(Circle({67, 50}, 10), {.fill = Hex(0xfff3b0), .softness = 2});
    return canvas;
}

/// A seal on the ground, seen from above: the scene squashes it.
Canvas SpellArea(const Shape& motif, Colour colour) {
    constexpr Point kCentre{50, 50};
    Canvas canvas = Canvas::ForMotif(384);
    // The colour is thin in the middle and dense at the rim, so that what stands in the area stays
    // visible.
    canvas.Fill(Circle(kCentre, 49),
                Radial({colour.WithAlpha(0.15f), colour.WithAlpha(0.25f), colour.WithAlpha(0.6f)}));
    canvas.Fill(Ring(kCentre, 48.5f, 1.4f) + Ring(kCentre, 40, 0.6f), kCream);
    // Twelve stars, 30 degrees apart. Their centres lie 50 - 5.8 = 44.2 from the middle, halfway
    // between the rings at 48.5 and 40.
    canvas.Fill(Star({50, 5.8f}, 4, 3, 1).Around(kCentre, 12), kCream);
    // Halving shrinks the motif towards the origin, and the move brings it back to the middle: 0
    // to 100 becomes 0 to 50, then 25 to 75.
    canvas.Fill(motif.Scaled(0.5f).Moved({25, 25}), kCream.WithAlpha(0.6f));
    return canvas;
}

/// It strikes the bottom edge.
Canvas Lightning() {
    Canvas canvas = Canvas::ForMotif(384);
    // One path serves both the blue halo and the white core, so they cannot drift apart. The side
    // branches start at corners of the main stroke.
    const auto bolt = [](float width) {
        return Stroke("M58 4 L48 26 L56 32 L44 56 L53 62 L50 90 M44 56 L34 68 M56 32 L66 46",
                      width);
    };
    // Centred on the bolt's foot at y = 90 and 10 high, the glow ends at the bottom edge.
    canvas.Glow({50, 90}, {24, 10}, Hex(0xcfe6ff));
    canvas.Draw(bolt(5), {.fill = Hex(0x7db4ff), .softness = 2});
    canvas.Fill(bolt(1.6f), kWhite);
    return canvas;
}

}  // namespace

// Areas differ in motif and colour alone; a new spell needs one more line here.
SpriteRecipes BattleView() {
    return {
        {"Battle/shot_arrow", [] { return Arrow(4, kCream); }},
        {"Battle/shot_bolt", [] { return Arrow(8, Hex(0xb8322a)); }},
        {"Battle/shot_stone", Stone},
        {"Battle/shot_fire", Fireball},
        {"Battle/area_lightning", [] { return SpellArea(Motif::Bolt(), Hex(0x5b8cff)); }},
        {"Battle/area_healing", [] { return SpellArea(Motif::Lotus(), Hex(0xffe066)); }},
        {"Battle/area_rage", [] { return SpellArea(Motif::Flame(), Hex(0xe8402c)); }},
        {"Battle/area_freeze", [] { return SpellArea(Motif::Snowflake(), Hex(0x9fe4ff)); }},
        {"Battle/area_invisibility", [] { return SpellArea(Motif::Cloud(), Hex(0x9a8cc8)); }},
        {"Battle/lightning", Lightning},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
