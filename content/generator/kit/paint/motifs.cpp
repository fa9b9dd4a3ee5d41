/*
 * Composes motifs in a square of 100 units from rectangles, circles, strokes and outlines written
 * with SVG's path letters. Sums run from left to right: `+` lays a piece on, `-` cuts from what
 * stands before it, and a piece added after a cut is left whole. Reordering the terms can
 * therefore change a picture.
 */
#include "content/generator/kit/paint/motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint::Motif {

Shape Plus() {
    return Rectangle({39, 14, 61, 86}, 5) + Rectangle({14, 39, 86, 61}, 5);
}

Shape Cross() {
    return Line("M24 24 L76 76 M76 24 L24 76", 19);
}

Shape Tick() {
    return Line("M19 54 L40 75 L82 26", 18);
}

Shape ArrowUp() {
    return Area("M50 9 L87 51 H65 V89 H35 V51 H13 Z");
}

// The stroke's outer half thickens the triangle by 4.5 units, and round joins soften its corners.
Shape Play() {
    const Shape triangle = Area("M29 19 L81 50 L29 81 Z");
    return triangle + triangle.Stroked(9);
}

// Only the left bar is given; its mirror image about x 50 runs from 57 to 77.
Shape Pause() {
    return Rectangle({23, 16, 43, 84}, 5).Mirrored(50);
}

Shape Info() {
    return Circle({50, 21}, 11) + Area("M33 39 H60 V77 H68 V88 H33 V77 H41 V50 H33 Z");
}

// One tooth is repeated every 45 degrees. Its foot lies within 25 units of the middle, hidden by
// the disc of 30, and the hole is cut last so that it goes through everything.
Shape Cog() {
    return Area("M43 9 H57 L61 28 H39 Z").Around(kMiddle, 8) + Circle(kMiddle, 30) -
           Circle(kMiddle, 13);
}

Shape Speech() {
    return Rectangle({10, 16, 90, 70}, 20) + Area("M26 64 L20 90 L52 66 Z") - Circle({30, 43}, 6) -
           Circle({50, 43}, 6) - Circle({70, 43}, 6);
}

Shape Turn() {
    return Line("M78 62 C68 92 20 88 20 52 C20 24 50 14 68 30", 14) +
           Area("M86 12 L88 48 L52 44 Z");
}

Shape Hourglass() {
    return Area("M27 18 H73 Q73 40 55 50 Q73 60 73 82 H27 Q27 60 45 50 Q27 40 27 18 Z") +
           Line("M23 14 H77 M23 86 H77", 9) - Area("M35 23 H65 Q64 29 62 32 H38 Q36 29 35 23 Z");
}

// A quadratic curve goes only halfway to its control point, so the lids reach y 25 and 75, not 0
// and 100.
Shape Eye() {
    return Area("M6 50 Q50 0 94 50 Q50 100 6 50 Z") - Ring(kMiddle, 15, 7);
}

// The shackle runs down to 46, two units into the body, so no gap shows between them.
Shape Lock() {
    return Line("M33 46 V33 C33 9 67 9 67 33 V46", 10) + Rectangle({19, 44, 81, 89}, 8) -
           Circle({50, 61}, 7) - Line("M50 62 V76", 6);
}

// The stroke blunts the points, adding 2 units all round.
Shape FivePointStar() {
    const Shape star = Star({50, 53}, 5, 41, 20);
    return star + star.Stroked(4);
}

Shape Flame() {
    return Area(
               "M52 6 C58 28 70 30 69 46 Q76 42 77 33 C94 62 80 92 50 92 C20 92 8 64 27 38 "
               "Q28 48 35 51 C30 30 46 24 52 6 Z") -
           Area("M51 54 C54 66 64 68 62 77 C59 88 41 88 38 77 C37 68 48 65 51 54 Z");
}

Shape Drop() {
    return Area("M50 7 C58 30 79 44 79 64 C79 101 21 101 21 64 C21 44 42 30 50 7 Z") -
           Stroke("M33 58 Q30 78 50 83", 6);
}

Shape Waves() {
    return Area(
               "M8 62 C24 60 22 14 58 14 C76 14 86 28 80 40 C74 28 56 32 58 46 C60 60 80 62 92 56 "
               "C84 74 62 70 50 66 C36 62 22 72 8 62 Z") +
           Line("M12 82 Q22 74 31 82 Q40 90 50 82 Q60 74 69 82 Q78 90 88 82", 8);
}

Shape Wind() {
    return Line(
        "M14 36 H52 C72 36 68 10 51 17 M10 53 H74 C96 53 92 26 77 33 "
        "M20 70 H56 C76 70 72 94 56 87",
        9);
}

Shape Bolt() {
    return Area("M48 6 H75 L58 38 H81 L33 95 L44 55 H21 Z");
}

// The stalk is added after the vein is cut, so it stays whole where the two meet.
Shape Leaf() {
    return Area("M86 12 C90 62 62 90 27 75 C8 42 38 14 86 12 Z") -
           Stroke("M27 75 Q46 46 74 24", 6) + Line("M14 89 L29 72", 7);
}

// Petals are laid from the outermost inwards, the upright one last. Each first cuts a margin of 3
// units round itself out of those behind, which keeps them apart in a single colour.
Shape Lotus() {
    const Shape petal = Area("M50 14 C70 34 70 62 50 78 C30 62 30 34 50 14 Z");
    Shape flower;
    for (const float lean : {72.0f, -72.0f, 37.0f, -37.0f, 0.0f}) {
        // Leaning petals are shorter: about 0.75 of full size at 72 degrees and 0.93 at 37.
        // Scaling and turning both hold the foot at (50, 78), where all petals meet.
        const float size = 1 - lean * lean / 21000;
        const Shape placed = petal.Scaled(size, {50, 78}).Turned(lean, {50, 78});
        flower = flower - placed.Stroked(6) + placed;
    }
    return flower;
}

Shape Mountain() {
    return Area("M4 82 L36 22 Q41 14 46 22 L61 49 L67 40 Q71 35 75 41 L97 82 Z") -
           Line("M42 28 L36 46 L46 56 L40 72 M61 49 L70 66", 3.5f);
}

// One arm with its barbs, repeated every 60 degrees.
Shape Snowflake() {
    return Line("M50 50 V10 M38 17 L50 29 L62 17", 7).Around(kMiddle, 6);
}

Shape Crack() {
    return Area("M6 34 L44 28 L36 46 L48 56 L38 70 L43 88 L10 80 Z") +
           Area("M58 38 L95 42 L90 86 L51 92 L49 74 L61 58 L50 49 Z") +
           Area("M34 10 L44 14 L38 22 L30 18 Z M58 14 L68 12 L70 24 L58 27 Z");
}

// Two curves share their end points: the outer one bulges to x 87 and the inner one to 64.5, so
// the moon is 22.5 units thick at the middle.
Shape Crescent() {
    return Area("M24 10 C108 4 108 96 24 90 C78 78 78 22 24 10 Z");
}

Shape Cloud() {
    return Circle({28, 56}, 16) + Circle({50, 44}, 22) + Circle({72, 56}, 16) +
           Stroke("M4 68 Q50 62 98 70", 14) -
           Line("M62 52 C62 30 36 32 39 48 C41 57 53 55 51 47", 3.5f);
}

// Mirrored binds tighter than the minus sign, so both eye sockets are cut while the skull itself
// is not mirrored.
Shape Skull() {
    return Ellipse({50, 42}, {34, 32}) + Rectangle({31, 60, 69, 89}, 6) -
           Ellipse({36, 47}, {9, 10}).Mirrored(50) - Area("M50 57 L56 68 H44 Z") -
           Line("M43 78 V90 M57 78 V90", 3.5f);
}

// The half reaches x 51, one unit past the mirror line, so that the two halves overlap without a
// seam.
Shape Bat() {
    return Area(
               "M51 36 H46 L41 26 L39 42 Q26 40 20 24 Q4 40 5 62 Q16 52 23 66 Q34 56 39 70 "
               "Q46 68 51 80 Z")
        .Mirrored(50);
}

Shape Egret() {
    return Stroke("M18 60 Q46 62 70 52", 12) + Line("M62 54 Q72 53 76 46 L82 45", 3.5f) +
           Area("M80 42 L97 47 L80 48 Z") + Line("M24 60 L2 66", 1.5f) +
           Area("M56 56 Q58 30 22 12 Q34 34 36 58 Z") + Area("M54 57 Q56 74 34 88 Q40 72 38 58 Z");
}

Shape Sword() {
    return Area("M50 3 L58 16 L57 64 H43 L42 16 Z") + Line("M34 65 Q50 72 66 65", 7) +
           Line("M50 70 V88", 7) + Circle({50, 91}, 6) - Line("M50 20 V58", 2);
}

// The second sword is the first one flipped about x 50, so both lean equally to either side.
Shape CrossedSwords() {
    const Shape sword = Sword().Scaled(1.08f, kMiddle).Turned(42, kMiddle);
    return sword + sword.Flipped(50);
}

Shape Spear() {
    return Area("M50 2 Q54 16 62 28 L53 40 H47 L38 28 Q46 16 50 2 Z") + Line("M50 38 V96", 6) +
           Area("M46 42 H54 L63 58 L55 54 H45 L37 58 Z");
}

Shape Shield() {
    return Area("M50 8 Q66 19 85 19 C87 56 76 79 50 93 C24 79 13 56 15 19 Q34 19 50 8 Z");
}

Shape Banner() {
    return Line("M22 14 V91", 7) + Circle({22, 11}, 6) +
           Area("M28 18 Q46 10 60 18 Q74 24 90 19 L78 38 L90 57 Q74 64 60 57 Q46 50 28 58 Z");
}

Shape Scroll() {
    return Rectangle({24, 20, 76, 80}) + Line("M19 16 H81 M19 84 H81", 12) -
           Line("M35 36 H65 M35 50 H65 M35 64 H54", 5);
}

// Only the handle is mirrored; the bowl and foot are already drawn whole.
Shape Cup() {
    return Area(
               "M26 12 H74 C76 46 64 56 55 60 V74 L70 80 V89 H30 V80 L45 74 V60 "
               "C36 56 24 46 26 12 Z") +
           Line("M26 21 H12 Q12 44 34 47", 6).Mirrored(50);
}

// Both halves are written out, so a point changed at x needs the same change at 100 - x.
Shape Roof() {
    return Area(
        "M50 19 H33 Q28 18 26 12 Q23 20 28 24 Q22 38 11 38 Q6 37 5 30 Q0 46 16 47 H84 "
        "Q100 46 95 30 Q94 37 89 38 Q78 38 72 24 Q77 20 74 12 Q72 18 67 19 Z");
}

// The birds stand between the rings of radius 23 and 37, one every 45 degrees. The 42 teeth reach
// from 39.5 to 44 units from the middle, between the rings of 37 and 46.
Shape DrumFace() {
    return Star(kMiddle, 14, 20, 8) + Ring(kMiddle, 23, 1.2f) + Ring(kMiddle, 37, 1.2f) +
           Egret().Fitted({41, 14, 59, 26}).Around(kMiddle, 8) +
           Area("M47.5 10.5 L50 6 L52.5 10.5 Z").Around(kMiddle, 42) + Ring(kMiddle, 46, 1.6f);
}

}  // namespace Orvessa::Keepwright::Content::Paint::Motif
