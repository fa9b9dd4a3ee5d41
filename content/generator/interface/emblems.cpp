/*
 * Builds small painted objects, such as coins, tools, buildings and clothes, out of vector shapes.
 * An emblem is a list of layers, each a shape with a style, and later layers cover earlier ones,
 * so the order inside the braces is the order of depth. Adding two emblems lays the second over
 * the first, and Placed or Turned then moves the whole. Simple objects are reused in larger ones:
 * the coin in the purse and, with the rice, in the cart. Coordinates belong to a square of 100
 * with y growing downwards. The functions share constants but no changing state, so they can be
 * called in any order.
 */
#include "content/generator/interface/emblems.hpp"

#include <cmath>

#include <glm/trigonometric.hpp>

namespace Orvessa::Keepwright::Content::Paint::Emblems {
namespace {

constexpr Colour kStraw = Hex(0xcf9f52);
constexpr Colour kOldGold = Hex(0xb47c26);

// The first layer is the whole silhouette. The top and front faces cover it except at the right,
// where its darker colour remains as the end of the bar.
Emblem SilverBar() {
    return {{Area("M6 50 L30 30 H84 L94 52 L72 74 H2 Z"), Enamel(Hex(0x8792a6))},
            {Area("M7 50 L30 31 H83 L66 50 Z"), {.fill = Hex(0xf4f7fb), .bevel = 1}},
            {Area("M7 51 H66 L71 73 H3 Z"),
             {.fill = Vertical({Hex(0xd3dae5), Hex(0xa0abbd)}), .bevel = 1.5f}},
            {Area("M34 44 L41 37 H59 L52 44 Z"), Engraved(Hex(0xb5bfce))}};
}

/// An ear with few and plump grains, so that it can be told when it is small.
Emblem RiceEar(const Polyline& stalk) {
    // The stalk runs from foot to tip, and needs three points or more: then size / 3 is at least
    // 1, which stops the unsigned index before it can pass below zero.
    Emblem ear{{Line(stalk, 4), {.fill = kLeaf, .outline = 1}}};
    // Grains go from the tip downwards, so that lower ones overlap upper ones, and the lowest
    // third stays bare. With 21 points the index takes 20, 18 and so on to 8, which makes seven
    // grains.
    for (std::size_t i = stalk.size() - 1; i > stalk.size() / 3; i -= 2) {
        const Point way = stalk[i] - stalk[i - 1];
        // Steps of two make i % 4 alternate between 0 and 2, and so the sides, if the last index
        // is even. That takes an odd number of points; with an even number the grains would share
        // one side.
        const float side = i % 4 == 0 ? 32.0f : -32.0f;
        // The angle is measured clockwise from straight up, hence the swapped arguments and the
        // minus: a stalk going up gives 0, one going right gives 90. The grain then leans 32
        // degrees off it.
        const float lean = glm::degrees(std::atan2(way.x, -way.y)) + side;
        // The ellipse reaches from -21 to 3, so its lower end sits at the origin. Turning around
        // the origin before the move keeps that end on the stalk.
        const Shape grain = Ellipse({0, -9}, {7, 12}).Turned(lean, {0, 0});
        ear.layers.push_back(
            {grain.Moved(stalk[i]), {.fill = Shaded(Hex(0xf7d45c)), .outline = 1, .bevel = 1.4f}});
    }
    return ear;
}

// The buildings share these, so that their roofs and walls match.
constexpr Colour kTile = Hex(0xc85a30);
constexpr Colour kStone = Hex(0xa79d8a);
constexpr Colour kOchre = Hex(0xe6c077);

// Handle on x = 50 and head at the top, like the pick, so that Tools can cross the two by turning
// them in opposite directions.
Emblem Hammer() {
    return {{Line("M50 26 V98", 9), Enamel(Hex(0xb47a42))},
            {Rectangle({28, 8, 72, 33}, 5), Steel()}};
}

// The head is closed by two curves with the same ends. At x = 50 they lie at 11.5 and 23.5, so it
// is 12 thick there and runs out to points.
Emblem Pick() {
    return {{Line("M50 10 V98", 9), Enamel(kTimber)},
            {Area("M15 31 Q50 -8 85 31 Q50 16 15 31 Z"), Steel()}};
}

}  // namespace

// ---- Money, food, and the things of the market

Emblem Coin() {
    // The hole is cut out of both discs, so whatever lies behind the coin shows through it. The
    // engraved disc's cut is wider, 30 against 20, which leaves a gold rim of 5 around the hole.
    const Shape hole = Rectangle({40, 40, 60, 60}, 1);
    // Drawn once above the hole and repeated at quarter turns.
    const Shape marks = Line("M44 23 H56 M50 20 V30 M45 30 H55", 2.6f).Around(kMiddle, 4);
    return {{Circle(kMiddle, 44) - hole, Gold()},
            {Circle(kMiddle, 36) - Rectangle({35, 35, 65, 65}, 2), Engraved(Hex(0xcf9430))},
            {marks, {.fill = Hex(0xffe9a0), .shadow = 1}}};
}

// The larger coin comes second and so lies in front. Its radius is 44 * 0.84 = 37, which around
// (42, 57) still fits the square.
Emblem Coins() {
    return Coin().Placed(0.66f, {66, 36}) + Coin().Placed(0.84f, {42, 57});
}

/// A sheaf, which can be told from a face also when it is small.
Emblem Rice() {
    // The outer ears mirror each other about x = 50: 44, 24 and 17 against 56, 76 and 83. Their
    // curves start at the foot, because RiceEar puts grains at the far end. The band is painted
    // last to hide the feet at y = 76.
    return RiceEar(Curve({44, 76}, {24, 8}, {17, 54})) +
           RiceEar(Curve({56, 76}, {76, 8}, {83, 54})) +
           RiceEar(Curve({50, 76}, {49, 40}, {51, 22})) +
           Emblem{{Area("M40 68 L28 93 Q50 99 72 93 L60 68 Z"), Enamel(kLeaf)},
                  {Line("M46 78 L40 94 M50 78 V96 M54 78 L60 94", 2), Flat(Darker(kLeaf, 0.45f))},
                  {Rectangle({34, 64, 66, 77}, 5), Enamel(kLacquer)}};
}

// The upper bar comes last, so that it rests on the two below.
Emblem SilverBars() {
    return SilverBar().Placed(0.66f, {35, 70}) + SilverBar().Placed(0.66f, {68, 72}) +
           SilverBar().Placed(0.76f, {52, 42});
}

// The dark opening and the mound are painted whole, and the boat-shaped body then hides their
// lower parts. Painted earlier, the body would lose its curved rim.
Emblem GoldIngot() {
    return {
        {Ellipse({50, 46}, {42, 13}), Enamel(kOldGold)},
        {Ellipse({50, 45}, {23, 24}), Gold()},
        {Area("M3 33 Q22 56 50 56 Q78 56 97 33 Q94 68 72 81 Q50 87 28 81 Q6 68 3 33 Z"), Gold()},
        {Star({50, 69}, 4, 9, 5), {.fill = Shaded(kJade), .outline = 1.2f, .bevel = 1.5f}},
        {Star({72, 22}, 4, 13, 2.6f), Flat(Hex(0xfffbe0))}};
}

Emblem Chest() {
    // Mirrored applies to the strap alone, since the call binds before the plus. The seam line
    // already spans both halves.
    return {
        {Rectangle({10, 46, 90, 86}, 4), Enamel(Darker(kLacquer, 0.15f))},
        {Area("M8 49 Q6 17 28 17 H72 Q94 17 92 49 Z"), Enamel(Hex(0xc23a2a))},
        {Area("M22 87 V46 Q21 24 27 16 H35 Q30 26 30 46 V87 Z").Mirrored(50) + Line("M9 49 H91", 5),
         {.fill = GoldLeaf(), .outline = 1.2f, .bevel = 1.6f}},
        {Circle({50, 53}, 12), Gold()},
        {Circle({50, 51}, 3.4f) + Line("M50 52 V59", 3), Flat(kInk)}};
}

// The coin is added as an emblem of its own after the purse, so it keeps its layers and its hole,
// through which the indigo shows.
Emblem Purse() {
    return Emblem{{Area("M40 34 L28 11 Q40 17 50 9 Q60 17 72 11 L60 34 C98 50 98 92 50 91 "
                        "C2 92 2 50 40 34 Z"),
                   Enamel(kIndigo)},
                  {Line("M37 34 H63 Q76 36 80 48", 5), Gold()}} +
           Coin().Placed(0.42f, {50, 65});
}

// The fruit are whole circles whose lower parts the wicker hides from y = 55 down. The rim goes on
// last, over the ends of the handle.
Emblem Basket() {
    return {{Line("M20 54 C18 -2 82 -2 80 54", 6), Enamel(kTimber)},
            {Circle({38, 47}, 14), Enamel(Hex(0xee8a2a))},
            {Circle({61, 45}, 16), Enamel(kLeaf)},
            {Area("M11 55 H89 L78 90 H22 Z"), Enamel(kStraw)},
            {Line("M16 68 H84 M20 79 H80 M31 58 L36 88 M50 58 V88 M69 58 L64 88", 1.8f),
             Flat(Darker(kStraw, 0.5f))},
            {Line("M10 55 H90", 7), Enamel(kTimber)}};
}

// The lid is 6 wider than the box on both sides, and the upright ribbon comes last to run unbroken
// over the two.
Emblem Gift() {
    return {{Line("M49 31 C36 0 12 22 34 30 Z", 6).Mirrored(50), Gold()},
            {Rectangle({17, 44, 83, 90}, 3), Enamel(kLacquer)},
            {Rectangle({11, 32, 89, 49}, 3), Enamel(Hex(0xc93d2c))},
            {Rectangle({43, 31, 57, 90}), Gold()}};
}

// Cords and pans are drawn for the left side and mirrored, so the scales stay level. The left pan
// hangs around x = 22, the right around 78.
Emblem Scales() {
    return {{Line("M22 27 L9 60 M22 27 L35 60", 2).Mirrored(50), {.fill = kCream, .outline = 1}},
            {Line("M50 14 V84", 7) + Area("M28 91 Q50 70 72 91 Z"), Enamel(kTimber)},
            {Line("M18 27 Q50 16 82 27", 6) + Circle({50, 13}, 6), Gold()},
            {Area("M4 59 H40 Q36 74 22 74 Q8 74 4 59 Z").Mirrored(50), Gold()}};
}

// Awning scallops are 18 wide, with corners at 5, 23, 41, 59, 77 and 95. The cream stripe fills 23
// to 41 and its mirror image 59 to 77, so red and cream alternate. The counter comes after the
// goods and hides their lower halves.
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

// The load is painted first, so that it sinks behind the cart's side. Coins arrives as a finished
// pair, and Placed shrinks both coins and the distance between them.
Emblem Cart() {
    return Coins().Placed(0.5f, {34, 38}) + Rice().Placed(0.58f, {64, 34}) +
           Emblem{{Line("M78 56 H99", 5), Enamel(kTimber)},
                  {Area("M8 46 H90 L82 72 H16 Z"), Enamel(kTimber)},
                  {Line("M12 58 H86", 1.5f), Flat(Darker(kTimber, 0.5f))},
                  {Circle({49, 76}, 18), Enamel(kLacquer)},
                  {Circle({49, 76}, 11), Enamel(kTimber)},
                  {Circle({49, 76}, 5), Gold()}};
}

// The ingot is added after the house, in front of the dark hall between the pillars.
Emblem TreasureHouse() {
    return Emblem{{Rectangle({20, 38, 80, 86}), Enamel(Hex(0x5a1a16))},
                  {Line("M22 40 V86", 7).Mirrored(50), Enamel(kLacquer)},
                  {Rectangle({10, 84, 90, 93}, 2), Gold()},
                  {Motif::Roof().Moved({0, -6}), Enamel(kJade)}} +
           GoldIngot().Placed(0.54f, {50, 65});
}

// ---- Arms, buildings and the signs of office

Emblem Sword() {
    // From -8 to 105 the sword is longer than the square's side. Swords turns it towards the
    // diagonal, where there is room.
    return {{Area("M50 -8 L59 7 L58 68 H42 L41 7 Z"), Steel()},
            {Line("M50 8 V64", 1.6f), Flat(Hex(0x7d8aa0))},
            {Line("M50 72 V96", 8), Enamel(kLacquer)},
            {Line("M34 68 Q50 76 66 68", 7) + Circle({50, 99}, 6), Gold()}};
}

Emblem Swords() {
    return Sword().Turned(-43) + Sword().Turned(43);
}

// The same outline at 0.82 leaves a gold rim, and the negative bevel makes the field look sunk
// into it.
Emblem Shield() {
    return {{Motif::Shield(), Gold()},
            {Motif::Shield().Scaled(0.82f, kMiddle),
             {.fill = Shaded(kIndigo), .outline = 1, .bevel = -2}},
            {Motif::Lotus().Scaled(0.56f, kMiddle), {.fill = kCream, .shadow = 1.5f}}};
}

Emblem Banner() {
    // The wave depends on x alone and moves points by at most 3: about 3 down at x = 20 and 3 up
    // at x = 57. Fringe and cloth use the same function, so the border between them keeps its
    // width.
    const auto waving = [](Point at) { return at + Point{0, 3 * std::sin(at.x / 12)}; };
    const Shape fringe = Area(
        "M22 15 H92 L82 25 L94 33 L82 42 L94 50 L82 58 L92 76 L72 67 L66 78 "
        "L56 67 L48 78 L39 67 L31 78 L22 67 Z");
    return {{fringe.Mapped(waving), Gold()},
            {Rectangle({20, 20, 78, 63}, 3).Mapped(waving),
             {.fill = Shaded(Hex(0xc23226)), .outline = 1}},
            {Motif::Lotus().Fitted({29, 26, 72, 57}), Flat(Lighter(kGold, 0.3f))},
            {Line("M18 14 V94", 7), Enamel(kTimber)},
            {Area("M18 1 L25 14 H11 Z"), Gold()}};
}

// The keep and its roof stand behind the wall, so they come first; the battlements then cut across
// the foot of the keep. The gate has to follow the wall or it would vanish.
Emblem Fort() {
    return {
        {Rectangle({32, 30, 68, 54}), Enamel(kLacquer)},
        {Rectangle({44, 38, 56, 54}), Flat(kInk)},
        {Motif::Roof().Scaled(0.78f, {50, 0}), Enamel(kTile)},
        {Area("M7 92 L13 48 H25 V55 H32 V48 H44 V55 H56 V48 H68 V55 H75 V48 H87 L93 92 Z"),
         Enamel(kStone)},
        {Line("M13 67 H87 M11 79 H89 M24 67 V79 M76 67 V79", 1.2f), Flat(Darker(kStone, 0.45f))},
        {Area("M37 92 V75 C37 58 63 58 63 75 V92 Z"), Engraved(Hex(0x331d14))}};
}

Emblem Pagoda() {
    return {{Rectangle({24, 62, 76, 88}) + Rectangle({35, 28, 65, 50}), Enamel(kOchre)},
            {Rectangle({42, 72, 58, 88}) + Circle({50, 39}, 4.5f), Engraved(Hex(0x6e1c16))},
            {Rectangle({15, 86, 85, 94}, 2), Enamel(kStone)},
            {Motif::Roof().Mapped([](Point at) { return Point{at.x, 35 + at.y * 0.72f}; }),
             Enamel(kTile)},
            {Motif::Roof().Scaled(0.7f, {50, -2}), Enamel(kTile)},
            {Circle({50, 9}, 4), Gold()}};
}

// The beam covers the tops of the towers, which start at 46, and the roof closes the gate from
// above.
Emblem Gate() {
    return {{Area("M34 50 L46 56 V86 L34 92 Z").Mirrored(50), Enamel(kTimber)},
            {Rectangle({10, 46, 34, 93}, 2).Mirrored(50), Enamel(kStone)},
            {Line("M12 62 H32 M12 77 H32 M22 48 V62 M22 77 V92", 1.5f).Mirrored(50),
             Flat(Darker(kStone, 0.45f))},
            {Rectangle({6, 38, 94, 51}, 2), Enamel(kLacquer)},
            {Circle({50, 44.5f}, 4), Gold()},
            {Motif::Roof(), Enamel(kTile)}};
}

// The creases at 36 and 64 stand on the corners of the zigzag edge and stop 1 short of it.
Emblem BattlePlan() {
    return {{Area("M8 20 L36 12 L64 20 L92 12 V82 L64 90 L36 82 L8 90 Z"), Enamel(Hex(0xf2e4c2))},
            {Line("M36 13 V81 M64 21 V89", 1.5f), Flat(Hex(0xb49a6c))},
            {Line("M20 76 L26 72 M34 66 L41 62 M48 57 L56 56", 5), Flat(kLacquer)},
            {Circle({18, 78}, 5.5f), Enamel(kLacquer)},
            {Area("M16 48 L26 30 L36 48 Z"), Flat(Hex(0x7c9a58))},
            {Line("M70 60 V24", 5), Enamel(kTimber)},
            {Area("M72 22 L94 31 L72 41 Z"), Enamel(Hex(0xc23226))}};
}

// Both tools are turned before they are shrunk as a pair, so their crossing stays in place.
Emblem Tools() {
    return (Pick().Turned(-40) + Hammer().Turned(40)).Placed(0.94f, {50, 52});
}

Emblem Seal() {
    return {{Stroke("M58 22 Q92 18 86 62", 10), Enamel(kLacquer)},
            {Area("M30 54 Q42 46 39 34 C24 2 76 2 61 34 Q58 46 70 54 Z"), Enamel(kJade)},
            {Rectangle({14, 51, 86, 90}, 5), Gold()},
            {Rectangle({22, 58, 78, 83}, 2), Engraved(kLacquer)},
            {Line("M29 77 V64 H43 V71 H36 M50 64 V77 M71 64 V77 H57 V70 H64", 2.6f), Flat(kGold)}};
}

// At an alpha of 0.3 the face lets the brown of the medallion through and reads as a faint relief.
Emblem Drum() {
    return Medallion(Hex(0x4a2f1c)) +
           Emblem{{Motif::DrumFace().Scaled(0.84f, kMiddle), Flat(kGold.WithAlpha(0.3f))}};
}

Emblem Bubble() {
    // The tail starts at y = 82, inside the circle, so the joined shape has one outline with no
    // line across the neck.
    return {{Circle({50, 46}, 42) + Area("M38 82 L50 98 L62 82 Z"), Gold()},
            {Circle({50, 46}, 37),
             {.fill = Radial({Hex(0xfffaf0), kCream, kPaper}), .outline = 0.8f, .bevel = -2}}};
}

// ---- Clothes, charms and papers

Emblem Robe() {
    // The two collar bands are of different length: the one from the right runs on to (39, 52) and
    // so laps over the other.
    return {{Area("M38 11 H62 L78 19 L96 52 L80 60 L70 43 L76 91 H24 L30 43 L20 60 L4 52 L22 19 Z"),
             Enamel(kIndigo)},
            {Area("M39 11 H61 L50 29 Z"), Flat(kInk)},
            {Line("M38 12 L50 31 M62 12 L39 52", 5), {.fill = kCream, .outline = 1}},
            {Line("M30 57 H70", 8) + Stroke("M56 58 Q62 70 58 86", 8), Gold()}};
}

Emblem Hat() {
    const Colour palm = Hex(0xecd08c);
    return {{Line("M30 62 Q50 112 70 62", 5), Enamel(kLacquer)},
            {Area("M50 14 L96 62 Q50 80 4 62 Z"),
             Solid(Horizontal({Lighter(palm, 0.4f), palm, Darker(palm, 0.3f)}))},
            {Line("M38 28 Q50 33 62 28 M27 40 Q50 49 73 40 M16 52 Q50 65 84 52", 1.3f),
             Flat(Darker(palm, 0.42f))}};
}

Emblem Boot() {
    return {{Area("M20 14 H56 L54 54 Q70 68 84 64 Q90 60 90 54 Q98 76 80 84 H18 Q14 70 22 56 Z"),
             Enamel(Hex(0x7a4a30))},
            {Line("M19 86 H80", 7), Enamel(kCream)},
            {Line("M19 16 H57", 10), Gold()},
            {Line("M25 32 L51 40 M25 46 L51 34", 2.5f), Flat(kGold)}};
}

// The disc hides the foot of the loop and the top of the tassel, and the bead covers the place
// where the tassel leaves the disc.
Emblem Pendant() {
    return {
        {Line("M50 30 C28 0 72 0 50 30", 4) + Area("M47 70 H53 L61 95 H39 Z"), Enamel(kLacquer)},
        {Circle({50, 48}, 27) - Circle({50, 48}, 8), Enamel(Hex(0x58c492))},
        {Ring({50, 48}, 18, 2), Engraved(Darker(kJade, 0.2f))},
        {Circle({50, 76}, 5), Gold()}};
}

Emblem Book() {
    return {{Rectangle({22, 14, 84, 92}, 3), Enamel(kCream)},
            {Rectangle({16, 8, 78, 85}, 3), Enamel(kIndigo)},
            {Line("M27 10 V83 M18 22 H27 M18 39 H27 M18 56 H27 M18 73 H27", 1.8f), Flat(kPaper)},
            {Rectangle({52, 16, 70, 60}), {.fill = kCream, .outline = 1}},
            {Line("M57 24 H65 M61 21 V31 M57 37 H65 L57 44 M57 52 H65", 2), Flat(kInk)}};
}

Emblem Gourd() {
    return Emblem{{Rectangle({44, 5, 56, 22}, 3), Enamel(kTimber)},
                  {Circle({50, 32}, 16) + Ellipse({50, 68}, {28, 25}), Enamel(Hex(0xe8963a))},
                  {Line("M38 46 H62", 5) + Stroke("M60 46 Q82 44 84 68", 8), Enamel(kLacquer)},
                  {Stroke("M38 56 Q27 64 32 78", 5), Flat(kCream.WithAlpha(0.7f))}}
        .Turned(12);
}

// Rows lie at 34, 50 and 66. The first two have ticks, and the square from 60 to 72 marks the
// third; a further row would need its mark at the same height.
Emblem Scroll() {
    // Three errands, of which two are done.
    return {{Rectangle({22, 16, 78, 84}), Enamel(Hex(0xf2e4c2))},
            {Line("M47 34 H70 M47 50 H70 M47 66 H62", 4.5f), Flat(Hex(0x6a5038))},
            {Line("M28 33 L33 38 L41 27 M28 49 L33 54 L41 43", 4.5f), Flat(Hex(0x2f8a3c))},
            {Rectangle({28, 60, 40, 72}, 1), Flat(kLacquer)},
            {Line("M12 15 H88 M12 85 H88", 7), Gold()},
            {Rectangle({18, 8, 82, 22}, 3), Enamel(kLacquer)},
            {Rectangle({18, 78, 82, 92}, 3), Enamel(kLacquer)}};
}

Emblem Letter() {
    return {{Rectangle({7, 22, 93, 80}, 4), Enamel(Hex(0xf2e4c2))},
            {Line("M10 25 L50 57 L90 25 M10 77 L38 48 M90 77 L62 48", 2), Flat(kDarkGold)},
            {Circle({50, 56}, 10), Enamel(kLacquer)}};
}

}  // namespace Orvessa::Keepwright::Content::Paint::Emblems
