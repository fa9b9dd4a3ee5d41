// Money, food, and the things of the market.
#include <cmath>

#include <glm/trigonometric.hpp>

#include "content/generator/interface/emblems.hpp"

namespace Orvessa::Keepwright::Content::Paint::Emblems {
namespace {

constexpr Colour kStraw = Hex(0xcf9f52);
constexpr Colour kOldGold = Hex(0xb47c26);

Emblem SilverBar() {
    return {{Area("M6 50 L30 30 H84 L94 52 L72 74 H2 Z"), Enamel(Hex(0x8792a6))},
            {Area("M7 50 L30 31 H83 L66 50 Z"), {.fill = Hex(0xf4f7fb), .bevel = 1}},
            {Area("M7 51 H66 L71 73 H3 Z"),
             {.fill = Vertical({Hex(0xd3dae5), Hex(0xa0abbd)}), .bevel = 1.5f}},
            {Area("M34 44 L41 37 H59 L52 44 Z"), Engraved(Hex(0xb5bfce))}};
}

/// An ear with few and plump grains, so that it can be told when it is small.
Emblem RiceEar(const Polyline& stalk) {
    Emblem ear{{Line(stalk, 4), {.fill = kLeaf, .outline = 1}}};
    // Runs from the tip down, so lower grains overlap upper ones, and leaves the first third of
    // the stalk bare. The stalk needs three points or more: then i is at least 2 in the body, and
    // neither i - 1 nor the step can pass below zero.
    for (std::size_t i = stalk.size() - 1; i > stalk.size() / 3; i -= 2) {
        const Point way = stalk[i] - stalk[i - 1];
        // For an odd number of points i is even throughout, and i % 4 alternates between 0 and 2,
        // which puts grains on both sides by turns.
        const float side = i % 4 == 0 ? 32.0f : -32.0f;
        // The angle is measured clockwise from straight up: a way of {0, -1} gives 0 and {1, 0}
        // gives 90, before the 32 degrees to one side.
        const float lean = glm::degrees(std::atan2(way.x, -way.y)) + side;
        // The grain reaches from y = -21 to 3 and turns about the origin, so its foot stays on the
        // stalk point after the move.
        const Shape grain = Ellipse({0, -9}, {7, 12}).Turned(lean, {0, 0});
        ear.layers.push_back(
            {grain.Moved(stalk[i]), {.fill = Shaded(Hex(0xf7d45c)), .outline = 1, .bevel = 1.4f}});
    }
    return ear;
}

}  // namespace

Emblem Coin() {
    const Shape hole = Rectangle({40, 40, 60, 60}, 1);
    const Shape marks = Line("M44 23 H56 M50 20 V30 M45 30 H55", 2.6f).Around(kMiddle, 4);
    // The hole is cut out, not painted, so the background shows through. The larger square cut
    // from the inner disc leaves a gold border 5 units wide round it.
    return {{Circle(kMiddle, 44) - hole, Gold()},
            {Circle(kMiddle, 36) - Rectangle({35, 35, 65, 65}, 2), Engraved(Hex(0xcf9430))},
            {marks, {.fill = Hex(0xffe9a0), .shadow = 1}}};
}

Emblem Coins() {
    // The back coin comes first. The front one has a radius of 44 * 0.84, about 37, so it spans x
    // 5 to 79 and y 20 to 94 and stays in the frame.
    return Coin().Placed(0.66f, {66, 36}) + Coin().Placed(0.84f, {42, 57});
}

/// A sheaf, which can be told from a face also when it is small.
Emblem Rice() {
    // The stalks start at y = 76, behind the band painted last from 64 to 77, which also hides the
    // top of the leaves.
    return RiceEar(Curve({44, 76}, {24, 8}, {17, 54})) +
           RiceEar(Curve({56, 76}, {76, 8}, {83, 54})) +
           RiceEar(Curve({50, 76}, {49, 40}, {51, 22})) +
           Emblem{{Area("M40 68 L28 93 Q50 99 72 93 L60 68 Z"), Enamel(kLeaf)},
                  {Line("M46 78 L40 94 M50 78 V96 M54 78 L60 94", 2), Flat(Darker(kLeaf, 0.45f))},
                  {Rectangle({34, 64, 66, 77}, 5), Enamel(kLacquer)}};
}

Emblem SilverBars() {
    return SilverBar().Placed(0.66f, {35, 70}) + SilverBar().Placed(0.66f, {68, 72}) +
           SilverBar().Placed(0.76f, {52, 42});
}

Emblem GoldIngot() {
    return {
        {Ellipse({50, 46}, {42, 13}), Enamel(kOldGold)},
        {Ellipse({50, 45}, {23, 24}), Gold()},
        {Area("M3 33 Q22 56 50 56 Q78 56 97 33 Q94 68 72 81 Q50 87 28 81 Q6 68 3 33 Z"), Gold()},
        {Star({50, 69}, 4, 9, 5), {.fill = Shaded(kJade), .outline = 1.2f, .bevel = 1.5f}},
        {Star({72, 22}, 4, 13, 2.6f), Flat(Hex(0xfffbe0))}};
}

Emblem Chest() {
    return {
        {Rectangle({10, 46, 90, 86}, 4), Enamel(Darker(kLacquer, 0.15f))},
        {Area("M8 49 Q6 17 28 17 H72 Q94 17 92 49 Z"), Enamel(Hex(0xc23a2a))},
        {Area("M22 87 V46 Q21 24 27 16 H35 Q30 26 30 46 V87 Z").Mirrored(50) + Line("M9 49 H91", 5),
         {.fill = GoldLeaf(), .outline = 1.2f, .bevel = 1.6f}},
        {Circle({50, 53}, 12), Gold()},
        {Circle({50, 51}, 3.4f) + Line("M50 52 V59", 3), Flat(kInk)}};
}

Emblem Purse() {
    return Emblem{{Area("M40 34 L28 11 Q40 17 50 9 Q60 17 72 11 L60 34 C98 50 98 92 50 91 "
                        "C2 92 2 50 40 34 Z"),
                   Enamel(kIndigo)},
                  {Line("M37 34 H63 Q76 36 80 48", 5), Gold()}} +
           Coin().Placed(0.42f, {50, 65});
}

// The fruits reach down to y = 61, below the rim at 55, so the body must follow them to make them
// sit inside.
Emblem Basket() {
    return {{Line("M20 54 C18 -2 82 -2 80 54", 6), Enamel(kTimber)},
            {Circle({38, 47}, 14), Enamel(Hex(0xee8a2a))},
            {Circle({61, 45}, 16), Enamel(kLeaf)},
            {Area("M11 55 H89 L78 90 H22 Z"), Enamel(kStraw)},
            {Line("M16 68 H84 M20 79 H80 M31 58 L36 88 M50 58 V88 M69 58 L64 88", 1.8f),
             Flat(Darker(kStraw, 0.5f))},
            {Line("M10 55 H90", 7), Enamel(kTimber)}};
}

Emblem Gift() {
    return {{Line("M49 31 C36 0 12 22 34 30 Z", 6).Mirrored(50), Gold()},
            {Rectangle({17, 44, 83, 90}, 3), Enamel(kLacquer)},
            {Rectangle({11, 32, 89, 49}, 3), Enamel(Hex(0xc93d2c))},
            {Rectangle({43, 31, 57, 90}), Gold()}};
}

Emblem Scales() {
    return {{Line("M22 27 L9 60 M22 27 L35 60", 2).Mirrored(50), {.fill = kCream, .outline = 1}},
            {Line("M50 14 V84", 7) + Area("M28 91 Q50 70 72 91 Z"), Enamel(kTimber)},
            {Line("M18 27 Q50 16 82 27", 6) + Circle({50, 13}, 6), Gold()},
            {Area("M4 59 H40 Q36 74 22 74 Q8 74 4 59 Z").Mirrored(50), Gold()}};
}

// The awning has five scallops, each 18 units wide. The cream stripe covers the one from 23 to 41
// and its mirror image the one from 59 to 77, so the colours alternate.
Emblem Stall() {
    return {{Line("M19 36 V86", 6).Mirrored(50), Enamel(kTimber)},
            {Circle({34, 64}, 9), Enamel(Hex(0xee8a2a))},
            {Circle({66, 64}, 9), Enamel(kLeaf)},
            {Circle({50, 62}, 10), Gold()},
            {Rectangle({11, 67, 89, 90}, 3), Enamel(kTimber)},
            {Line("M15 78 H85", 1.5f), Flat(Darker(kTimber, 0.5f))},
            {Area("M20 12 H80 L95 38 Q86 51 77 39 Q68 51 59 39 Q50 51 41 39 Q32 51 23 39 "
                  "Q14 51 5 38 Z"),
             Enamel(Hex(0xc93d2c))},
            {Area("M32 13 H44 L41 39 Q32 50 23 39 Z").Mirrored(50), {.fill = Shaded(kCream)}}};
}

// The ingot is added last, against the dark room between the pillars: its foot comes to about y =
// 83, just above the base that starts at 84.
Emblem TreasureHouse() {
    return Emblem{{Rectangle({20, 38, 80, 86}), Enamel(Hex(0x5a1a16))},
                  {Line("M22 40 V86", 7).Mirrored(50), Enamel(kLacquer)},
                  {Rectangle({10, 84, 90, 93}, 2), Gold()},
                  {Motif::Roof().Moved({0, -6}), Enamel(kJade)}} +
           GoldIngot().Placed(0.54f, {50, 65});
}

}  // namespace Orvessa::Keepwright::Content::Paint::Emblems
