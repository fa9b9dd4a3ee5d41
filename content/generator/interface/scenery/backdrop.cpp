/*
 * Paints a river valley at sunset on a single canvas, from the farthest layer to the nearest.
 * Backdrop calls the steps in order: sky, hills and far bank, then the water, then the fields,
 * boat, animals and bamboo. The order matters beyond what covers what, because the water is made
 * from the pixels already painted above the shore. Anything to be reflected must be drawn before
 * DrawWater, and what comes later needs its own reflection, as the boat has. Many places are
 * measured from the shore, the first dyke or the sun, so moving one of these shifts several steps.
 */
#include "content/generator/interface/scenery/backdrop.hpp"

#include <cmath>

#include <glm/common.hpp>

#include "content/generator/interface/scenery/nature.hpp"
#include "content/generator/interface/scenery/village.hpp"
#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint::Scenery {
namespace {

constexpr float kWidth = 1920;
constexpr float kHeight = 1080;
constexpr float kShore = 716;  ///< where the far bank meets the river
constexpr float kPaddies = 868;
// Also decides where the hedge dips and which way the cross dykes fan out.
constexpr Point kSun = {745, 520};
constexpr Colour kHaze = Hex(0xf7a878);
constexpr Colour kNight = Hex(0x111620);

void DrawSky(Canvas& canvas) {
    const Shape sky = Rectangle({0, 0, kWidth, kShore});
    canvas.Fill(sky, Vertical({Hex(0x1f2450), Hex(0x3f3566), Hex(0x7e4a74), Hex(0xcb6a68),
                               Hex(0xf59a62), Hex(0xffc67c), Hex(0xffd896)}));
    canvas.Glow(kSun, {820, 400}, Hex(0xffa850).WithAlpha(0.75f));
    canvas.Draw(Circle(kSun, 66),
                {.fill = Vertical({Hex(0xfffbe0), Hex(0xffe6a0)}), .softness = 3});
    canvas.Glow(kSun, {220, 220}, Hex(0xffe0a0).WithAlpha(0.9f));

    // Clouds come after the sun and can veil it. They fade out between y 400 and 520, so they thin
    // across the upper half of its disc, which starts at 454.
    canvas.Fill(
        Rectangle({0, 0, kWidth, 520}), Brush([](Point at, const Box&) {
            // Cells of 420 by 52 make clouds about eight times as wide as high. The share of x
            // tilts them, so they climb some 77 pixels from left to right.
            const Point place{at.x / 420, (at.y + at.x * 0.04f) / 52};
            const float density = Noise(place, {.octaves = 5, .seed = 4});
            // The low sun lights a cloud from beneath, where it thins downwards.
            const float lit = density - Noise(place + Point{0, 0.22f}, {.octaves = 3, .seed = 4});
            const Colour body = Sample({Hex(0x35305e), Hex(0x80486e), Hex(0xe88468)}, at.y / 480);
            const Colour rim = Sample({Hex(0x9a5a80), Hex(0xf88e70), Hex(0xffe0a0)}, at.y / 480);
            const float opacity =
                glm::smoothstep(0.05f, 0.4f, density) * (1 - glm::smoothstep(400.0f, 520.0f, at.y));
            return Mix(body, rim, glm::smoothstep(-0.1f, 0.25f, lit)).WithAlpha(opacity * 0.8f);
        }));
}

void DrawHills(Canvas& canvas) {
    const struct {
        std::vector<Peak> peaks;
        Colour top;
        float crags;
    } ranges[] = {
        {{{90, 250, 90},
          {370, 270, 70},
          {560, 200, 60},
          {690, 128, 60},
          {850, 170, 50},
          {960, 235, 62},
          {1150, 290, 75},
          {1500, 260, 90},
          {1800, 300, 80}},
         Hex(0xcf7c7c),
         0.02f},
        {{{250, 345, 82},
          {470, 262, 66},
          {590, 130, 50},
          {930, 120, 52},
          {1060, 240, 66},
          {1620, 380, 90},
          {1850, 290, 80}},
         Hex(0x8c5674),
         0.07f},
        {{{40, 440, 115},
          {190, 270, 70},
          {370, 185, 72},
          {1180, 170, 70},
          {1560, 230, 80},
          {1790, 455, 110}},
         Hex(0x463a5c),
         0.15f},
    };
    // From the farthest range to the nearest. The crags grow from 0.02 to 0.15, as more detail
    // shows close by.
    for (const auto& range : ranges) {
        const Shape hills = KarstRange(range.peaks, {-40, 0, kWidth + 40, kShore});
        // Ends in 62 per cent haze, so the foot of each range pales before the darker one in front
        // of it.
        const Ramp mist = {range.top, Mix(range.top, kHaze, 0.1f), Mix(range.top, kHaze, 0.62f)};
        // The same hills two pixels higher. The next fill covers all but a thin bright rim along
        // the ridge.
        canvas.Fill(hills.Moved({0, -2}), Mix(range.top, kHaze, 0.6f));
        // The mist runs between fixed heights, not over each range's own box, so it lies level
        // across the three.
        canvas.Fill(hills,
                    Grained(Linear({0, 380}, {0, kShore - 20}, mist), range.crags, {20, 46}));
    }
    canvas.Glow(kSun + Point{0, 110}, {520, 130}, Hex(0xffb060).WithAlpha(0.45f));
}

void DrawTree(Canvas& canvas, Point crown, Point radii, Random& random) {
    canvas.Fill(Foliage(crown, radii, 8, random), Vertical({Hex(0x3a3c48), Hex(0x232434)}));
    for (int bough = 0; bough < 5; ++bough) {
        // Five boughs fan out from -96 to 96 degrees, on an ellipse at 0.55 of the crown's radii.
        const Point at = crown + Polar({0, 0}, bough * 48.0f - 96, 0.55f) * radii;
        const Shape leaves = Foliage(at, radii * 0.42f, 5, random);
        // Fades to nothing at the bottom, so each bough melts into the dark mass behind it.
        canvas.Fill(leaves, Vertical({Hex(0x8a7450), Hex(0x43464a), Hex(0x2c2e3c).WithAlpha(0)}));
    }
}

void DrawBanyan(Canvas& canvas, Point foot, Random& random) {
    Shape wood = Area("M-34 0 Q-10 -30 -16 -62 L-70 -104 L0 -82 L64 -108 L16 -60 Q12 -24 40 0 Z");
    // Roots that hang from the boughs to the ground. Their upper ends, at -100, are hidden by the
    // crowns painted afterwards.
    for (const float x : {-92.0f, -70.0f, -52.0f, 48.0f, 66.0f, 96.0f}) {
        wood += Line(Curve({x, -100}, {x + 5, -50}, {x - 2, 0}), 2.2f);
    }
    canvas.Fill(wood.Moved(foot), Hex(0x281c2a));
    DrawTree(canvas, foot + Point{-72, -112}, {72, 34}, random);
    DrawTree(canvas, foot + Point{74, -116}, {70, 34}, random);
    DrawTree(canvas, foot + Point{0, -146}, {92, 44}, random);
}

void DrawFarBank(Canvas& canvas, Random& random) {
    for (float x = 0; x < kWidth; x += 34) {
        // The hedge dips in front of the sun, to let its light onto the water.
        const float height =
            glm::mix(7.0f, 36.0f, glm::smoothstep(60.0f, 300.0f, std::abs(x - kSun.x)));
        const Point radii{40, height * random.Range(0.7f, 1.3f)};
        // The ellipse closes the space under the leaves. Its lower half falls below the shore,
        // where the water is painted later.
        canvas.Fill(Foliage({x, kShore - radii.y}, radii, 5, random) +
                        Ellipse({x, kShore}, radii * Point{0.9f, 1.7f}),
                    Hex(0x68465c));
    }
    const struct {
        float x, height, lean;
    } palms[] = {{452, 170, -8}, {478, 138, 10}, {596, 120, 6}, {985, 176, -10}, {1012, 132, 6}};
    for (const auto& palm : palms) {
        canvas.Fill(Palm({palm.x, kShore}, palm.height, palm.lean), Hex(0x35283e));
    }
    DrawBanyan(canvas, {270, kShore - 6}, random);
    DrawTree(canvas, {1660, 606}, {100, 52}, random);
    DrawHouse(canvas, {545, kShore - 10}, 0.8f);
    DrawHouse(canvas, {430, kShore - 6}, 1.05f);
    DrawHouse(canvas, {632, kShore - 6}, 0.62f);
    DrawHouse(canvas, {945, kShore - 6}, 0.85f);
    DrawCitadel(canvas, {1370, kShore - 6});
    // Painted after the buildings to cover their feet, which stand at 706 to 710. It runs one
    // pixel past the shore, so no gap opens at the waterline.
    canvas.Fill(Rectangle({0, kShore - 7, kWidth, kShore + 1}), Hex(0x33263a));
    for (const float x : {1040.0f, 1105.0f, 1640.0f, 1730.0f, 1820.0f, 140.0f}) {
        DrawTree(canvas, {x, kShore - 18}, {44, 18}, random);
    }
}

/// Everything above the shore again, upside down, rippled and darkening towards the viewer.
void DrawWater(Canvas& canvas) {
    canvas.Fill(Rectangle({0, kShore, kWidth, kHeight}), Brush([&](Point at, const Box&) {
                    const float depth = at.y - kShore;
                    const float nearness = depth / (kHeight - kShore);
                    // The square root packs the ripples tightly at the far shore and spreads them
                    // towards the viewer. The depth isn't negative, since the rectangle starts at
                    // the shore.
                    const float ripple =
                        Noise({at.x / (50 + depth * 0.3f), std::sqrt(depth) * 5.5f});
                    // Reads only rows above the shore, so the fill doesn't feed on its own output.
                    // A depth of 100 without ripple reads row 716 - 2 - 135 = 579. The factor of
                    // 1.35 squeezes the reflection, and at the bottom edge it reads about row 223,
                    // still inside the picture.
                    const Colour mirrored = canvas.Pixel(
                        static_cast<int>(at.x + ripple * (5 + depth * 0.12f)),
                        static_cast<int>(kShore - 2 - depth * (1.35f + ripple * 0.09f)));
                    const Colour warm{mirrored.r, mirrored.g * 0.93f, mirrored.b * 0.8f};
                    const Colour dusky = Mix(warm, Hex(0x4a2c60), 0.1f + ripple * 0.1f);
                    return Mix(dusky, Hex(0x3a2444), nearness * 0.35f);
                }));
}

/// The height at `x` of the dyke that is `row` fields from the river.
float DykeY(float x, float row) {
    // Rows 0 to 3 centre on 868, 915, 988 and 1087, so the fields widen towards the viewer. Row 3
    // is needed as the near side of the last field and lies mostly below the picture.
    return kPaddies + row * (34 + row * 13) +
           (8 + row * 5) * std::sin(x / (300 + row * 60) + row * 1.9f);
}

Shape Seedling(Point foot, float size, Random& random) {
    Shape blades;
    for (const float lean : {-0.45f, -0.15f, 0.12f, 0.5f}) {
        const Point tip = foot + Point{lean, -random.Range(0.7f, 1.1f)} * size;
        blades += Stroke(Curve(foot, foot - Point{0, size * 0.6f}, tip), size * 0.12f);
    }
    return blades;
}

void DrawPaddies(Canvas& canvas, Random& random) {
    for (float row = 0; row < 3; ++row) {
        const Colour green = Mix(Hex(0x4a5a34), Hex(0x1c3026), row / 2);
        Polyline dyke;
        // Starts and ends outside the picture, so that the ends of the line don't show.
        for (float x = -20; x < kWidth + 40; x += 20) {
            dyke.push_back({x, DykeY(x, row)});
        }
        Shape banks = Line(dyke, 9 + row * 5);
        for (float x = 260 + row * 170; x < kWidth; x += 470 + row * 130) {
            // Pushes the near end away from the sun's x, so the cross dykes fan out as in
            // perspective: 260 leads to about 153, and 1200 to 1300.
            const float nearX = x + (x - kSun.x) * 0.22f;
            banks += Line({{x, DykeY(x, row)}, {nearX, DykeY(nearX, row + 1)}}, 7 + row * 4);
        }
        canvas.Fill(banks.Moved({0, -2}), Hex(0xb08c54));
        canvas.Fill(banks, Grained(Darker(green, 0.35f), 0.4f, {5, 3}));
        // Four lines to a field, at 0.02, 0.28, 0.54 and 0.8 of the way to the next dyke. Blades
        // grow from about 11 pixels in the first line to 36 in the last.
        for (float line = 0.02f; line < 0.9f; line += 0.26f) {
            const float size = 11 + (row + line) * 9;
            for (float x = 0; x < kWidth; x += size * random.Range(0.8f, 1.3f)) {
                // Blends the two dykes, so a line of seedlings follows the bend of both.
                const Point foot{x, glm::mix(DykeY(x, row), DykeY(x, row + 1), line)};
                canvas.Fill(Seedling(foot, size, random), Vertical({Mix(green, Hex(0xb0b050), 0.5f),
                                                                    green, Darker(green, 0.4f)}));
            }
        }
    }
}

void DrawLife(Canvas& canvas) {
    const Point boat{815, 800};
    // Turned over about the boat's y and flattened to 0.6: a point 50 above lands 30 below. The
    // sine shakes it by up to two pixels, like moving water.
    const Shape mirrored = Sampan(boat).Mapped([boat](Point at) {
        return Point{at.x + 2 * std::sin(at.y), boat.y + (boat.y - at.y) * 0.6f};
    });
    canvas.Draw(mirrored, {.fill = Hex(0x3a2434).WithAlpha(0.45f), .softness = 3});
    canvas.Fill(Sampan(boat), Hex(0x261826));
    // Takes its height from DykeY, so the animal stays on the first dyke if that is moved.
    const Shape buffalo = Buffalo({570, DykeY(570, 0)});
    canvas.Fill(buffalo.Moved({1.5f, -1.5f}), kHaze);
    canvas.Fill(buffalo, Hex(0x191522));
    for (int bird = 0; bird < 5; ++bird) {
        // Odd birds fly 20 pixels higher, which staggers the row: 452, 423, 434, 405, 416.
        const Point at{850 + bird * 46, 452 - bird * 9 - bird % 2 * 20};
        canvas.Fill(Motif::Egret().Flipped(50).Scaled(0.42f - bird * 0.03f).Moved(at),
                    Hex(0xfff0dc));
    }
}

/// A clump that leans in from the edge at `x`; `inwards` is 1 on the left and -1 on the right.
void DrawBamboo(Canvas& canvas, float x, float inwards, Random& random) {
    const struct {
        float foot, tip, width;
        Colour colour;
    } canes[] = {
        {105, 250, 13, Hex(0x232c36)}, {-10, 150, 18, Hex(0x1a242c)}, {55, 40, 26, kNight}};
    // From the thinnest and palest cane to the thickest and darkest, so that the nearest is
    // painted last.
    for (const auto& cane : canes) {
        // `inwards` mirrors the distances for the right side. Foot and tip lie below and above the
        // picture, so neither end is seen.
        const Point foot{x + inwards * cane.foot, kHeight + 20};
        const Polyline curve =
            Curve(foot, {foot.x - inwards * 40, 380}, {x + inwards * cane.tip, -80});
        Shape plant = BambooCane(curve, cane.width);
        // The curve runs upwards from the foot, so starting at joint 9 leaves the lower cane bare.
        // Sprays change sides at each joint and grow with height.
        for (std::size_t joint = 9; joint < curve.size(); ++joint) {
            const float side = joint % 2 == 0 ? inwards : -inwards;
            const float degrees = side * random.Range(55.0f, 90.0f);
            plant += BambooSpray(curve[joint], degrees, 50 + joint * 6.5f, random);
        }
        // Shifted towards the middle of the picture, this copy leaves a lit edge on the side that
        // faces the sun.
        canvas.Fill(plant.Moved({inwards * 1.5f, 0.5f}), Hex(0x8a6a50));
        canvas.Fill(plant, cane.colour);
    }
}

}  // namespace

Canvas Backdrop() {
    Canvas canvas(kWidth, kHeight);
    // One generator serves all the steps that need chance. An extra draw in one of them changes
    // the leaves and seedlings of those that follow.
    Random random(11);
    DrawSky(canvas);
    DrawHills(canvas);
    DrawFarBank(canvas, random);
    DrawWater(canvas);
    DrawPaddies(canvas, random);
    DrawLife(canvas);
    // Darkens the fields towards the viewer. It comes before the bamboo, which keeps its own
    // colours.
    canvas.Fill(Rectangle({0, kPaddies, kWidth, kHeight}),
                Vertical({kNight.WithAlpha(0), kNight.WithAlpha(0.25f), kNight.WithAlpha(0.72f)}));
    DrawBamboo(canvas, 0, 1, random);
    DrawBamboo(canvas, kWidth + 30, -1, random);
    return canvas;
}

}  // namespace Orvessa::Keepwright::Content::Paint::Scenery
