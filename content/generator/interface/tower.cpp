// The tower's icon, and a landscape for each of its ten floors.
#include <fmt/format.h>

#include "content/generator/interface/scenery/nature.hpp"
#include "content/generator/interface/scenery/village.hpp"
#include "content/generator/interface/tables.hpp"
#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

// In units of the 1200 by 800 space in which the floors are painted. The ground's wavy edge stays
// near this height.
constexpr float kHorizon = 560;

/// What stands in the middle of a floor's picture.
enum class Landmark { Meadow, Farm, Pines, Cliff, Camp, Yard, Gate, Palace, Temple, Summit };

/// Colours are 0xRRGGBB.
struct Scene {
    // Chooses the branch in `DrawLandmark`, and also whether a grove is made of pines or of leafy
    // trees.
    Landmark landmark;
    // The top of the sky. It seeds the clouds too, so a new colour here also moves them.
    unsigned zenith;
    unsigned haze;  ///< the sky at the horizon
    unsigned disc;  ///< the sun or the moon
    // The nearest range takes this colour at its top; the farther ones are mixed with `haze`.
    unsigned hills;
    unsigned ground;
    unsigned leaves;
};

// Floors in order from the first. The position gives both the number in the sprite's path and the
// seed of the landscape, so moving a row changes its picture as well as its name.
constexpr Scene kScenes[] = {
    {Landmark::Meadow, 0x6fb2dc, 0xf2f0cc, 0xfffbe0, 0x4f8a6a, 0x7cae48, 0xf0a8bc},
    {Landmark::Farm, 0x7cb0cc, 0xfbeabc, 0xfff6d4, 0x8c8a56, 0x8a7a34, 0xe08a28},
    {Landmark::Pines, 0x101c3c, 0x4a6e90, 0xeef4ff, 0x1c3048, 0x24403e, 0x123026},
    {Landmark::Cliff, 0x7a4a58, 0xf6b870, 0xffe8b0, 0x54383c, 0x6a5434, 0x48582c},
    {Landmark::Camp, 0x3a2c4a, 0xe8864a, 0xffd890, 0x40303a, 0x5a482c, 0x34442a},
    {Landmark::Yard, 0x5a9cd0, 0xf0e6c8, 0xfffbe8, 0x587a72, 0xb89860, 0x4a8040},
    {Landmark::Gate, 0x4a5462, 0xc8bca4, 0xf4ead0, 0x3a4448, 0x5e5e48, 0x3a5038},
    {Landmark::Palace, 0x140e30, 0x6a3c7c, 0xffeec8, 0x281c44, 0x2e2846, 0x1c2438},
    {Landmark::Temple, 0x0e3440, 0x7cd0b8, 0xe0fff0, 0x1a4a4e, 0x28544a, 0x163c34},
    {Landmark::Summit, 0x340c18, 0xf07838, 0xffe08c, 0x4c1a20, 0x44201e, 0x2c1616},
};

/// Storeys that narrow upward under swept roofs; the lowest is `width` wide. Plain enough for an
/// icon.
void DrawSmallPagoda(Canvas& canvas, Point foot, float width, int storeys) {
    // Both styles are worked out once from the lowest width, so outlines and bevels stay equally
    // strong on the smaller storeys above.
    const Style wall{.fill = Grained(Horizontal({Hex(0xc03c2c), Hex(0x6a1a16)}), 0.2f, {7, 30}),
                     .outline = width / 200,
                     .bevel = width / 90};
    const Style roof{.fill = Grained(Vertical({Hex(0xf2c860), Hex(0x8a5418)}), 0.3f, {5, 30}),
                     .outline = width / 200,
                     .bevel = width / 70,
                     .shadow = width / 40};
    for (int storey = 0; storey < storeys; ++storey) {
        const float height = 0.3f * width;
        // Maps hundredths of a storey onto the canvas. It captures by reference and so follows
        // `foot`, which moves up only at the end of each round.
        const auto inStorey = [&](Point unit) {
            return foot + unit * Point{width, height} / 100.0f;
        };
        canvas.Draw(Rectangle({-34, -72, 34, 0}).Mapped(inStorey), wall);
        for (const float x : {-20.0f, 0.0f, 20.0f}) {
            canvas.Glow(inStorey({x, -27}), Point{0.07f, 0.1f} * width,
                        Hex(0xffa040).WithAlpha(0.5f));
            canvas.Fill(Rectangle({x - 4, -46, x + 4, -8}).Mapped(inStorey),
                        Vertical({Hex(0xfff0b0), Hex(0xffb050)}));
        }
        // The ridge at -108 reaches past the next storey's foot at -100. The wall of that storey
        // is painted afterwards and covers the overlap, so the storeys have to go from the bottom
        // up.
        canvas.Draw(Area("M0 -108 H-24 Q-36 -66 -60 -88 Q-54 -56 -38 -56 H0 Z")
                        .Mirrored(0)
                        .Mapped(inStorey),
                    roof);
        foot.y -= height;
        width *= 0.86f;
    }
    // After the loop `foot` and `width` describe the storey that would come next, and the spire
    // stands there. For the icon, with width 76 and 4 storeys, the storeys rise 73.8 and the spire
    // 18.7, so a foot at 97 puts the tip at about 4.5.
    canvas.Draw(Polygon({foot + Point{-0.06f * width, 0}, foot + Point{0, -0.45f * width},
                         foot + Point{0.06f * width, 0}}),
                roof);
}

/// Clumps of leaves in three depths, lit from the top left.
void DrawTree(Canvas& canvas, Point foot, float height, Colour leaves, Random& random) {
    const Point crown = foot - Point{0, 0.7f * height};
    const Style bark{.fill = Horizontal({Hex(0x6a4a32), Hex(0x2a1a12)})};
    // The trunk narrows from 0.11 of the height at the foot to 0.04 at the crown, and two boughs
    // branch off at 0.36 and 0.42. The leaves are painted later and hide the ends.
    canvas.Draw(Polygon({foot + Point{-0.055f * height, 0}, crown - Point{0.02f * height, 0},
                         crown + Point{0.02f * height, 0}, foot + Point{0.055f * height, 0}}) +
                    Line({foot - Point{0, 0.36f * height}, crown + Point{-0.2f, 0} * height},
                         0.025f * height) +
                    Line({foot - Point{0, 0.42f * height}, crown + Point{0.22f, 0.02f} * height},
                         0.025f * height),
                bark);
    struct Depth {
        Point aside;  ///< in heights of the tree, as all here
        Point reach;
        float clump;
        Colour colour;
    };
    // Painted from dark to light. Each layer is smaller than the one before and lies further up
    // and to the left, so the dark one stays visible as a rim of shade at the lower right.
    const Depth kDepths[] = {
        {{0.03f, 0.05f}, {0.42f, 0.27f}, 0.1f, Sample({leaves, kInk}, 0.42f)},
        {{0, 0}, {0.36f, 0.22f}, 0.065f, leaves},
        {{-0.06f, -0.07f}, {0.25f, 0.13f}, 0.035f, Sample({leaves, kWhite}, 0.2f)},
    };
    // Sizes are all in proportion to the tree, so the height cancels out of the number of clumps:
    // about 29, 48 and 68 for the three layers, whether the tree is near or far.
    for (const Depth& depth : kDepths) {
        canvas.Draw(Scenery::Foliage(crown + depth.aside * height, depth.reach * height,
                                     depth.clump * height, random),
                    {.fill = Grained(Vertical({depth.colour, Sample({depth.colour, kInk}, 0.2f)}),
                                     0.14f, Point{0.05f, 0.035f} * height),
                     .bevel = 0.012f * height});
    }
}

void DrawPine(Canvas& canvas, Point foot, float height, Colour leaves) {
    const Shape pine = Area("M0 -100 L-13 -72 H-7 L-21 -46 H-12 L-29 -16 H-3 V0 H0 Z").Mirrored(0);
    // The left half alone, with an inner edge of its own. Laid over the whole tree in a lighter
    // tone, it puts the light on the same side as on the leafy trees.
    const Shape litSide = Area("M0 -100 L-13 -72 H-7 L-21 -46 H-12 L-29 -16 L-9 -22 L-5 -60 Z");
    const auto placed = [&](const Shape& part) { return part.Scaled(height / 100).Moved(foot); };
    canvas.Draw(placed(pine), {.fill = Grained(Vertical({Sample({leaves, kWhite}, 0.16f), leaves}),
                                               0.25f, Point{0.03f, 0.05f} * height),
                               .bevel = 0.01f * height});
    canvas.Fill(placed(litSide), Grained(Vertical({Sample({leaves, kWhite}, 0.34f), leaves}), 0.3f,
                                         Point{0.025f, 0.04f} * height));
}

void DrawBanner(Canvas& canvas, Point foot) {
    canvas.Fill(Line({foot, foot - Point{0, 230}}, 7), Hex(0x38261a));
    canvas.Draw(Area("M4 -224 Q50 -214 104 -186 Q54 -172 4 -140 Z").Moved(foot),
                {.fill = Hex(0xb8302a), .outline = 3, .outlineColour = Hex(0xf2c860)});
}

/// Long banks of mist before the sky.
void DrawClouds(Canvas& canvas, const Scene& scene) {
    // A generator of its own, so that changing the clouds leaves the hills and trees of the floor
    // as they were.
    Random random(scene.zenith);
    for (int i = 0; i < 9; ++i) {
        const Point at{random.Range(0.0f, 1200.0f), random.Range(60.0f, 330.0f)};
        const float length = random.Range(120.0f, 300.0f);
        // Each cloud is a long bank and a brighter, shorter one toward its right end. With a
        // length of 200 the second lies 60 to the right and 12 higher, and is half as long.
        canvas.Glow(at, {length, 0.11f * length}, Hex(scene.haze).WithAlpha(0.5f));
        canvas.Glow(at + Point{0.3f * length, -0.06f * length}, {0.5f * length, 0.1f * length},
                    Hex(scene.disc).WithAlpha(0.35f));
    }
}

/// Tufts that grow toward the viewer.
void DrawGrass(Canvas& canvas, Colour ground) {
    constexpr int kTufts = 420;
    // The count doubles as the seed, so another count also rearranges the tufts.
    Random random(kTufts);
    Shape lit, dark;
    for (int i = 0; i < kTufts; ++i) {
        // The square root makes tufts denser toward the viewer: half of them have a nearness above
        // 0.71, which is below y 737.
        const float nearness = std::sqrt(random.Value());
        const Point foot{random.Range(0.0f, 1200.0f), 585 + 215 * nearness};
        const float height = 4 + 14 * nearness;
        // The tuft is drawn 11 units high, hence the division by 11 when it is scaled.
        const Shape tuft =
            Area("M-2 0 Q-4 -6 -8 -8 Q-3 -6 0 -2 Q0 -8 2 -11 Q2 -6 2 -2 Q5 -6 8 -7 Q4 -4 3 0 Z")
                .Scaled(height / 11)
                .Moved(foot);
        (i % 3 == 0 ? lit : dark) += tuft;
    }
    canvas.Fill(dark, Sample({ground, kInk}, 0.4f).WithAlpha(0.6f));
    canvas.Fill(lit, Sample({ground, kWhite}, 0.2f).WithAlpha(0.6f));
}

void DrawLand(Canvas& canvas, const Scene& scene, Random& random) {
    // The sky reaches 20 below the horizon because the edge of the ground dips to 570; a shorter
    // sky would leave a gap there.
    canvas.Fill(Rectangle({0, 0, 1200, kHorizon + 20}),
                Vertical({Hex(scene.zenith), Hex(scene.haze)}));
    // The first draws from the floor's generator. Hills, then trees and fields draw on after them,
    // so an added or removed draw here changes everything that follows.
    const Point disc{random.Range(200.0f, 1000.0f), random.Range(120.0f, 190.0f)};
    canvas.Glow(disc, {260, 260}, Hex(scene.disc).WithAlpha(0.4f));
    canvas.Fill(Circle(disc, 62), Hex(scene.disc));
    DrawClouds(canvas, scene);
    // From the farthest range to the nearest. The factor for the height falls from 1.02 to 0.5, so
    // the far peaks, at 204 to 408, show above the near ones, at 100 to 200.
    for (const float nearness : {0.35f, 0.65f, 1.0f}) {
        std::vector<Scenery::Peak> peaks;
        // The first peak stands at 120 or less, so there is at least one, as `KarstRange`
        // requires. Going on to 1250 lets a peak beyond the right edge still show its slope.
        for (float x = random.Range(0.0f, 120.0f); x < 1250; x += random.Range(130.0f, 260.0f)) {
            peaks.push_back({x, random.Range(200.0f, 400.0f) * (1.3f - 0.8f * nearness),
                             random.Range(60.0f, 110.0f)});
        }
        const Ramp depth{Hex(scene.haze), Hex(scene.hills)};
        // The foot of a range takes only 0.55 of the depth that its top has, so it fades into the
        // haze.
        canvas.Draw(
            Scenery::KarstRange(peaks, {0, 0, 1200, kHorizon + 20}),
            {.fill = Grained(Vertical({Sample(depth, nearness), Sample(depth, 0.55f * nearness)}),
                             0.3f * nearness, {13, 54}),
             .bevel = 6 * nearness});
        // Painted after each range, not once at the end: the farthest range ends up under three
        // layers of mist and the nearest under one.
        canvas.Fill(Rectangle({0, 380, 1200, kHorizon + 20}),
                    Vertical({Hex(scene.haze).WithAlpha(0), Hex(scene.haze).WithAlpha(0.45f)}));
    }
    const Colour ground = Hex(scene.ground);
    canvas.Fill(Area("M0 570 Q300 530 620 558 Q920 582 1200 548 V800 H0 Z"),
                Grained(Vertical({ground, Sample({ground, kInk}, 0.5f)}), 0.1f, {70, 8}));
    // A pale path that widens from 40 units at y 600 to 360 at the bottom edge and leads the eye
    // to the landmark. The grass comes after it and grows over it.
    canvas.Fill(Area("M585 600 Q520 690 400 800 H760 Q640 690 625 600 Z"),
                Vertical({Hex(scene.haze).WithAlpha(0), Hex(scene.haze).WithAlpha(0.3f)}));
    DrawGrass(canvas, ground);
}

void DrawGrove(Canvas& canvas, const Scene& scene, int trees, Random& random) {
    for (int i = 0; i < trees; ++i) {
        // Runs up to 1 with the last tree, so trees are painted from far to near and the nearer
        // ones cover the others. Of 4 trees the first has 0.25: it stands at y 627.5, is 205 high
        // and keeps at least 185 from the middle.
        const float nearness = static_cast<float>(i + 1) / static_cast<float>(trees);
        const float side = i % 2 == 0 ? -1 : 1;
        // The nearer and larger a tree, the farther it must stay from the middle, up to 380 for
        // the last, so that the landmark remains in view.
        const Point foot{600 + side * random.Range(120 + 260 * nearness, 600.0f),
                         580 + 190 * nearness};
        const float height = 140 + 260 * nearness;
        if (scene.landmark == Landmark::Pines) {
            DrawPine(canvas, foot, 1.3f * height, Hex(scene.leaves));
        } else {
            DrawTree(canvas, foot, height, Hex(scene.leaves), random);
        }
    }
}

/// Ripe rice between low dykes, which run toward the horizon.
void DrawPaddies(Canvas& canvas, Random& random) {
    // Upper edges of the rows of fields, with the end of the last row. The rows deepen toward the
    // viewer, from 22 to 116, to suit the perspective.
    constexpr float kRows[] = {578, 600, 636, 696, 812};
    constexpr float kDykes[] = {-1500, -850, -260, 270, 840, 1420, 2000, 2700};  // at the foot
    const Point vanishing{600, 530};
    const auto on = [&](float dyke, float y) {
        // 0 at the vanishing point and 1 at the bottom edge. The dyke at 270 has a nearness of 0.5
        // at y 665 and so stands at x 435 there.
        const float nearness = (y - vanishing.y) / (800 - vanishing.y);
        return Point{vanishing.x + (dyke - vanishing.x) * nearness, y};
    };
    for (std::size_t row = 0; row + 1 < std::size(kRows); ++row) {
        const float gap = 3 + 4 * static_cast<float>(row);  // the dyke between two fields
        for (std::size_t i = 0; i + 1 < std::size(kDykes); ++i) {
            const Colour rice = Sample({Hex(0xf2c64c), Hex(0xd29a2c)}, random.Range(0.0f, 1.0f));
            // Fields stop 22 short of each dyke line, measured at the bottom edge. The ground left
            // bare between them is the dyke, and it narrows with distance.
            const float left = kDykes[i] + 22;
            const float right = kDykes[i + 1] - 22;
            const float top = kRows[row];
            const float bottom = kRows[row + 1] - gap;
            canvas.Fill(
                Polygon({on(left, top), on(right, top), on(right, bottom), on(left, bottom)}),
                Grained(Vertical({rice, Sample({rice, kInk}, 0.22f)}), 0.24f, {5, 16}));
        }
    }
}

void DrawScarecrow(Canvas& canvas, Point foot) {
    const Style straw{.fill = Vertical({Hex(0xf4d47c), Hex(0xb08030)}), .outline = 3};
    // The poles come first, so that coat, head and hat cover all but their ends.
    canvas.Fill(Line({foot, foot - Point{0, 190}}, 9), Hex(0x4a321e));
    canvas.Fill(Line({foot + Point{-78, -138}, foot + Point{78, -146}}, 8), Hex(0x4a321e));
    canvas.Draw(Area("M-70 -152 L70 -160 L66 -118 L34 -122 L40 -48 L18 -60 L2 -44 L-16 -60 L-38 "
                     "-46 L-32 -118 L-68 -112 Z")
                    .Moved(foot),
                {.fill = Vertical({Hex(0x8a4a34), Hex(0x5c2e24)}), .outline = 3});
    canvas.Draw(Circle(foot - Point{0, 178}, 22), straw);
    canvas.Draw(Area("M-58 -180 L0 -226 L58 -180 Q0 -166 -58 -180 Z").Moved(foot), straw);
}

/// Rock in layers that juts out over the valley, with pines on its back.
void DrawCliff(Canvas& canvas, Colour leaves) {
    // This pine stands behind the rock, which is painted next and hides its foot. The two at the
    // end stand on the turf in front.
    DrawPine(canvas, {1060, 262}, 200, leaves);
    // The outline runs 10 units past the right and bottom edges of the picture, so no bevel shows
    // along them.
    canvas.Draw(Area("M1210 246 L1010 252 L820 270 L610 318 L690 352 L742 420 L800 470 L768 560 "
                     "L822 610 L860 690 L822 810 H1210 Z"),
                {.fill = Grained(Horizontal({Hex(0xb88458), Hex(0x6e4a3a), Hex(0x38262a)}), 0.28f,
                                 {26, 60}),
                 .bevel = 9,
                 .shadow = 12});
    for (const char* layer :
         {"M700 350 L820 344 L930 362 L1040 350", "M980 392 L1090 380 L1210 396",
          "M756 424 L850 432 L940 420", "M806 474 L900 490 L1030 478 L1120 494",
          "M900 548 L1010 560 L1210 542", "M774 566 L840 574", "M830 612 L960 634 L1060 622",
          "M1000 690 L1100 702 L1210 688", "M862 692 L930 700"}) {
        // A dark line with a thin light one 6 lower makes the edge of a layer.
        canvas.Fill(Line(layer, 7), kInk.WithAlpha(0.3f));
        canvas.Fill(Line(layer, 3).Moved({0, 6}), Hex(0xf6c890).WithAlpha(0.3f));
    }
    canvas.Draw(Area("M1210 238 L1010 244 L818 262 L598 316 Q690 318 760 296 Q830 300 900 278 "
                     "Q1000 290 1080 268 Q1150 280 1210 266 Z"),
                {.fill = Grained(Vertical({Sample({leaves, kWhite}, 0.3f), leaves}), 0.25f, {9, 7}),
                 .bevel = 3});
    DrawPine(canvas, {780, 278}, 130, leaves);
    DrawPine(canvas, {900, 272}, 250, leaves);
}

void DrawLandmark(Canvas& canvas, const Scene& scene, Random& random) {
    // Each case paints from back to front. There is no default, so a compiler that checks enum
    // switches can point out a landmark without a case.
    switch (scene.landmark) {
        case Landmark::Meadow:
            canvas.Draw(
                Scenery::Buffalo({620, 690}),
                {.fill = Vertical({Hex(0x5a5a50), Hex(0x24261f)}), .bevel = 5, .shadow = 6});
            return DrawGrove(canvas, scene, 5, random);
        case Landmark::Farm:
            DrawPaddies(canvas, random);
            DrawGrove(canvas, scene, 4, random);
            return DrawScarecrow(canvas, {520, 735});
        case Landmark::Pines:
            return DrawGrove(canvas, scene, 18, random);
        case Landmark::Cliff:
            return DrawCliff(canvas, Hex(scene.leaves));
        case Landmark::Camp:
            Scenery::DrawHouse(canvas, {330, 630}, 2);
            Scenery::DrawHouse(canvas, {860, 650}, 2.4f);
            canvas.Glow({600, 670}, {200, 130}, Hex(0xff9a3c).WithAlpha(0.6f));
            canvas.Fill(Motif::Flame().Moved({550, 610}), Vertical({Hex(0xffe070), Hex(0xe8541c)}));
            return DrawBanner(canvas, {530, 620});
        case Landmark::Yard:
            Scenery::DrawPagoda(canvas, {600, 660}, 560, 1);
            // The far pair of banners comes before the near one.
            for (const Point foot : {Point{250, 640}, {950, 640}, {90, 740}, {1070, 740}}) {
                DrawBanner(canvas, foot);
            }
            return;
        case Landmark::Gate:
            // The wall runs from -40 to 1260 and so crosses the whole picture.
            return Scenery::DrawCitadel(canvas, {560, 640}, /*leftWall=*/600);
        case Landmark::Palace:
            Scenery::DrawPagoda(canvas, {220, 630}, 300, 2);
            Scenery::DrawPagoda(canvas, {980, 630}, 300, 2);
            // The hall in the middle comes last: its eaves begin at x 330 and overlap those of the
            // left pagoda, which end at about 370.
            return Scenery::DrawPagoda(canvas, {600, 680}, 540, 2);
        case Landmark::Temple:
            // Faint and painted first, so that it stands like a great disc in the sky behind the
            // pagoda.
            canvas.Fill(Motif::DrumFace().Fitted({330, 70, 870, 610}),
                        Hex(scene.disc).WithAlpha(0.25f));
            Scenery::DrawPagoda(canvas, {600, 670}, 440, 3);
            return DrawGrove(canvas, scene, 4, random);
        case Landmark::Summit:
            canvas.Glow({600, 300}, {360, 420}, Hex(scene.disc).WithAlpha(0.45f));
            // Seven storeys from a foot at 720 put the star on top at about y 161, still inside
            // the picture.
            return Scenery::DrawPagoda(canvas, {600, 720}, 440, 7);
    }
}

Canvas FloorPicture(int index) {
    // 900 by 600 pixels at a scale of 0.75 give the 1200 by 800 units used above.
    Canvas canvas(900, 600, 0.75f);
    // Seeded by the floor alone, so a picture does not depend on which others were painted before
    // it. Land and landmark share this generator, in this order.
    Random random(index + 1);
    DrawLand(canvas, kScenes[index], random);
    DrawLandmark(canvas, kScenes[index], random);
    return canvas;
}

Canvas TowerIcon() {
    Canvas canvas = Canvas::ForMotif(192);
    DrawSmallPagoda(canvas, {50, 97}, 76, 4);
    return canvas;
}

}  // namespace

SpriteRecipes Tower() {
    SpriteRecipes recipes{{"ZARN_BF/ev_thongthienthap", TowerIcon}};
    for (int index = 0; index < static_cast<int>(std::size(kScenes)); ++index) {
        recipes.push_back({fmt::format("ZARN_BF/ttt_f{:02}", index + 1),
                           [index] { return FloorPicture(index); }});
    }
    return recipes;
}

}  // namespace Orvessa::Keepwright::Content::Paint
