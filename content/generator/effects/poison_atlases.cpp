// The atlases of the two sects of poison; see `skill_atlases.cpp`.
#include "content/generator/effects/bodies.hpp"
#include "content/generator/effects/outlines.hpp"
#include "content/generator/effects/tables.hpp"
#include "content/generator/kit/paint/brush.hpp"
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

using namespace Lights;

constexpr Colour kVenom = Hex(0x78e048);
constexpr Colour kPale = Hex(0xc8ff9c);
constexpr Colour kCurse = Hex(0x9a5ad8);
constexpr Colour kBlood = Hex(0xd83a4c);
constexpr Colour kSteel = Hex(0xaab8c4);
constexpr Colour kBronze = Hex(0xa87c44);
constexpr Colour kEarth = Hex(0x6c5438);
constexpr Colour kSoot = Hex(0x1c1512);
constexpr Colour kEmber = Hex(0xff9a3a);

/// Five thin blades that spin so fast that each draws its own shadow behind it.
Colour SpinningBlades(Point at) {
    constexpr float kBlades = 5;
    constexpr float kReach = 0.56f;
    const float radius = glm::length(at);
    // Counts blades around the circle, so that a blade begins at each whole number. The part with
    // the radius makes them lag further out, by 0.6 radians at 0.5, which curves them.
    const float turn = kBlades * (1.2f * radius - AngleOf(at)) / (2 * glm::pi<float>());
    // Rounding down keeps this within 0..1 for negative turns too: -0.3 gives 0.7.
    const float behind = turn - std::floor(turn);
    // A short soft front, then a shadow that dies away: halfway to the next blade about a tenth is
    // left.
    const float blade = Edge(0, 0.05f, behind) * std::exp(-4.5f * behind);
    const float rim = Bell(radius - kReach, 0.025f);
    const float hub = Bell(radius - 0.13f, 0.03f) + 0.6f * Bell(radius, 0.05f);
    const float light = std::min(blade + 0.5f * rim + 0.8f * hub, 1.0f);
    // A veil of 0.18 stays between the blades, so the disc looks closed while it spins. It is left
    // out near the hub, which has its own light.
    const float there = (0.18f + 0.82f * blade) * Edge(0.08f, 0.16f, radius) + 0.8f * rim + hub;
    return Mix(Hex(0x4c5864), Hex(0xf4f8fc), light)
        .WithAlpha(std::min(there, 1.0f) * Edge(kReach + 0.05f, kReach, radius));
}

/// A toothed rim around the curved arms of a spring.
Shape Gearwork() {
    // The teeth reach from 42 to 48 units off the middle and so overlap the rim, which is centred
    // on 42. The six arms of the spring begin in the small ring and end in the rim, so the whole
    // wheel hangs together.
    return Ring(kMiddle, 42, 3.5f) + Rectangle({48, 2, 52, 8}, 1).Around(kMiddle, 24) +
           Ring(kMiddle, 31, 1.5f) + Circle({50, 13.5f}, 1.7f).Around(kMiddle, 12) +
           Tapered("M 50 42 Q 66 34 62 10", 4, 2).Around(kMiddle, 6) + Ring(kMiddle, 9, 3);
}

/// Thorns and letters between rings.
Shape ThornSeal() {
    // Drawn once at the top, 32 to 39.5 units from the middle, so that it fits between the rings
    // of 30 and 42 when it is repeated around them.
    const Shape letter = Line("M 47 13 H 53 M 50 10.5 V 18 M 47.5 18 L 50 15.5 L 52.5 18", 1);
    // The thorns start on the outer ring and end at 49.5, just inside the square. The corners of
    // the two triangles lie 30 units out, on the inner ring, and make a star of six points.
    return Ring(kMiddle, 42, 1.4f) + Ring(kMiddle, 30, 0.9f) + letter.Around(kMiddle, 12) +
           Stroke("M 50 8 Q 53 5 52 0.5", 2.6f).Around(kMiddle, 18) +
           Polygon({{50, 20}, {76, 65}, {24, 65}}).Stroked(0.9f) +
           Polygon({{50, 80}, {76, 35}, {24, 35}}).Stroked(0.9f) + Ring(kMiddle, 9, 1) +
           Stroke("M 50 43 Q 55 50 50 57 Q 45 50 50 43", 2.4f);
}

/// A lid of iron with slots, out of which the spikes come.
CellPainter TrapPlate() {
    const Shape slots = Rectangle({48.5f, 15, 51.5f, 27}, 1.5f).Around(kMiddle, 12);
    // The slots and the thin ring are real holes in the lid, not lines drawn upon it.
    const Shape lid = Circle(kMiddle, 43) - slots - Ring(kMiddle, 25, 1.2f);
    // From the back to the front: the frame, the lid upon it, the rivets over their seam, and the
    // seal at half its size, within the ring of slots.
    return Layered({Carved({{Ring(kMiddle, 45, 4), kBronze, 2, 0.5f, 0.3f},
                            {lid, Hex(0x54504c), 2, 0.3f, 0.5f},
                            {Circle({50, 8}, 1.8f).Around(kMiddle, 16), kBronze, 1.5f, 0.6f}}),
                    Resized(Inscribed(ThornSeal(), kVenom), 0.5f)});
}

/// They break out of the earth, with poison on their tips.
CellPainter Spikes() {
    std::vector<Carving> pieces;
    const struct {
        float x, top, width;
    } spikes[] = {{25, 42, 5},   {75, 40, 5}, {38, 24, 5.5f}, {63, 20, 5.5f}, {16, 62, 4.5f},
                  {50, 6, 6.5f}, {85, 60, 4}, {31, 52, 5},    {57, 40, 5},    {70, 56, 4.5f}};
    for (const auto& spike : spikes) {
        // The spikes lean away from the middle, and the outer ones stand a little higher. One at x
        // = 25 has its foot at (25, 89.5) and its tip at x = 19.5.
        const float lean = 0.22f * (spike.x - 50);
        const Point foot(spike.x, 92 - 0.1f * std::abs(spike.x - 50));
        const Point tip(spike.x + lean, spike.top);
        // Each spike is followed by its own poison, so that a later spike covers both. The poison
        // starts at 0.68 of the length, where a steel of width 5 has thinned to 1.87; with 0.36 of
        // 5 = 1.8 it just stays on the metal.
        pieces.push_back({Tapered(Polyline{foot, tip}, spike.width, 0.4f), kSteel, 2.5f, 0.8f});
        pieces.push_back(
            {Tapered(Polyline{foot + 0.68f * (tip - foot), tip}, 0.36f * spike.width, 0.4f), kVenom,
             1.5f, 0.9f});
    }
    return Layered({Carved(std::move(pieces)), FromColours([](Point at) {
                        // Loose earth at their feet
                        const float grain = Noise(6.0f * at, {.octaves = 4, .seed = 12});
                        // Here the square is -1..1 with y upward, so -0.84 is the 92 at which the
                        // spikes have their feet. The earth lies in front of them and hides where
                        // they end.
                        const float heap =
                            Bell(at.y + 0.84f, 0.07f) * Edge(0.9f, 0.5f, std::abs(at.x));
                        // The grain is added before the threshold, which makes the heap's edge
                        // crumbly instead of smooth.
                        return Darker(kEarth, 0.2f - 0.5f * grain)
                            .WithAlpha(Edge(0.3f, 0.75f, heap + 0.6f * grain));
                    })});
}

/// Iron thorns that lie with one point up, whichever way they fall.
CellPainter Caltrops() {
    // All four thorns start in the middle of the square, since the copies below are scaled and
    // turned about it.
    const Shape one =
        Tapered("M 50 50 L 50 39", 3.4f, 0.5f) + Tapered("M 50 50 L 40 55", 3.4f, 0.5f) +
        Tapered("M 50 50 L 60 54", 3.4f, 0.5f) + Tapered("M 50 50 L 52 60", 3.4f, 0.5f);
    Shape many;
    for (int i = 0; i < 15; ++i) {
        const Point at = Scattered(i, 15, 42);
        // Scale and turn come before the move; the other way round they would swing the thorn
        // about the middle of the picture. The sizes lie between 0.5 and 1, and come from the
        // number alone, so each run paints the same.
        many += one.Scaled(0.75f + 0.25f * std::sin(2.0f * i), kMiddle)
                    .Turned(53.0f * i, kMiddle)
                    .Moved(at - kMiddle);
    }
    return Carved({{many, kSteel, 1.6f, 0.8f}});
}

/// Heavy links that lie flat and stand on edge by turns.
Shape ChainRing() {
    // Ten links lie flat, 36 degrees apart. The ten on edge are turned by half of that, 18
    // degrees, and so bridge the gaps.
    return (Ellipse({50, 10}, {10, 6}) - Ellipse({50, 10}, {5.6f, 2.2f})).Around(kMiddle, 10) +
           Line("M 43.5 10 H 56.5", 4).Turned(18, kMiddle).Around(kMiddle, 10);
}

/// The seal burns in a disc of dark earth.
CellPainter BurningSeal() {
    return Layered({FromColours([](Point at) {
                        const float radius = glm::length(at);
                        // Squared below, so the violet keeps to the outer part and the middle
                        // stays dark behind the letters.
                        const float heat = Edge(0.2f, 0.95f, radius);
                        return Mix(Hex(0x1c0c30), Hex(0x8034d0), heat * heat)
                            .WithAlpha(0.7f * Edge(0.97f, 0.88f, radius));
                    }),
                    Inscribed(ThornSeal(), Hex(0xb45cff)), Inscribed(ThornSeal(), Hex(0xe0a8ff))});
}

/// The iron jaws of a trap, which have just shut.
CellPainter Snare() {
    const Shape bow =
        Area("M 2 50 Q 6 12 50 8 Q 94 12 98 50 L 86 50 Q 82 26 50 22 Q 18 26 14 50 Z");
    const Shape bolts = Circle({50, 15}, 2.6f) + Circle({22, 24}, 2.4f) + Circle({78, 24}, 2.4f);
    // The teeth reach beyond the middle line at 50, so those of both jaws interlock: a tip at (25,
    // 56) comes to (75, 44) when it is turned.
    const Shape teeth = Area(
        "M 14 34 L 24 26 L 25 56 Z M 29 25 L 41 21 L 37 58 Z "
        "M 45 20 L 57 20 L 51 60 Z M 61 21 L 73 26 L 66 57 Z "
        "M 77 27 L 87 36 L 79 54 Z");
    std::vector<Carving> pieces;
    // The lower jaw shuts between the teeth of the upper one.
    for (const float turn : {180.0f, 0.0f}) {
        pieces.push_back({teeth.Turned(turn, kMiddle), Hex(0xd4e0ec), 3, 1});
        pieces.push_back({bow.Turned(turn, kMiddle), Hex(0x5c5470), 4, 0.7f, 0.3f});
        pieces.push_back({bolts.Turned(turn, kMiddle), kBronze, 2, 1});
    }
    return Layered({Ghost(bow + bow.Turned(180, kMiddle), kCurse, {.body = 0, .halo = 1.4f}),
                    Carved(std::move(pieces))});
}

// These fly to the right.

/// A stout arrow with a barbed, bloody head, trailing poison.
CellPainter Dart() {
    // The shaft begins under the feathers and ends under the head; both are painted after it and
    // hide its ends.
    const Shape shaft = Tapered("M 12 50 L 66 50", 5, 6.5f);
    const Shape head =
        Area("M 98 50 Q 78 36 54 26 L 63 44 L 60 50 L 63 56 L 54 74 Q 78 64 98 50 Z");
    const Shape feathers = Area("M 2 33 L 21 36 L 33 50 L 21 64 L 2 67 L 13 50 Z");
    // The plus turns the lambda into a plain function pointer. Without it both forms of Lit would
    // fit equally well and the call would not compile.
    return Layered({Lit(
                        +[](Point at) {
                            // Zero at the tail and one at the tip. The trail widens from 0.1 to
                            // 0.35 on the way and fades at both ends, so that it is not cut off at
                            // the edge of the cell.
                            const float along = (at.x + 1) / 2;
                            return 0.75f * Bell(at.y, 0.1f + 0.25f * along) * Edge(0, 0.5f, along) *
                                   Edge(1, 0.45f, along);
                        },
                        kVenom),
                    Carved({{feathers, Hex(0x70e030), 3, 0.2f},
                            {shaft, Hex(0x6c4428), 2.5f, 0.4f},
                            {head, Hex(0xd8203c), 5, 1}})});
}

CellPainter ThrownNeedle(Colour colour) {
    // Five units thick on the left and a mere point on the right. The same outline is used for the
    // glow behind and for the metal.
    const Shape needle = Area("M 3 47.5 L 97 50 L 3 52.5 Z");
    return Layered({Ghost(needle, colour, {.body = 0.4f, .halo = 0.7f}),
                    Carved({{needle, Lighter(colour, 0.4f), 1.5f, 1}})});
}

/// It nails the soul down: forged iron, with burning letters.
CellPainter SoulNail() {
    const Shape head = Area("M 5 33 Q 12 30 17 34 L 17 66 Q 12 70 5 67 Q 2 50 5 33 Z");
    // Begins two units inside the head, which is painted over it, so that no gap shows between
    // them.
    const Shape shank = Area("M 15 42 L 62 45 L 97 50 L 62 55 L 15 58 Z");
    // They keep to the heights 47 to 53, well within the shank at that place.
    const Shape letters = Line(
        "M 26 47 L 30 53 M 30 47 L 26 53 M 38 47 V 53 M 35 50 H 41 M 47 47 L 50 53 L 53 47", 1.3f);
    return Layered(
        {Ghost(head + shank, kCurse, {.body = 0, .halo = 1.3f}),
         Carved({{shank, Hex(0x7c5cb0), 4, 0.9f, 0.2f}, {head, Hex(0x9470c8), 4, 0.9f, 0.2f}}),
         Inscribed(letters, Hex(0xd8a0ff))});
}

/// Liquid that is thrown apart, in arms and drops.
Shape Spatter(int arms, float reach) {
    Shape liquid = Circle(kMiddle, 0.34f * reach);
    for (int arm = 0; arm < arms; ++arm) {
        // Evenly shared angles, shifted by up to 14 degrees. Sines of the arm's number stand in
        // for chance, so equal arguments give the very same spatter.
        const float turn = 360.0f * arm / arms + 14 * std::sin(5.1f * arm);
        // Between 0.3 and 0.9 of the reach. For a reach of 42 the first arm ends at about 36.
        const float far = reach * (0.6f + 0.3f * std::sin(2.3f * arm + 1));
        const float drop = 2.6f + 1.2f * std::sin(1.9f * arm);
        // The arm thins to 2.4 on the first 60 percent of its way and swells from the same 2.4
        // into a drop, so its two halves meet without a step.
        liquid += Tapered(Polyline{kMiddle, Polar(kMiddle, turn, 0.6f * far)}, 0.3f * reach, 2.4f);
        liquid += Tapered(Polyline{Polar(kMiddle, turn, 0.6f * far), Polar(kMiddle, turn, far)},
                          2.4f, 2 * drop);
        // A loose drop 8 units beyond the arm and a little aside. With a reach of 42 the furthest
        // drop still ends before 48, so the cell does not cut it.
        liquid += Circle(Polar(kMiddle, turn + 5, far + 8), 0.5f * drop);
    }
    return liquid;
}

/// Wet and clear, with light in its edges.
CellPainter Splash(Colour colour) {
    const Shape liquid = Spatter(13, 42);
    // The same spatter, smaller and drawn towards a point up and left of the middle, so that its
    // arms run roughly within those of the liquid, like light from that side.
    const Shape glints = Spatter(13, 42).Scaled(0.55f, {44, 42});
    return Layered(
        {Ghost(liquid, colour,
               {.body = 0.85f, .rim = 2.4f, .halo = 0.5f, .light = Lighter(colour, 0.75f)}),
         Ghost(glints, Lighter(colour, 0.6f).WithAlpha(0.6f),
               {.body = 0.3f, .rim = 2, .halo = 0})});
}

/// Jets of poison that burst out of the ground and fall apart into drops.
CellPainter Geyser() {
    std::array<Shape, 3> layers;
    for (int jet = -6; jet <= 6; ++jet) {
        const float aside = 6.6f * jet;
        // The jets in the middle rise highest, since a smaller y is higher: the middle one has 9,
        // the outermost on the right about 52. The sine keeps the row from being a smooth arch.
        const float top = 9 + 0.03f * aside * aside + 8 * std::sin(2.7f * jet);
        // The feet stand close together, within 8 units of the middle, while the ends spread to
        // almost 40, which makes a fan.
        const Polyline arch =
            Curve({50 + 0.2f * aside, 97}, {50 + 0.45f * aside, top - 8}, {50 + aside, top + 10});
        // Runs 0, 1, 2 and again from 0, so neighbouring jets are of different colours. The last
        // layer is in front and gets thinner jets, so that the others still show.
        const int layer = (jet + 6) % 3;
        layers[layer] += Tapered(arch, layer == 2 ? 6.0f : 12.0f, 2.6f);
        // The drops go to the next layer, so that they stand out against their own jet: those of
        // the middle one, in layer 0, are painted with layer 1.
        layers[(jet + 7) % 3] += Circle({50 + 1.08f * aside, top + 17}, 3) +
                                 Circle({50 + 1.02f * aside, top + 2}, 2.2f) +
                                 Circle({50 + 0.8f * aside, top - 5}, 1.6f);
    }
    const auto jets = [](const Shape& shape, Colour colour, Colour light) {
        return Ghost(shape, colour,
                     {.body = 1, .rim = 2, .halo = 0.5f, .frays = 0.15f, .light = light});
    };
    return Layered({jets(layers[0], Hex(0x4c1490), Hex(0xa860ff)),
                    jets(layers[1], Hex(0x8028d8), Hex(0xe0a0ff)),
                    jets(layers[2], Hex(0x58c020), Hex(0xe8ffa0))});
}

/// A petal that is bright only at its edge, in two rings.
CellPainter Petals() {
    // Stands at the top and is repeated every 45 degrees. The inner ring is turned by half of
    // that, so that its smaller petals fill the gaps.
    const Shape petal = Area("M 50 44 Q 41 30 50 3 Q 59 30 50 44 Z");
    return Layered({Ghost(petal.Around(kMiddle, 8), kCurse,
                          {.body = 0.22f, .rim = 2, .halo = 0.35f, .light = Hex(0xf0c8ff)}),
                    Ghost(petal.Scaled(0.62f, kMiddle).Turned(22.5f, kMiddle).Around(kMiddle, 8),
                          kVenom, {.body = 0.2f, .rim = 2, .halo = 0.3f, .light = kPale})});
}

/// A cobra of smoke, reared up with its hood spread.
CellPainter Snake() {
    // Begins as a thin tail at the lower right and thickens to 11 at the neck. The neck ends at y
    // = 46, behind the hood, which reaches down to 54 and is painted later.
    const Shape coils =
        Tapered("M 88 88 Q 60 98 34 90 Q 10 80 32 74 Q 74 78 68 62 Q 62 54 54 46", 3, 11);
    const Shape hood = Area("M 50 54 Q 28 44 34 24 Q 38 12 50 10 Q 62 12 66 24 Q 72 44 50 54 Z");
    const Shape head = Area("M 50 30 Q 41 24 43 15 Q 50 5 57 15 Q 59 24 50 30 Z");
    const Shape eyes = Ellipse({46.5f, 18}, {1.4f, 2.2f}).Mirrored(50);
    const Shape tongue = Line("M 50 28 V 37 M 50 37 L 47 42 M 50 37 L 53 42", 1);
    return Layered({Ghost(coils, kCurse, {.body = 0.6f, .halo = 0.6f, .light = Hex(0xe8d0ff)}),
                    Ghost(hood - Line("M 43 30 Q 50 38 57 30 M 42 38 Q 50 46 58 38", 1.3f), kCurse,
                          {.body = 0.7f, .halo = 0.6f, .light = Hex(0xe8d0ff)}),
                    Ghost(head, Hex(0xb480f0), {.body = 0.9f, .rim = 2, .halo = 0.3f}),
                    Inscribed(eyes, kVenom), Inscribed(tongue, kBlood)});
}

/// A skull on the palm, which points to the right.
Shape PalmSign() {
    // Turned first and fitted afterwards, so the box is where the finished sign lies. The quarter
    // turn is the one that the hand gets.
    return Motif::Skull().Turned(90, kMiddle).Fitted({30, 40, 50, 60});
}

/// A poisoned palm that strikes to the right, out of a cloud of the sand that it throws.
CellPainter VenomPalm() {
    // The fitting comes first, so that the hand has a known size before it shrinks, turns its
    // fingers from up to the right and moves on by 8 units.
    const auto ahead = [](const Shape& part) {
        return part.Fitted({6, 4, 94, 96}).Scaled(0.82f, kMiddle).Turned(90, kMiddle).Moved({8, 0});
    };
    const Shape hand = ahead(OpenHand());
    const Shape lines = ahead(OpenHand() + PalmLines()) - hand;
    Shape sand;
    Shape dust;
    for (int grain = 0; grain < 90; ++grain) {
        // The root crowds the grains towards the hand.
        const float along = std::sqrt((grain + 0.5f) / 90);
        // The cloud narrows to the right: a grain can be about 47 units aside at the left end, but
        // less than 5 at the right, where the last one has x = 64.8. Even grains are sand, odd
        // ones dust.
        const float aside = (1.1f - along) * 46 * std::sin(2.4f * grain);
        (grain % 2 == 0 ? sand : dust) +=
            Circle({3 + 62 * along, 50 + aside}, 1.1f + 0.9f * std::abs(std::sin(5.1f * grain)));
    }
    // The green ghost has no body, only a halo, and lies under the hand, so it shows just around
    // it. The next ghost lies over the hand and lights its edge, and the sign comes last.
    return Layered({Resized(Cloud(Hex(0xd8b060), 23), 0.9f),
                    Carved({{sand, Hex(0xe8c068), 1, 0.4f}, {dust, Hex(0x8c48c0), 1, 0.4f}}),
                    Ghost(hand, Hex(0x70f020), {.body = 0, .halo = 1.5f}),
                    Carved({{hand, Hex(0x6420a8), 7, 0.7f}}),
                    Ghost(hand - lines, Hex(0x8c3cd8),
                          {.body = 0, .rim = 3, .halo = 0, .light = Hex(0xc8ff70)}),
                    Inscribed(PalmSign(), Hex(0x9cff38))});
}

/// Wasps, each on its own way.
CellPainter Insects() {
    // The wasp looks to the right and lies around the middle of the square, about which it is
    // scaled and turned below.
    const Shape body = Ellipse(kMiddle, {3.4f, 1.7f}) + Circle({54.4f, 50}, 1.5f);
    const Shape wings = Ellipse({49.5f, 46.4f}, {1.9f, 3.6f}).Turned(-24, kMiddle) +
                        Ellipse({49.5f, 53.6f}, {1.9f, 3.6f}).Turned(24, kMiddle);
    Shape bodies;
    Shape allWings;
    for (int i = 0; i < 16; ++i) {
        const Point at = Scattered(i, 16, 43);
        // Body and wings pass through the same steps with the same number, so they still fit
        // together although they are gathered in two shapes. They are kept apart because the wings
        // are painted as a clear ghost and the bodies as solid carvings over them.
        const auto placed = [&](const Shape& part) {
            return part.Scaled(0.95f + 0.3f * std::sin(1.7f * i), kMiddle)
                .Turned(71.0f * i, kMiddle)
                .Moved(at - kMiddle);
        };
        bodies += placed(body);
        allWings += placed(wings);
    }
    return Layered({Ghost(allWings, kPale, {.body = 0.35f, .rim = 1, .halo = 0.2f}),
                    Carved({{bodies, Hex(0x5c3484), 1.4f, 0.9f}})});
}

/// A skull in its own wind: it flies to the left.
CellPainter GhostWind() {
    const Shape skull = Motif::Skull().Fitted({5, 30, 41, 70});
    // The tails start behind the skull, which is painted after them and hides their blunt
    // beginnings.
    const Shape tails = Stroke("M 24 38 Q 50 22 70 34 Q 84 40 97 30", 9) +
                        Stroke("M 30 50 Q 56 42 74 52 Q 86 58 96 50", 10) +
                        Stroke("M 24 62 Q 48 76 68 66 Q 82 60 94 70", 9);
    return Layered({Ghost(tails, Hex(0x98e08c), {.body = 0.5f, .rim = 5, .halo = 0.5f}),
                    Ghost(skull, Hex(0xb8f0a8), {.body = 0.9f, .rim = 3.5f, .halo = 0.8f})});
}

/// Glowing veins in wet, poisoned earth.
CellPainter PoisonedGround() {
    return Layered({Stain(
                        +[](Point at) { return 0.85f * Blot(at); }, Hex(0x38146c)),
                    FromColours([](Point at) {
                        // Capped at one, which Cracks reaches here from about 0.71 on. The vein
                        // also sets how solid the colour is, while its square sets the paleness:
                        // at 0.5 it is half clear but only a quarter pale, so just the core glows.
                        const float vein = std::min(1.4f * Cracks(at), 1.0f);
                        return Mix(Hex(0x2c9414), Hex(0xa0f050), vein * vein).WithAlpha(vein);
                    })});
}

/// A broad blade of blood, curved like a sabre, that flies to the left in a glow.
CellPainter BloodBlade(Colour body, Colour glow) {
    const Shape blade = Area("M 74 3 Q 14 12 5 50 Q 14 88 74 97 Q 40 78 36 50 Q 40 22 74 3 Z");
    // Follows the outer curve of the blade, a little inside it, and tapers off nothing: it is one
    // even stroke.
    const Shape groove = Stroke("M 58 14 Q 18 26 17 50 Q 18 74 58 86", 4);
    // The glow lies behind the blade and is all halo; the groove lies upon it in a lighter tone of
    // the same colour.
    return Layered({Ghost(blade, glow, {.body = 0, .halo = 1.6f}), Carved({{blade, body, 9, 1}}),
                    Ghost(groove, Lighter(body, 0.7f), {.body = 0.8f, .halo = 0.3f})});
}

/// A pool that mirrors the sky here and there.
Colour Puddle(Point at) {
    const float deep = std::min(Blot(at), 1.0f);
    // The noise is read at a shifted place and on a coarse scale, which gives a few large patches.
    const float shine =
        Edge(0.15f, 0.5f, Noise(2.2f * at + Point(3, 1), {.octaves = 2, .seed = 8}));
    // The shine is weighted with the depth, so that the thin edge does not mirror. From a depth of
    // 0.4 on the pool is 0.85 solid.
    return Mix(Mix(kVenom, Hex(0x3c8420), deep), kPale, 0.6f * shine * deep)
        .WithAlpha(0.85f * Edge(0.05f, 0.4f, deep));
}

}  // namespace

// The place in a list decides which cell a picture fills, in rows of three from the top left. An
// unpainted entry holds a place open: in DML_ATLAS six of them put the petals first in the third
// row. Taking an entry out would shift all that follow it in that atlas.
SpriteRecipes PoisonAtlases() {
    return {
        // Đường Môn
        Atlas("DM_ATLAS", {FromColours(SpinningBlades), Lit(Burst, kEmber),
                           Carved({{Gearwork(), kBronze, 1.8f, 0.8f, 0.3f}}), ThrownNeedle(kSteel),
                           Lit(Star, Hex(0xffe0a0)), Stain(Blot, kSoot), Lit(Arc, kEmber),
                           Cloud(Hex(0xb8c8a8)), Lit(Glow, kEmber)}),
        Atlas("DMB_ATLAS",
              {TrapPlate(), Spikes(), Caltrops(), Carved({{ChainRing(), Hex(0xb4bccc), 2.4f, 1}}),
               Snare(), Cloud(kPale), Lit(Star, kPale), BurningSeal()}),
        Atlas("DMT_ATLAS", {Dart(), kUnpainted, ThrownNeedle(kPale), SoulNail(), Splash(kVenom),
                            Cloud(kVenom), Inscribed(ChainRing(), kCurse), Lit(Star, kPale)}),
        Atlas("DML_ATLAS", {kUnpainted, kUnpainted, kUnpainted, kUnpainted, kUnpainted, kUnpainted,
                            Petals(), Lit(Ring, kVenom), Cloud(Hex(0xa8d890))}),

        // Ngũ Độc
        Atlas("NDD_ATLAS", {BloodBlade(Hex(0xc81028), kVenom), BloodBlade(Hex(0x7c20c0), kBlood),
                            Lit(Thrust, kCurse), Lit(ThreeArcs, Hex(0xb890ff)), PoisonedGround(),
                            Cloud(kVenom), Splash(kBlood), Snake(), Lit(Star, kPale)}),
        Atlas("NDC_ATLAS", {VenomPalm(), Geyser(), GhostWind(), kUnpainted, Splash(Hex(0x9434e8)),
                            Insects(), PoisonedGround(), FromColours([](Point at) {
                                return BubbleAt(1.3f * at, Hex(0xa040ff));
                            })}),
        LargeAtlas("NDH_ATLAS", {FromColours(CrackedGround), Lit(Cracks, kPale),
                                 Inscribed(ThornSeal(), kVenom), Stone(kEarth, 3)}),
        Atlas("ND_ATLAS", {Cloud(kWhite), Splash(kPale), Inscribed(ThornSeal(), kVenom),
                           FromColours([](Point at) { return BubbleAt(1.5f * at, Hex(0xc8e4f0)); }),
                           Lit(Burst, kWhite), FromColours(Puddle), Cloud(kWhite, 19),
                           Lit(Swirl, kWhite), Lit(Glow, kWhite)}),
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
