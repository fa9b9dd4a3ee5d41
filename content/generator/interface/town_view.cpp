// The land round a town in the flat view, and the marks that its buildings wear.
#include "content/generator/interface/tables.hpp"
#include "content/generator/kit/paint/noise.hpp"
#include "core/random.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr float kTownCells = 45;
constexpr float kMarginCells = 3;

/// A lighter lawn over the grass, inside a trodden path.
Canvas Meadow() {
    Canvas canvas(1632, 816);
    const auto square = [&](float cellsBeyondTown, float rounding) {
        const float cell = 1 / (kTownCells + 2 * kMarginCells);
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
    Random random(5);
    const Shape tuft = Stroke("M-1 0 Q-2 -6 -7 -9 M0 0 Q0 -7 1 -13 M1 0 Q3 -6 7 -9", 3.2f);
    const Point half = canvas.Frame().Centre();
    for (int row = 0; row < kRows; ++row) {
        for (int column = 0; column < kRows; ++column) {
            const Point cell = 0.11f + 0.8f * Point{row, column} / float{kRows - 1};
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

}  // namespace Orvessa::Keepwright::Content::Paint
