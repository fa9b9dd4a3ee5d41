/*
 * Draws pictures from plain geometry in a square of about 100 by 100, y running down, by adding
 * shapes and cutting others away. Weapons and the bone are drawn upright and go through one shared
 * helper that tilts and fits them; the rest are drawn in place. A cut takes only from the terms
 * before it, so the order of an expression matters. Nothing is kept between calls.
 */
#include "content/generator/sects/skill_motifs.hpp"

namespace Orvessa::Keepwright::Content::Paint::Motif {
namespace {

// Fitting comes after the turn, so an upright drawing may overshoot the square: the ring of the
// sabre reaches y 103 and the tip of the arrow y -6.
Shape Slanted(const Shape& upright) {
    return upright.Turned(45, kMiddle).Fitted({6, 6, 94, 94});
}

}  // namespace

Shape Sabre() {
    return Slanted(Area("M 43 68 Q 42 34 34 0 Q 66 16 60 68 Z") + Line("M 36 71 H 66", 7) +
                   Line("M 51 72 V 92", 8) + Ring({51, 98}, 5, 4));
}

Shape Blade() {
    return Slanted(Sword());
}

Shape Lance() {
    return Slanted(Spear());
}

Shape Staff() {
    return Slanted(Line("M 50 0 V 100", 8) + Rectangle({43, -2, 57, 18}, 3) +
                   Rectangle({43, 82, 57, 102}, 3));
}

Shape Mace() {
    return Slanted(Line("M 50 40 V 98", 8) + Star({50, 27}, 10, 28, 21));
}

Shape Dart() {
    return Slanted(Area("M 50 0 L 63 46 L 53 62 V 80 H 47 V 62 L 37 46 Z") + Ring({50, 89}, 8, 5));
}

Shape Arrow() {
    return Slanted(Line("M 50 20 V 92", 6) + Area("M 50 -6 L 64 24 H 36 Z") +
                   Area("M 50 72 L 63 84 V 104 L 50 94 L 37 104 V 84 Z"));
}

Shape Finger() {
    return Rectangle({14, 46, 56, 86}, 15) + Line("M 46 54 L 74 26", 14) +
           Line("M 87 32 L 97 35 M 68 12 L 65 2 M 84 15 L 95 5", 5);
}

Shape Palm() {
    return Rectangle({29, 46, 78, 94}, 18) + Line("M 35 56 L 31 20", 11) +
           Line("M 48 54 L 47 10", 11) + Line("M 60 54 L 63 14", 11) + Line("M 72 58 L 78 28", 11) +
           Line("M 36 80 L 14 54", 12);
}

Shape Bell() {
    return Ring({50, 13}, 7, 5) +
           Area("M 14 86 Q 26 72 26 44 C 26 10 74 10 74 44 Q 74 72 86 86 Z") + Circle({50, 89}, 8) -
           Line("M 20 68 H 80", 4) - Line("M 24 42 H 76", 3);
}

Shape WarDrum() {
    return Line("M 20 2 L 42 24", 6).Mirrored(50) + Ellipse({50, 34}, {38, 13}) +
           Area("M 12 42 Q 4 62 14 86 Q 50 104 86 86 Q 96 62 88 42 Q 50 66 12 42 Z") -
           Line("M 11 74 Q 50 94 89 74", 4);
}

Shape Sun() {
    return Star(kMiddle, 12, 48, 30) - Ring(kMiddle, 21, 5);
}

Shape Snake() {
    return Line("M 20 88 C 96 100 92 58 50 56 C 8 54 16 14 58 20", 12) +
           Ellipse({66, 21}, {17, 12}) + Line("M 82 23 L 94 28", 3) - Circle({69, 17}, 3);
}

Shape Net() {
    return Line("M 50 4 V 96", 5).Around(kMiddle, 8) + Ring(kMiddle, 19, 4) + Ring(kMiddle, 36, 4);
}

Shape Rings() {
    return Ring({50, 30}, 23, 7) + Ring({30, 64}, 23, 7) + Ring({70, 64}, 23, 7);
}

Shape Wheel() {
    return Ring(kMiddle, 36, 8) + Line("M 50 16 V 50", 6).Around(kMiddle, 8) + Circle(kMiddle, 11) +
           Circle({50, 6}, 5).Around(kMiddle, 8);
}

Shape SevenStars() {
    const Polyline dipper = {{7, 26}, {28, 20}, {45, 32}, {60, 46}, {61, 72}, {88, 80}, {94, 52}};
    Shape stars = Line(dipper, 3);
    // The corners of the line are the stars, so moving a point in `dipper` moves both.
    for (const Point& star : dipper) {
        stars += Circle(star, 8);
    }
    return stars;
}

Shape Bone() {
    // The mirror makes a pair, at x 39 and x 61, and the half turn below carries it to the other
    // end of the shaft.
    const Shape knuckles = Circle({39, 13}, 12).Mirrored(50);
    return Slanted(Line("M 50 16 V 84", 13) + knuckles + knuckles.Turned(180, kMiddle));
}

Shape Jaws() {
    return Area(
               "M 6 20 Q 50 -6 94 20 L 85 36 L 75 27 L 66 54 L 57 29 H 43 L 34 54 L 25 27 L 15 36 "
               "Z") +
           Area(
               "M 12 82 Q 50 106 88 82 L 80 66 L 71 75 L 62 60 L 55 76 H 45 L 38 60 L 29 75 L 20 "
               "66 Z");
}

Shape TwoForces() {
    return Area("M 50 6 C 109 6 109 94 50 94 C 21 94 21 50 50 50 C 79 50 79 6 50 6 Z") -
           Circle({50, 72}, 7) + Circle({50, 28}, 7) + Ring(kMiddle, 44, 5);
}

Shape Steps() {
    const Shape print = Ellipse({32, 54}, {13, 21}) + Ellipse({33, 87}, {9, 9});
    // The second print moves from (32, 54) to (68, 26), ahead of the first, and the pair still
    // spans only y 5 to y 96.
    return print + print.Flipped(50).Moved({0, -28});
}

Shape Volley(const Shape& weapon) {
    // The hand lies outside the square, on the diagonal that a slanted weapon follows, so a turn
    // of 20 degrees either way opens an even fan. The three are fitted together, as fitting each
    // alone would lose the fan.
    constexpr Point kHand = {-10, 110};
    return (weapon.Turned(-20, kHand) + weapon + weapon.Turned(20, kHand)).Fitted({2, 2, 98, 98});
}

}  // namespace Orvessa::Keepwright::Content::Paint::Motif
