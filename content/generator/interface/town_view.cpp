/*
 * Paints the ground, markers, shots and spell areas of the town and battle scenes, and lists them
 * in three tables that pair a sprite path with a function. Building a table paints nothing; each
 * function makes and returns its own canvas when called. Fields, footprints and the grid are laid
 * out on a unit square and carried to the screen by OnDiamond, while shots and spell areas are
 * drawn in motif units from 0 to 100. Scattered details come from generators with fixed seeds, so
 * the order of the random calls is part of the picture.
 */
#include "content/generator/interface/tables.hpp"
#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/kit/paint/motifs.hpp"
#include "core/random.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

// ---- The land round a town, and the marks that its buildings wear

constexpr float kTownCells = 45;
// With the margin on both sides the meadow is 51 cells wide, so its 1632 by 816 canvas gives 32 by
// 16 pixels a cell, the same as Grid. Canvas size, margin and both counts of 45 must change
// together.
constexpr float kMarginCells = 3;

/// A lighter lawn over the grass, inside a trodden path.
Canvas Meadow() {
    Canvas canvas(1632, 816);
    const auto square = [&](float cellsBeyondTown, float rounding) {
        const float cell = 1 / (kTownCells + 2 * kMarginCells);
        // A size in cells beyond the town becomes an inset from the canvas edge: 0.3 gives 2.7 /
        // 51, about 0.053, and 3 would reach the edge.
        const Box box = Box{0, 0, 1, 1}.Inset((kMarginCells - cellsBeyondTown) * cell);
        return OnDiamond(Rectangle(box, rounding * cell), canvas);
    };
    const Brush lawn([](Point at, const Box&) {
        return Hex(0xbcd46a).WithAlpha(0.26f + 0.2f * Noise(at / Point{90, 45}, {.octaves = 3}));
    });
    canvas.Draw(square(0.3f, 0.6f), {.fill = lawn, .softness = 3});
    const Shape path = square(2.1f, 2.4f) - square(0.7f, 1);
    canvas.Draw(path,
                {.fill = Grained(Hex(0xc4a56a).WithAlpha(0.9f), 0.12f, {9, 5}), .softness = 2.5f});
    return canvas;
}

/// A flooded field inside its dykes, with rows of rice.
Canvas Paddy(Colour water, Colour rice, float height) {
    constexpr int kRows = 13;
    Canvas canvas(640, 320);
    canvas.Fill(OnDiamond(Rectangle({0, 0, 1, 1}, 0.02f), canvas),
                Grained(Hex(0x8c8a48), 0.16f, {12, 6}));
    canvas.Draw(OnDiamond(Rectangle(Box{0, 0, 1, 1}.Inset(0.04f), 0.05f), canvas),
                {.fill = Grained(water, 0.08f, {70, 16}),
                 .outline = 2,
                 .outlineColour = Hex(0x66582f),
                 .bevel = -4});
    // The seed is fixed, so the three paddies of TownView get the same pattern of heights and
    // differ only in scale and colour.
    Random random(5);
    const Shape tuft = Stroke("M-1 0 Q-2 -6 -7 -9 M0 0 Q0 -7 1 -13 M1 0 Q3 -6 7 -9", 3.2f);
    const Point half = canvas.Frame().Centre();
    // Both indices lead down the screen, so a tuft is painted after the ones right behind it.
    for (int row = 0; row < kRows; ++row) {
        for (int column = 0; column < kRows; ++column) {
            const Point cell = 0.11f + 0.8f * Point{row, column} / float{kRows - 1};
            // This is the mapping of OnDiamond, applied to the root alone: the tuft itself must
            // stay upright and unsquashed. The first root falls at {320, 35.2}, the last at {320,
            // 291.2}.
            const Point at = half * Point{1 + cell.x - cell.y, cell.x + cell.y};
            canvas.Fill(tuft.Scaled(height * random.Range(0.85f, 1.15f)).Moved(at),
                        Vertical({rice, Hex(0x4b7d2c)}));
        }
    }
    return canvas;
}

/// White, to be tinted green or red.
Canvas Base() {
    Canvas canvas(512, 256);
    const Shape plot = OnDiamond(Rectangle(Box{0, 0, 1, 1}.Inset(0.02f), 0.04f), canvas);
    canvas.Fill(plot, Hex(0xd0d0d0).WithAlpha(0.62f));
    canvas.Fill(plot.Stroked(6), kWhite);
    return canvas;
}

/// Gilt brackets round the corners of a footprint.
Canvas Selection() {
    Canvas canvas(512, 256);
    const Shape corner = Area("M0.04 0.04 H0.3 V0.09 H0.09 V0.3 H0.04 Z");
    canvas.Fill(OnDiamond(Rectangle(Box{0, 0, 1, 1}.Inset(0.05f)), canvas), kCream.WithAlpha(0.3f));
    // The quarter turns are made on the square, before mapping; on the 2:1 diamond they would no
    // longer fit the corners.
    canvas.Draw(OnDiamond(corner.Around({0.5f, 0.5f}, 4), canvas),
                {.fill = Hex(0xffdf78), .outline = 2.5f});
    return canvas;
}

Canvas Range() {
    constexpr Point kCentre{512, 512};
    Canvas canvas(1024, 1024);
    const Colour clear = kWhite.WithAlpha(0.04f);
    canvas.Fill(Circle(kCentre, 510), Radial({clear, clear, clear, clear, kWhite.WithAlpha(0.2f)}));
    canvas.Fill(Ring(kCentre, 508, 5), kWhite.WithAlpha(0.9f));
    return canvas;
}

/// Sparkles over a boosted mine.
Canvas Boost() {
    Canvas canvas = Canvas::ForMotif(256);
    const std::pair<Point, float> sparkles[] = {{{16, 60}, 7},  {{30, 28}, 9}, {{52, 12}, 6},
                                                {{72, 32}, 10}, {{86, 62}, 6}, {{50, 52}, 5}};
    for (const auto& [at, radius] : sparkles) {
        canvas.Glow(at, Point{radius * 1.2f}, Hex(0xffd75a).WithAlpha(0.7f));
        canvas.Fill(Star(at, 4, radius, radius / 4), Hex(0xffefa8));
    }
    return canvas;
}

// ---- What a town stands on

constexpr int kTile = 512;
constexpr int kGridCells = 45;  ///< along each side of a town

/// Paints a figure again wherever it runs over an edge, so that the tile repeats without a seam.
void FillWrapped(Canvas& canvas, const Shape& shape, const Brush& brush) {
    // A figure over a corner is painted up to four times. Shifts go one tile each way, so a figure
    // must not reach farther than that beyond the tile. For a tuft spanning x 504 to 518, the copy
    // at -512 spans -8 to 6 and completes the left edge.
    for (const int x : {-kTile, 0, kTile}) {
        for (const int y : {-kTile, 0, kTile}) {
            const Shape copy = shape.Moved({x, y});
            const Box bounds = copy.Bounds();
            if (bounds.right > 0 && bounds.bottom > 0 && bounds.left < kTile &&
                bounds.top < kTile) {
                canvas.Fill(copy, brush);
            }
        }
    }
}

Canvas Grass() {
    const Ramp greens = {Hex(0x527f33), Hex(0x67963b), Hex(0x7aa644), Hex(0x93b350)};
    const auto lushness = [](Point at) {
        // The tile spans 4 noise units and the noise repeats after 4, so opposite edges meet; both
        // numbers must change together.
        return 0.5f + 0.55f * Noise(at * (4.0f / kTile), {.octaves = 5, .period = 4});
    };
    Canvas canvas(kTile, kTile);
    canvas.Cover(Brush([&](Point at, const Box&) { return Sample(greens, lushness(at)); }));

    Random random(3);
    const auto anywhere = [&] { return Point{random.Value(), random.Value()} * float{kTile}; };
    const Shape tuft = Stroke("M-1 0 Q-2 -4 -5 -6 M0 0 Q0 -5 1 -9 M1 0 Q3 -4 6 -5", 1.8f);
    for (int i = 0; i < 1500; ++i) {
        const Point at = anywhere();
        // The colour is chosen once, before wrapping, so that the copies of a tuft match across
        // the seam.
        const Colour colour = Sample(greens, lushness(at) + random.Range(-0.3f, 0.35f));
        FillWrapped(canvas, tuft.Scaled(random.Range(0.6f, 1.2f)).Moved(at), colour);
    }
    for (int i = 0; i < 26; ++i) {
        FillWrapped(canvas, Ellipse(anywhere(), {1.7f, 1.2f}), i % 2 ? kCream : Hex(0xf0d860));
    }
    return canvas;
}

Canvas Grid() {
    Canvas canvas(1440, 720);
    Shape lines;
    // Both ends are included: 46 lines each way close 45 cells.
    for (int i = 0; i <= kGridCells; ++i) {
        const float at = static_cast<float>(i) / kGridCells;
        lines += Line({{at, 0}, {at, 1}}, 1) + Line({{0, at}, {1, at}}, 1);
    }
    canvas.Fill(OnDiamond(lines, canvas), kWhite);
    return canvas;
}

/// Pale, to be tinted: earth under a building, green or red while one is placed.
Canvas Plot() {
    Canvas canvas(256, 128);
    const Shape plot = OnDiamond(Rectangle({0.01f, 0.01f, 0.99f, 0.99f}, 0.06f), canvas);
    canvas.Draw(plot, {.fill = Grained(Hex(0xeeeeee), 0.07f, {14, 7}), .softness = 1.5f});
    return canvas;
}

// ---- The shots and spell areas of a battle. Shots point to the right

Canvas Arrow(float thickness, Colour fletching) {
    Canvas canvas = Canvas::ForMotif(96);
    // The shaft ends at x = 80, under the head, whose notch is at 78, so no gap shows.
    canvas.Draw(Stroke("M10 50 H80", thickness), {.fill = Hex(0xc9a064), .outline = 1.5f});
    canvas.Draw(Area("M4 39 H18 L28 50 L18 61 H4 L12 50 Z"), {.fill = fletching, .outline = 1.5f});
    canvas.Draw(Area("M74 41 L97 50 L74 59 L78 50 Z"), {.fill = Hex(0xe9eef2), .outline = 1.5f});
    return canvas;
}

Canvas Stone() {
    Canvas canvas = Canvas::ForMotif(64);
    canvas.Draw(Area("M22 36 L44 18 L72 24 L84 52 L68 80 L36 82 L18 62 Z"),
                {.fill = Hex(0x8d8678), .outline = 4, .bevel = 6});
    return canvas;
}

Canvas Fireball() {
    Canvas canvas = Canvas::ForMotif(96);
    canvas.Glow({64, 50}, Point{34}, Hex(0xff7a20).WithAlpha(0.8f));
    // At x = 66 the tail reaches from y = 34 to 66, just the width of the disc, so the two join
    // smoothly.
    canvas.Draw(Area("M4 50 Q40 30 66 34 L66 66 Q40 70 4 50 Z") + Circle({66, 50}, 16),
                {.fill = Hex(0xff9a2a), .softness = 2});
    canvas.Draw(Circle({67, 50}, 10), {.fill = Hex(0xfff3b0), .softness = 2});
    return canvas;
}

/// A seal on the ground, seen from above: the scene squashes it.
Canvas SpellArea(const Shape& motif, Colour colour) {
    constexpr Point kCentre{50, 50};
    Canvas canvas = Canvas::ForMotif(384);
    canvas.Fill(Circle(kCentre, 49),
                Radial({colour.WithAlpha(0.15f), colour.WithAlpha(0.25f), colour.WithAlpha(0.6f)}));
    canvas.Fill(Ring(kCentre, 48.5f, 1.4f) + Ring(kCentre, 40, 0.6f), kCream);
    // The stars sit 44.2 from the centre and reach 3 either way, which fits between the rings at
    // 40 and 48.5.
    canvas.Fill(Star({50, 5.8f}, 4, 3, 1).Around(kCentre, 12), kCream);
    // Halving first and moving second centres the motif on 25 to 75; in the other order the offset
    // would be halved too.
    canvas.Fill(motif.Scaled(0.5f).Moved({25, 25}), kCream.WithAlpha(0.6f));
    return canvas;
}

/// It strikes the bottom edge.
Canvas Lightning() {
    Canvas canvas = Canvas::ForMotif(384);
    const auto bolt = [](float width) {
        return Stroke("M58 4 L48 26 L56 32 L44 56 L53 62 L50 90 M44 56 L34 68 M56 32 L66 46",
                      width);
    };
    canvas.Glow({50, 90}, {24, 10}, Hex(0xcfe6ff));
    canvas.Draw(bolt(5), {.fill = Hex(0x7db4ff), .softness = 2});
    canvas.Fill(bolt(1.6f), kWhite);
    return canvas;
}

}  // namespace

SpriteRecipes TownView() {
    return {
        {"Town/meadow", Meadow},
        {"Town/paddy_0", [] { return Paddy(Hex(0x7fb0a8), Hex(0x8fcf52), 0.8f); }},
        {"Town/paddy_1", [] { return Paddy(Hex(0x5d9655), Hex(0xa5d94e), 1.5f); }},
        {"Town/paddy_2", [] { return Paddy(Hex(0xa89c44), Hex(0xf5d65c), 1.7f); }},
        {"Town/base", Base},
        {"Town/select", Selection},
        {"Town/range", Range},
        {"Town/boost", Boost},
    };
}

Shape OnDiamond(const Shape& shape, const Canvas& canvas) {
    // {0, 0} goes to the top corner, {1, 0} to the right, {0, 1} to the left and {1, 1} to the
    // bottom, so the unit square just fills the canvas. The canvas sets the proportions: one twice
    // as wide as high gives 2:1 cells.
    const Point half = canvas.Frame().Centre();
    return shape.Mapped([half](Point at) { return half * Point{1 + at.x - at.y, at.x + at.y}; });
}

// Only the grass is marked as tiling, as it alone is painted with wrapped edges.
SpriteRecipes Ground() {
    return {
        {.path = "ZARN/zarn_ground", .paint = Grass, .tiles = true},
        {"ZARN/zarn_grid", Grid},
        {"ZARN/zarn_basetile", Plot},
    };
}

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
