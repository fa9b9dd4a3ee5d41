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
    const float turn = kBlades * (1.2f * radius - AngleOf(at)) / (2 * glm::pi<float>());
    const float behind = turn - std::floor(turn);
    const float blade = Edge(0, 0.05f, behind) * std::exp(-4.5f * behind);
    const float rim = Bell(radius - kReach, 0.025f);
    const float hub = Bell(radius - 0.13f, 0.03f) + 0.6f * Bell(radius, 0.05f);
    const float light = std::min(blade + 0.5f * rim + 0.8f * hub, 1.0f);
    const float there = (0.18f + 0.82f * blade) * Edge(0.08f, 0.16f, radius) + 0.8f * rim + hub;
    return Mix(Hex(0x4c5864), Hex(0xf4f8fc), light)
        .WithAlpha(std::min(there, 1.0f) * Edge(kReach + 0.05f, kReach, radius));
}

/// A toothed rim around the curved arms of a spring.
Shape Gearwork() {
    return Ring(kMiddle, 42, 3.5f) + Rectangle({48, 2, 52, 8}, 1).Around(kMiddle, 24) +
           Ring(kMiddle, 31, 1.5f) + Circle({50, 13.5f}, 1.7f).Around(kMiddle, 12) +
           Tapered("M 50 42 Q 66 34 62 10", 4, 2).Around(kMiddle, 6) + Ring(kMiddle, 9, 3);
}

/// Thorns and letters between rings.
Shape ThornSeal() {
    const Shape letter = Line("M 47 13 H 53 M 50 10.5 V 18 M 47.5 18 L 50 15.5 L 52.5 18", 1);
    return Ring(kMiddle, 42, 1.4f) + Ring(kMiddle, 30, 0.9f) + letter.Around(kMiddle, 12) +
           Stroke("M 50 8 Q 53 5 52 0.5", 2.6f).Around(kMiddle, 18) +
           Polygon({{50, 20}, {76, 65}, {24, 65}}).Stroked(0.9f) +
           Polygon({{50, 80}, {76, 35}, {24, 35}}).Stroked(0.9f) + Ring(kMiddle, 9, 1) +
           Stroke("M 50 43 Q 55 50 50 57 Q 45 50 50 43", 2.4f);
}

/// A lid of iron with slots, out of which the spikes come.
CellPainter TrapPlate() {
    const Shape slots = Rectangle({48.5f, 15, 51.5f, 27}, 1.5f).Around(kMiddle, 12);
    const Shape lid = Circle(kMiddle, 43) - slots - Ring(kMiddle, 25, 1.2f);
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
        const float lean = 0.22f * (spike.x - 50);
        const Point foot(spike.x, 92 - 0.1f * std::abs(spike.x - 50));
        const Point tip(spike.x + lean, spike.top);
        pieces.push_back({Tapered(Polyline{foot, tip}, spike.width, 0.4f), kSteel, 2.5f, 0.8f});
        pieces.push_back(
            {Tapered(Polyline{foot + 0.68f * (tip - foot), tip}, 0.36f * spike.width, 0.4f), kVenom,
             1.5f, 0.9f});
    }
    return Layered({Carved(std::move(pieces)), FromColours([](Point at) {
                        // Loose earth at their feet
                        const float grain = Noise(6.0f * at, {.octaves = 4, .seed = 12});
                        const float heap =
                            Bell(at.y + 0.84f, 0.07f) * Edge(0.9f, 0.5f, std::abs(at.x));
                        return Darker(kEarth, 0.2f - 0.5f * grain)
                            .WithAlpha(Edge(0.3f, 0.75f, heap + 0.6f * grain));
                    })});
}

/// Iron thorns that lie with one point up, whichever way they fall.
CellPainter Caltrops() {
    const Shape one =
        Tapered("M 50 50 L 50 39", 3.4f, 0.5f) + Tapered("M 50 50 L 40 55", 3.4f, 0.5f) +
        Tapered("M 50 50 L 60 54", 3.4f, 0.5f) + Tapered("M 50 50 L 52 60", 3.4f, 0.5f);
    Shape many;
    for (int i = 0; i < 15; ++i) {
        const Point at = Scattered(i, 15, 42);
        many += one.Scaled(0.75f + 0.25f * std::sin(2.0f * i), kMiddle)
                    .Turned(53.0f * i, kMiddle)
                    .Moved(at - kMiddle);
    }
    return Carved({{many, kSteel, 1.6f, 0.8f}});
}

/// Links that lie flat and stand on edge by turns.
Shape ChainRing() {
    return (Ellipse({50, 9}, {5.4f, 3.4f}) - Ellipse({50, 9}, {3.2f, 1.4f})).Around(kMiddle, 20) +
           Line("M 46.5 9 H 53.5", 1.9f).Turned(9, kMiddle).Around(kMiddle, 20);
}

/// The toothed jaws of a trap, half shut.
CellPainter Snare() {
    const Shape bow = Tapered("M 50 90 Q 12 84 9 46 Q 9 28 24 14", 6, 3);
    const Shape teeth =
        Tapered("M 13 66 L 32 60", 4.5f, 0.5f) + Tapered("M 9 49 L 30 48", 4.5f, 0.5f) +
        Tapered("M 11 33 L 32 38", 4.5f, 0.5f) + Tapered("M 21 79 L 36 70", 4.5f, 0.5f) +
        Tapered("M 22 16 L 38 27", 4.5f, 0.5f);
    return Layered({Ghost((bow + teeth).Mirrored(50), kVenom, {.body = 0, .halo = 1.1f}),
                    Carved({{teeth.Mirrored(50), kSteel, 1.8f, 0.9f},
                            {bow.Mirrored(50), Hex(0x5c6c50), 3, 0.6f, 0.3f}})});
}

// These fly to the right.

/// A slim shaft with a broad head, trailing poison.
CellPainter Dart() {
    const Shape shaft = Tapered("M 10 50 L 74 50", 2.4f, 3.2f);
    const Shape head = Area("M 70 50 L 66 42 L 97 50 L 66 58 Z");
    const Shape feathers = Area("M 4 43 L 18 45 L 26 50 L 18 55 L 4 57 L 11 50 Z");
    return Layered({Ghost(Tapered("M 4 50 L 90 50", 2, 9), kVenom, {.body = 0.35f, .halo = 0.8f}),
                    Carved({{feathers, kVenom, 2, 0.2f},
                            {shaft, Hex(0x70583c), 1.5f, 0.4f},
                            {head, kSteel, 2.5f, 1}})});
}

CellPainter ThrownNeedle(Colour colour) {
    const Shape needle = Area("M 3 47.5 L 97 50 L 3 52.5 Z");
    return Layered({Ghost(needle, colour, {.body = 0.4f, .halo = 0.7f}),
                    Carved({{needle, Lighter(colour, 0.4f), 1.5f, 1}})});
}

/// It nails the soul down: forged iron, with burning letters.
CellPainter SoulNail() {
    const Shape head = Area("M 5 33 Q 12 30 17 34 L 17 66 Q 12 70 5 67 Q 2 50 5 33 Z");
    const Shape shank = Area("M 15 42 L 62 45 L 97 50 L 62 55 L 15 58 Z");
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
        const float turn = 360.0f * arm / arms + 14 * std::sin(5.1f * arm);
        const float far = reach * (0.6f + 0.3f * std::sin(2.3f * arm + 1));
        const float drop = 2.6f + 1.2f * std::sin(1.9f * arm);
        liquid += Tapered(Polyline{kMiddle, Polar(kMiddle, turn, 0.6f * far)}, 0.3f * reach, 2.4f);
        liquid += Tapered(Polyline{Polar(kMiddle, turn, 0.6f * far), Polar(kMiddle, turn, far)},
                          2.4f, 2 * drop);
        liquid += Circle(Polar(kMiddle, turn + 5, far + 8), 0.5f * drop);
    }
    return liquid;
}

/// Wet and clear, with light in its edges.
CellPainter Splash(Colour colour) {
    const Shape liquid = Spatter(13, 42);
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
        const float aside = 7.2f * jet;
        const float top = 7 + 0.03f * aside * aside + 8 * std::sin(2.7f * jet);
        const Polyline arch =
            Curve({50 + 0.2f * aside, 97}, {50 + 0.45f * aside, top - 8}, {50 + aside, top + 10});
        layers[(jet + 6) % 3] += Tapered(arch, 9, 1.6f);
        layers[(jet + 7) % 3] += Circle({50 + 1.08f * aside, top + 16}, 2.2f) +
                                 Circle({50 + 1.02f * aside, top + 2}, 1.5f) +
                                 Circle({50 + 0.8f * aside, top - 5}, 1.1f);
    }
    const auto jets = [](const Shape& shape, Colour colour) {
        return Ghost(shape, colour,
                     {.body = 0.8f, .rim = 2, .halo = 0.5f, .frays = 0.2f, .light = Hex(0xf4ffd0)});
    };
    return Layered({jets(layers[0], Hex(0x38a020)), jets(layers[1], Hex(0x58cc2c)),
                    jets(layers[2], Hex(0x98f048))});
}

/// A petal that is bright only at its edge, in two rings.
CellPainter Petals() {
    const Shape petal = Area("M 50 44 Q 41 30 50 3 Q 59 30 50 44 Z");
    return Layered({Ghost(petal.Around(kMiddle, 8), kCurse,
                          {.body = 0.22f, .rim = 2, .halo = 0.35f, .light = Hex(0xf0c8ff)}),
                    Ghost(petal.Scaled(0.62f, kMiddle).Turned(22.5f, kMiddle).Around(kMiddle, 8),
                          kVenom, {.body = 0.2f, .rim = 2, .halo = 0.3f, .light = kPale})});
}

/// A cobra of smoke, reared up with its hood spread.
CellPainter Snake() {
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

/// It reaches to the right, out of its own smoke.
CellPainter Claw() {
    Shape hand =
        Area("M 3 46 Q 24 47 36 39 Q 50 33 60 40 Q 66 50 60 61 Q 46 69 34 62 Q 22 56 3 53 Z");
    for (const std::string_view finger :
         {"M 54 41 Q 70 22 88 33", "M 59 46 Q 82 35 97 47", "M 60 54 Q 82 51 95 62",
          "M 56 60 Q 74 66 84 78", "M 38 60 Q 50 84 68 83"}) {
        hand += Tapered(finger, 9.5f, 0.8f);
    }
    return Layered({FromColours([](Point at) {
                        const Colour puff = Puff(1.1f * at + Point(0.2f, 0), 0.35f, 2.4f, 11);
                        return Colour{0.2f * puff.r, 0.3f * puff.g, 0.24f * puff.b, 0.9f * puff.a};
                    }),
                    Ghost(hand, Hex(0x4cac40),
                          {.body = 0.55f, .rim = 2.4f, .halo = 0.7f, .light = Hex(0xb8f0a0)})});
}

/// Wasps, each on its own way.
CellPainter Insects() {
    const Shape body = Ellipse(kMiddle, {3.4f, 1.7f}) + Circle({54.4f, 50}, 1.5f);
    const Shape wings = Ellipse({49.5f, 46.4f}, {1.9f, 3.6f}).Turned(-24, kMiddle) +
                        Ellipse({49.5f, 53.6f}, {1.9f, 3.6f}).Turned(24, kMiddle);
    Shape bodies;
    Shape allWings;
    for (int i = 0; i < 16; ++i) {
        const Point at = Scattered(i, 16, 43);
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
    const Shape tails = Stroke("M 24 38 Q 50 22 70 34 Q 84 40 97 30", 9) +
                        Stroke("M 30 50 Q 56 42 74 52 Q 86 58 96 50", 10) +
                        Stroke("M 24 62 Q 48 76 68 66 Q 82 60 94 70", 9);
    return Layered({Ghost(tails, Hex(0x98e08c), {.body = 0.5f, .rim = 5, .halo = 0.5f}),
                    Ghost(skull, Hex(0xb8f0a8), {.body = 0.9f, .rim = 3.5f, .halo = 0.8f})});
}

/// Poisoned veins in wet, dark earth.
CellPainter PoisonedGround() {
    return Layered(
        {Stain(+[](Point at) { return 0.55f * Blot(at); }, Hex(0x24401a)), Stain(Cracks, kVenom)});
}

/// A pool that mirrors the sky here and there.
Colour Puddle(Point at) {
    const float deep = std::min(Blot(at), 1.0f);
    const float shine =
        Edge(0.15f, 0.5f, Noise(2.2f * at + Point(3, 1), {.octaves = 2, .seed = 8}));
    return Mix(Mix(kVenom, Hex(0x3c8420), deep), kPale, 0.6f * shine * deep)
        .WithAlpha(0.85f * Edge(0.05f, 0.4f, deep));
}

}  // namespace

SpriteRecipes PoisonAtlases() {
    return {
        // Đường Môn
        Atlas("DM_ATLAS", {FromColours(SpinningBlades), Lit(Burst, kEmber),
                           Carved({{Gearwork(), kBronze, 1.8f, 0.8f, 0.3f}}), ThrownNeedle(kSteel),
                           Lit(Star, Hex(0xffe0a0)), Stain(Blot, kSoot), Lit(Arc, kEmber),
                           Cloud(Hex(0xb8c8a8)), Lit(Glow, kEmber)}),
        Atlas("DMB_ATLAS", {TrapPlate(), Spikes(), Caltrops(),
                            Carved({{ChainRing(), Hex(0xa8b0a0), 1.2f, 0.9f}}), Snare(),
                            Cloud(kPale), Lit(Star, kPale), Inscribed(ThornSeal(), kCurse)}),
        Atlas("DMT_ATLAS", {Dart(), kUnpainted, ThrownNeedle(kPale), SoulNail(), Splash(kVenom),
                            Cloud(kVenom), Inscribed(ChainRing(), kCurse), Lit(Star, kPale)}),
        Atlas("DML_ATLAS", {kUnpainted, kUnpainted, kUnpainted, kUnpainted, kUnpainted, kUnpainted,
                            Petals(), Lit(Ring, kVenom), Cloud(Hex(0xa8d890))}),

        // Ngũ Độc
        Atlas("NDD_ATLAS", {Lit(Arc, kVenom), Lit(Arc, kBlood), Lit(Thrust, kCurse),
                            Lit(ThreeArcs, Hex(0xb890ff)), PoisonedGround(), Cloud(kVenom),
                            Splash(kBlood), Snake(), Lit(Star, kPale)}),
        Atlas("NDC_ATLAS", {Claw(), Geyser(), GhostWind(), kUnpainted, Splash(kVenom), Insects(),
                            PoisonedGround(),
                            FromColours([](Point at) { return BubbleAt(1.6f * at, kVenom); })}),
        LargeAtlas("NDH_ATLAS", {Stain(Cracks, kSoot), Lit(Cracks, kPale),
                                 Inscribed(ThornSeal(), kVenom), Stone(kEarth, 3)}),
        Atlas("ND_ATLAS", {Cloud(kWhite), Splash(kPale), Inscribed(ThornSeal(), kVenom),
                           FromColours([](Point at) { return BubbleAt(1.5f * at, Hex(0xc8e4f0)); }),
                           Lit(Burst, kWhite), FromColours(Puddle), Cloud(kWhite, 19),
                           Lit(Swirl, kWhite), Lit(Glow, kWhite)}),
    };
}

}  // namespace Orvessa::Keepwright::Content::Paint
