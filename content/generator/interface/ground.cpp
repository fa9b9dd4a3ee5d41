// What the flat view of a town stands on.
#include "content/generator/interface/tables.hpp"
#include "content/generator/kit/paint/noise.hpp"
#include "core/random.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr int kTile = 512;
constexpr int kGridCells = 45;  ///< along each side of a town

/// Paints a figure again wherever it runs over an edge, so that the tile repeats without a seam.
void FillWrapped(Canvas& canvas, const Shape& shape, const Brush& brush) {
    for (const int x : {-kTile, 0, kTile}) {
        for (const int y : {-kTile, 0, kTile}) {
            const Shape copy = shape.Moved({x, y});
            const Box bounds = copy.Bounds();
            // Of the nine copies, those wholly outside are skipped. A dot from 510 to 515 is
            // painted there and again from -2 to 3.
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
        // The tile spans 512 * 4 / 512 = 4 units of noise, equal to its period, so opposite edges
        // match. Change both fours together.
        return 0.5f + 0.55f * Noise(at * (4.0f / kTile), {.octaves = 5, .period = 4});
    };
    Canvas canvas(kTile, kTile);
    canvas.Cover(Brush([&](Point at, const Box&) { return Sample(greens, lushness(at)); }));

    // The fixed seed gives the same grass on each run. An extra draw anywhere shifts the places
    // and colours that follow.
    Random random(3);
    // Braces fix the order of the two draws, x before y; a call with parentheses would leave it
    // open.
    const auto anywhere = [&] { return Point{random.Value(), random.Value()} * float{kTile}; };
    const Shape tuft = Stroke("M-1 0 Q-2 -4 -5 -6 M0 0 Q0 -5 1 -9 M1 0 Q3 -4 6 -5", 1.8f);
    for (int i = 0; i < 1500; ++i) {
        const Point at = anywhere();
        // The colour starts from the ground's own shade at that spot, so tufts stand out a little
        // without hiding the patches.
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
    // 45 cells need 46 lines each way, hence `<=`. A cell comes out 1440 / 45 = 32 wide and 720 /
    // 45 = 16 high.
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
    // The margin of 0.01 is a share of the plot's side, since the shape is still in the unit
    // square here.
    const Shape plot = OnDiamond(Rectangle({0.01f, 0.01f, 0.99f, 0.99f}, 0.06f), canvas);
    canvas.Draw(plot, {.fill = Grained(Hex(0xeeeeee), 0.07f, {14, 7}), .softness = 1.5f});
    return canvas;
}

}  // namespace

// Maps the unit square to a diamond that fills the canvas. On 256 by 128, (0, 0) goes to the top
// (128, 0), (1, 0) to the right (256, 64), (0, 1) to the left (0, 64) and (1, 1) to the bottom
// (128, 128).
Shape OnDiamond(const Shape& shape, const Canvas& canvas) {
    const Point half = canvas.Frame().Centre();
    return shape.Mapped([half](Point at) { return half * Point{1 + at.x - at.y, at.x + at.y}; });
}

SpriteRecipes Ground() {
    return {
        {.path = "ZARN/zarn_ground", .paint = Grass, .tiles = true},
        {"ZARN/zarn_grid", Grid},
        {"ZARN/zarn_basetile", Plot},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
