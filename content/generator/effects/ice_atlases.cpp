// The atlases of the sects of ice and of water; see `skill_atlases.cpp`.
#include "content/generator/effects/bodies.hpp"
#include "content/generator/effects/outlines.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/kit/paint/motifs.hpp"
#include "core/golden_angle.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kIce = Hex(0xb4e0ff);
constexpr Colour kDeepIce = Hex(0x5ca8e8);
constexpr Colour kPaleIce = Hex(0xc4e6ff);
constexpr Colour kSnow = Hex(0xf4faff);
constexpr Colour kWater = Hex(0x6cc4f0);
constexpr Colour kBlueWater = Hex(0x78c0ff);
constexpr Colour kBlossom = Hex(0xffd0e4);
constexpr Colour kHoly = Hex(0xffdc8c);
constexpr Colour kSpring = Hex(0x9cf0cc);
// Deeper than they look: they are added to green grass.
constexpr Colour kColdBlue = Hex(0x1850ff);
constexpr Colour kDeepGold = Hex(0xff8c10);
constexpr Colour kRose = Hex(0xff1068);

/// Six splinters, each in a box that the client cuts out by itself.
CellPainter IceShards(Colour colour) {
    constexpr Box kBoxes[] = {{15, 18, 47, 64}, {47, 23, 68, 50}, {73, 37, 87, 61},
                              {46, 49, 87, 85}, {24, 63, 40, 81}, {44, 75, 57, 89}};
    Shape shards;
    Shape facets;
    for (const Box& box : kBoxes) {
        const Box inner = box.Inset(2);
        // Turns shares of the inset box into places in the cell. The first box has its corner at
        // (17, 20) and measures 28 by 42 after the inset, so at(0.3, 0.2) is (25.4, 28.4).
        const auto at = [&](float right, float down) {
            return Point(inner.left + right * inner.Width(), inner.top + down * inner.Height());
        };
        // One outline of five corners serves for the six splinters; the boxes' differing
        // proportions are what makes them vary. The facets reuse its corners and meet at (0.46,
        // 0.52), so their edges fall on the outline.
        shards += Polygon({at(0, 0.7f), at(0.3f, 0.2f), at(1, 0), at(0.8f, 0.6f), at(0.2f, 1)});
        facets += Polygon({at(0.3f, 0.2f), at(1, 0), at(0.46f, 0.52f)});
        facets += Polygon({at(0.2f, 1), at(0.46f, 0.52f), at(0, 0.7f)});
    }
    // The ice is slightly see-through. The light laid over it has no body, and adds only a rim and
    // a halo.
    return Layered({Carved({{shards, Mix(colour, kDeepIce, 0.35f).WithAlpha(0.85f), 2, 1},
                            {facets, Lighter(colour, 0.3f).WithAlpha(0.8f), 1, 1}}),
                    Ghost(shards, colour, {.body = 0, .rim = 1.2f, .halo = 0.35f})});
}

/// A crystal that runs from its foot to its tip, with a lit side and a dark one.
void AddCrystal(std::vector<Carving>& pieces, Point foot, Point tip, float width) {
    const Point aside(0.5f * width, 0);
    // The crystal is widest here, 76 percent of the way to its tip. For the foot (51, 98), the tip
    // (53, 3) and the width 21, this is about (52.5, 25.8).
    const Point shoulder = foot + 0.76f * (tip - foot);
    // Where the two sides and the tip's facets meet: a little left of the shoulder and 3 lower,
    // since y runs down.
    const Point ridge = shoulder - 0.15f * aside + Point(0, 3);
    // The lit side and the dark one share the line from the foot over the ridge to the tip. Both
    // must use the same points, or a gap would open between them.
    pieces.push_back(
        {Polygon({foot - 0.75f * aside, shoulder - aside, tip, ridge, foot - 0.1f * aside}),
         Hex(0xd8f2ff), 1.5f, 1, 0.1f});
    pieces.push_back(
        {Polygon({foot - 0.1f * aside, ridge, tip, shoulder + aside, foot + 0.75f * aside}),
         Hex(0x68b4ec), 1.5f, 0.8f, 0.1f});
}

/// Crystals that stand on the cell's lower edge, and fade into mist there.
CellPainter Spike() {
    std::vector<Carving> pieces;
    // Order counts: a later crystal covers the earlier ones. The tallest goes over the two behind
    // it, and the small ones stand in front.
    AddCrystal(pieces, {38, 98}, {30, 28}, 15);
    AddCrystal(pieces, {64, 98}, {74, 34}, 15);
    AddCrystal(pieces, {51, 98}, {53, 3}, 21);
    AddCrystal(pieces, {27, 98}, {13, 52}, 12);
    AddCrystal(pieces, {74, 98}, {90, 58}, 12);
    AddCrystal(pieces, {60, 98}, {66, 60}, 10);
    Shape all;
    for (const Carving& piece : pieces) {
        all += piece.shape;
    }
    // The outlines were joined above, before the pieces are moved away, so that one glow surrounds
    // the whole cluster and doesn't shine on each crystal's neighbours. The fade begins at 72,
    // well above the feet at 98.
    return FadingBelow(
        Layered({Ghost(all, kIce, {.body = 0, .halo = 0.8f}), Carved(std::move(pieces))}), 72);
}

/// A snow crystal in rings, with ferns of frost between them.
CellPainter FrostSeal() {
    // Runs from 6 to 17, which is 44 to 33 from the middle, and so fits between the rings of 46
    // and 31.
    const Shape fern = Line(
        "M 50 6 V 17 M 50 10 L 47 7.5 M 50 10 L 53 7.5 M 50 14 L 46.5 11 M 50 14 L 53.5 11", 1);
    const Shape arm = Line(
        "M 50 50 V 21 M 50 28 L 45 23 M 50 28 L 55 23 M 50 35 L 43 28 M 50 35 L 57 28 M 50 42 L 45 "
        "37 M 50 42 L 55 37",
        1.5f);
    // Arms stand every 60 degrees from the top, ferns every 30 from 15 on, so no fern lies on an
    // arm's line. The dots share the arms' angles and those halfway between.
    const Shape lines =
        Ring(kMiddle, 46, 1.2f) + Ring(kMiddle, 31, 0.9f) + arm.Around(kMiddle, 6) +
        fern.Turned(15, kMiddle).Around(kMiddle, 12) +
        Circle({50, 11.5f}, 1.4f).Around(kMiddle, 12) +
        Polygon({{50, 35}, {63, 42.5f}, {63, 57.5f}, {50, 65}, {37, 57.5f}, {37, 42.5f}})
            .Stroked(1);
    // The blue disc lies under the pale lines so that they have something dark to stand out from.
    return Layered(
        {Ghost(Circle(kMiddle, 46), kColdBlue, {.body = 0.5f, .rim = 0}), Inscribed(lines, kSnow)});
}

/// Ten mirrors of ice around a snow crystal.
CellPainter TenMirrors() {
    // Half a mirror, with its other half below; they meet on the line x = 50. At its widest a
    // mirror takes about 16.6 degrees to each side, just under the 18 that ten of them leave, so
    // neighbours don't overlap.
    const Shape lit = Area("M 50 3 L 39 13 L 43 28 L 50 30 Z");
    const Shape shaded = Area("M 50 3 L 61 13 L 57 28 L 50 30 Z");
    const Shape flake = Motif::Snowflake().Fitted({24, 24, 76, 76});
    // Bold, for most show it faintly.
    return Layered(
        {Ghost(Circle(kMiddle, 46), kColdBlue, {.body = 1, .rim = 0}),
         Carved({{shaded.Around(kMiddle, 10), kColdBlue, 1.5f, 0.9f},
                 {lit.Around(kMiddle, 10), kSnow, 1.5f, 1}}),
         Ghost(flake + flake.Stroked(3) + Ring(kMiddle, 46, 4), kWhite, {.body = 1, .halo = 0})});
}

/// Petals of a plum blossom, scattered by the wind. The pictures that show a single one cut out the
/// last of seven.
CellPainter Petals(int count, float size) {
    const Shape petal = Area(
        "M 50 72 Q 33 62 33 45 Q 34 30 46 28 Q 49 29 50 31 Q 51 29 54 28 Q 66 30 67 45 Q 67 62 50 "
        "72 Z");
    const Shape heart = Stroke("M 50 71 Q 49 56 50 42", 9) + Stroke("M 50 70 Q 42 58 42 44", 4) +
                        Stroke("M 50 70 Q 58 58 58 44", 4);
    Shape petals;
    Shape hearts;
    for (int i = 0; i < count; ++i) {
        // The place depends on the count as well as on the index. Another count, spread or margin
        // would move the last petal away from where the pictures cut it out.
        const Point at = Scattered(i, count, 40, 0.5f);
        const auto placed = [&](const Shape& part) {
            // Scaling and turning are done around the middle, and only then is the petal moved to
            // its place. Turned after the move, it would swing around the cell. Its outline and
            // its heart go through the same steps, and stay together.
            return part.Scaled(size, kMiddle)
                .Turned(2 * kGoldenDegrees * i, kMiddle)
                .Moved(at - kMiddle);
        };
        petals += placed(petal);
        hearts += placed(heart);
    }
    return Carved(
        {{petals, kBlossom, 5 * size, 0.1f}, {hearts, Hex(0xf490b4).WithAlpha(0.6f), size}});
}

/// It flies to the right, in its own cold light.
CellPainter FlyingSword(Colour steel, Colour light) {
    // The two halves of the blade meet on y = 50, the upper one lighter than the lower, which
    // gives the blade its ridge.
    const Shape upper = Area("M 26 50 L 26 46 L 84 46.5 L 97 50 Z");
    const Shape lower = Area("M 26 50 L 97 50 L 84 53.5 L 26 54 Z");
    const Shape guard = Area("M 22 40 Q 28 42 28 50 Q 28 58 22 60 Q 25 50 22 40 Z");
    const Shape grip = Line("M 8 50 H 23", 3.6f) + Circle({6, 50}, 2.8f);
    return Layered({Ghost(upper + lower + guard + grip, light, {.body = 0, .halo = 1.3f}),
                    Carved({{upper, Lighter(steel, 0.4f), 1, 1},
                            {lower, Mix(steel, light, 0.5f), 1, 0.8f},
                            {grip, Mix(light, kIndigo, 0.6f), 2, 0.5f},
                            {guard, Hex(0xe8d8a0), 2, 1}})});
}

// `at` is the crystal's middle and `size` its full width in the cell: {{13, 36}, 17} fills the box
// from (4.5, 27.5) to (21.5, 44.5).
struct Flake {
    Point at;
    float size = 0;
};

/// Snow crystals in a cold light.
CellPainter Flakes(std::initializer_list<Flake> places) {
    Shape flakes;
    for (const Flake& place : places) {
        const Point half(place.size / 2);
        const Point low = place.at - half;
        const Point high = place.at + half;
        flakes += Motif::Snowflake().Fitted({low.x, low.y, high.x, high.y});
    }
    return Layered({Ghost(flakes, kDeepIce, {.body = 0, .halo = 1.3f}),
                    Carved({{flakes, kSnow, 1.5f, 0.6f}})});
}

/// Snow that whirls around whoever stands in its middle. The game shows it so faintly that
/// only bands with blue edges can be seen.
CellPainter SnowWhirl() {
    return Layered(
        {FromColours([](Point at) {
             const float height = (at.y + 1) / 2;
             // Half the whirl's width: 0.84 at the middle, less towards both ends. The root would
             // turn negative beyond |y| of about 0.91, so it is held at 0.01, which also keeps the
             // division below from meeting zero.
             const float wall = 0.84f * std::sqrt(std::max(1 - 1.2f * at.y * at.y, 0.01f));
             // Held to -1 and 1 because the root in the next line needs it. Points outside the
             // wall are blanked by `inside` further down.
             const float across = glm::clamp(at.x / wall, -1.0f, 1.0f);
             // The root bows the bands as on a round body seen from the side, and the last term
             // tilts them.
             const float turns = height + 0.13f * std::sqrt(1 - across * across) + 0.08f * across;
             const float band =
                 std::sin(19 * turns) + 0.5f * Noise({2 * across, 6 * turns}, {.seed = 15});
             const float inside = Edge(1, 0.94f, std::abs(across)) * Edge(0.02f, 0.08f, height) *
                                  Edge(0.98f, 0.92f, height);
             // The middle of a band is white and its flanks are blue, since the colour turns white
             // only from 0.25 to 0.75 while the band is already showing from -0.2 on.
             return Mix(Hex(0x3f7fd0), kWhite, Edge(0.25f, 0.75f, band))
                 .WithAlpha(inside * Edge(-0.2f, 0.3f, band) * (0.7f + 0.3f * across * across));
         }),
         Flakes({{{13, 36}, 17},
                 {{85, 30}, 20},
                 {{20, 74}, 21},
                 {{80, 72}, 16},
                 {{50, 11}, 14},
                 {{34, 22}, 10},
                 {{66, 88}, 12},
                 {{90, 52}, 10},
                 {{8, 56}, 11}})});
}

/// A frozen hollow, cracked towards its rim.
float FrozenGround(Point at) {
    // The hollow and the cracks add up, so their sum is held at 1.
    return std::min(0.55f * Blot(at) + 0.8f * Cracks(at), 1.0f);
}

/// A ring of ten rolling waves, each of three arcs. The game lays such rings over one another, each
/// turned by some 35 degrees, so their waves fall together.
float RollingWaves(Point at) {
    constexpr float kWave = glm::pi<float>() / 5;
    const float around = AngleOf(at);
    // Angle to the nearest wave's middle, from -18 to 18 degrees. A point at 50 degrees belongs to
    // the wave at 36 and gets 14. Ten waves fill the circle exactly, so there is no seam.
    const float aside = around - kWave * std::round(around / kWave);
    const float radius = glm::length(at);
    // The point as seen from the wave's middle, which lies 0.66 out; x points away from the ring's
    // centre.
    const Point fromWave = radius * Point(std::cos(aside), std::sin(aside)) - Point(0.66f, 0);
    const float away = glm::length(fromWave);
    const float outward = Edge(-0.06f, 0.04f, fromWave.x);
    const float arcs =
        Bell(away - 0.24f, 0.025f) + 0.8f * Bell(away - 0.15f, 0.02f) + Bell(away, 0.06f);
    // The arcs show only on the outer half of a wave and reach to about 0.9. Inside, a faint sheet
    // of water grows towards the waves, and a thin ring lies at 0.42.
    return outward * (arcs + 0.5f * Edge(0.25f, 0.22f, away)) +
           (1 - outward) * 0.35f * Edge(0.1f, 0.66f, radius) + 0.5f * Bell(radius - 0.42f, 0.03f);
}

/// Seen from above.
Shape OpenLotus() {
    const Shape petal = Area("M 50 50 Q 36 30 50 4 Q 64 30 50 50 Z");
    return petal.Around(kMiddle, 8);
}

/// Between its petals, blades point outward.
CellPainter BattleLotus() {
    // The lotus has a petal every 45 degrees, so half of that, 22.5, puts the blades between them.
    // Shrinking the petals to 0.84 brings their tips to about 39 from the middle, while the blades
    // reach 48.
    const Shape blade = Area("M 46 32 L 45 12 L 50 2 L 55 12 L 54 32 Z");
    const Shape petals = OpenLotus().Scaled(0.84f, kMiddle);
    // The blades come first, so the petals cover their roots; the white outlines come last.
    return Layered({Ghost(blade.Around(kMiddle, 8).Turned(22.5f, kMiddle), kDeepGold,
                          {.body = 1, .rim = 1.5f, .halo = 0.4f}),
                    Ghost(petals, kRose, {.body = 1, .rim = 0, .halo = 0.4f}),
                    Ghost(petals.Stroked(2) + Circle(kMiddle, 6), kWhite, {.body = 1, .halo = 0})});
}

/// Of golden light, with spots on its wings.
CellPainter Butterfly() {
    const Shape upper = Area("M 51 46 Q 58 14 84 8 Q 98 14 92 32 Q 84 48 51 51 Z");
    const Shape lower = Area("M 51 51 Q 76 50 82 64 Q 82 82 70 90 Q 66 80 60 74 Q 52 64 51 51 Z");
    const Shape veins =
        Line("M 52 48 Q 66 28 84 16 M 52 49 Q 74 36 90 30 M 52 53 Q 66 62 76 76", 1);
    const Shape spots = Circle({82, 24}, 4) + Circle({72, 66}, 3.4f) + Circle({70, 32}, 2.4f);
    const Shape body =
        Tapered("M 50 38 L 50 68", 4, 1.6f) + Stroke("M 50 38 Q 54 24 62 18", 1.8f).Mirrored(50);
    // Only the right wings are drawn. Veins and spots are cut out before the mirroring, so that
    // the left wings get them too.
    return Layered({Ghost((upper + lower - veins - spots).Mirrored(50), kHoly,
                          {.body = 0.8f, .rim = 4, .halo = 0.6f}),
                    Ghost(body, kHoly, {.body = 1, .halo = 0.5f})});
}

/// Rays around a ring, as behind a saint's head.
float Halo(Point at) {
    const float radius = glm::length(at);
    // The ring lies at 0.6. The rays start at the ring and die out at 0.95, and a weak glow fills
    // the inside.
    return Bell(radius - 0.6f, 0.05f) +
           0.5f * Rays(at, 24) * Edge(0.95f, 0.6f, radius) * Edge(0.55f, 0.65f, radius) +
           0.25f * Edge(0.62f, 0, radius);
}

/// Foam that the water draws out as it climbs a wave. It repeats on all sides.
Canvas WaterStreaks(int seed) {
    return FromFormula(128, [seed](Point at) {
        // Across the picture x runs over 16 units and y over 8, whole multiples of the period, so
        // opposite edges match. Another factor has to keep to that. The smaller factor for y draws
        // the foam out lengthwise.
        const float foam = Noise({8 * at.x, 4 * at.y}, {.period = 8, .seed = seed});
        const float grain = Noise(8.0f * at, {.period = 8, .seed = seed + 1});
        return Grey(glm::clamp(0.5f + 0.7f * foam + 0.2f * grain, 0.0f, 1.0f));
    });
}

}  // namespace

// Unpainted cells keep the places of those after them. The two water textures are no atlases: they
// differ by seed alone, and may be marked as tiles because their noise repeats at the edges.
SpriteRecipes IceAtlases() {
    return {
        Atlas("TY_ATLAS", {Spike(), Lit(Lights::Stroke, kIce), FrostSeal(), IceShards(kIce),
                           Lit(Star, kWhite), Lit(FrozenGround, Hex(0x4c98f0)), Lit(Threads, kSnow),
                           Petals(4, 0.42f), Lit(Glow, kIce)}),
        Atlas(
            "TYK_ATLAS",
            {FlyingSword(kSnow, kDeepIce), kUnpainted, kUnpainted, kUnpainted, TenMirrors(),
             Flakes(
                 {{{45, 45}, 30}, {{76, 27}, 24}, {{22, 24}, 20}, {{70, 74}, 26}, {{22, 74}, 22}}),
             Lit(Star, kWhite), Cloud(kSnow), Lit(Ring, kIce)}),
        Atlas("TYD_ATLAS",
              {kUnpainted, kUnpainted, SnowWhirl(), Lit(Thrust, kIce), kUnpainted, Petals(7, 0.3f),
               Lit(FrozenGround, kIce), kUnpainted, Lit(Needle, kIce)}),
        Atlas("NM96_ATLAS",
              {Lit(Needle, kPaleIce), IceShards(kPaleIce), Cloud(Hex(0xdcecf8)),
               Lit(Swirl, kBlueWater), Lit(Star, kPaleIce), Lit(Cracks, kPaleIce),
               Lit(Thrust, kBlueWater), Lit(Threads, kBlueWater), Lit(Glow, kPaleIce)}),
        Atlas("NMK_ATLAS",
              {Lit(Halo, kHoly),
               Glowing(Ring(kMiddle, 42, 3) + OpenLotus().Stroked(1.6f), kSpring, kHoly),
               Lit(RollingWaves, kWater), TurnedAbout(FlyingSword(kSnow, kWater)), BattleLotus(),
               Butterfly(), Lit(Star, kHoly), Lit(Burst, kWater), Lit(Glow, kSpring)}),
        {.path = "ZARN_BENCH/TY_WATER_TEX", .paint = [] { return WaterStreaks(5); }, .tiles = true},
        {.path = "ZARN_BENCH/NM_WATER_TEX",
         .paint = [] { return WaterStreaks(12); },
         .tiles = true},
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
