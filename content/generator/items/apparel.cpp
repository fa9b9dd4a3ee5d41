// What is worn.
#include "content/generator/items/item_emblems.hpp"

namespace Orvessa::Keepwright::Content::Paint::Items {

// Each layer pairs one shape with one style, and later layers cover earlier ones, so the cloth
// skirt comes first and the gem last. Mirrored(50) reflects about the middle line x = 50, so the
// shoulder point at x = 5 has its partner at 95. It binds tighter than +, so in the second layer
// it reflects the skirt plate and leaves the breastplate, which already spans both sides, as it
// is.
Emblem Armour(const Materials& of) {
    return {{Area("M28 60 H72 L82 92 H18 Z"), Enamel(of.cloth)},
            {Area("M28 14 H40 Q50 26 60 14 H72 L70 64 H30 Z") +
                 Area("M28 66 H46 L43 86 H22 Z").Mirrored(50),
             Enamel(of.metal)},
            {Line("M32 34 H68 M32 44 H68 M32 54 H68", 1.4f), Flat(Darker(of.metal, 0.45f))},
            {Area("M32 13 Q8 14 5 44 L27 39 Z").Mirrored(50), Enamel(of.metal)},
            {Line("M6 44 L27 39", 4).Mirrored(50) + Line("M29 64 H71", 7) + Circle({50, 40}, 11),
             Enamel(of.trim)},
            {Circle({50, 40}, 6), Enamel(of.gem)}};
}

// The sleeves use a lighter shade of the same cloth, which keeps their edge visible where the body
// of the gown lies over them. The second collar line runs from x = 62 past the middle to x = 43,
// so one side of the front folds over the other.
Emblem Gown(const Materials& of) {
    return {
        {Area("M38 12 L22 18 L4 58 L22 66 L36 36 Z").Mirrored(50), Enamel(Lighter(of.cloth, 0.4f))},
        {Area("M38 10 L50 22 L62 10 L68 22 L61 46 L80 90 Q50 98 20 90 L39 46 L32 22 Z"),
         Enamel(of.cloth)},
        {Line("M38 11 L50 27 M62 11 L43 42 M22 88 Q50 96 78 88", 3.5f), Enamel(of.metal)},
        {Line("M39 47 H61", 7) + Stroke("M50 48 Q42 64 43 82", 6).Mirrored(50), Enamel(of.trim)},
        {Circle({50, 47}, 4.5f), Enamel(of.gem)}};
}

// The cloth at the neck starts at y = 56 and the bowl reaches down to 62, so the overlap hides the
// cloth's upper edge. The upright trim bar is covered at its top by the cloth crest and near its
// foot by the gem; moving any of these can open a gap.
Emblem Helm(const Materials& of) {
    return {{Area("M20 56 H80 L92 88 L66 92 L62 68 H38 L34 92 L8 88 Z"), Enamel(of.cloth)},
            {Area("M18 62 Q18 36 42 26 L50 3 L58 26 Q82 36 82 62 Z"), Enamel(of.metal)},
            {Line("M17 62 Q34 58 50 67 Q66 58 83 62 M50 34 V60", 6), Enamel(of.trim)},
            {Area("M50 10 Q56 24 70 33 L60 35 L56 40 L50 36 L44 40 L40 35 L30 33 Q44 24 50 10 Z"),
             Enamel(of.cloth)},
            {Circle({50, 54}, 7), Enamel(of.gem)}};
}

Emblem Hairpin(const Materials& of) {
    // The two threads end inside the gem drops drawn after them: the first stops at y = 80, while
    // its drop spans 74 to 90. Around sets five petals about (66, 32), which the star and the gem
    // share as their centre, so all three must move together.
    return {{Area("M60 34 L68 42 L9 93 L7 91 Z"), Enamel(of.metal)},
            {Line("M72 44 V80 M84 40 V66", 1.6f), Enamel(of.trim)},
            {Ellipse({72, 82}, {5, 8}) + Ellipse({84, 68}, {4, 6}), Enamel(of.gem)},
            {Ellipse({66, 18}, {9, 11}).Around({66, 32}, 5), Enamel(of.cloth)},
            {Star({66, 32}, 5, 15, 7), Enamel(of.trim)},
            {Circle({66, 32}, 5), Enamel(of.gem)}};
}

Emblem Boots(const Materials& of) {
    const Emblem boot{
        {Area("M22 16 H54 L52 56 Q68 68 82 64 L88 56 Q96 76 78 84 H20 Q16 70 24 56 Z"),
         Enamel(of.cloth)},
        {Line("M21 86 H78", 6), Enamel(kCream)},
        {Area("M36 20 H55 L53 52 L40 48 Z"), Enamel(of.metal)},
        {Line("M22 17 H54", 8), Enamel(of.trim)}};
    // The same boot is used twice. The smaller one is added first and sits higher, so the larger
    // one overlaps it and looks nearer.
    return boot.Placed(0.8f, {60, 42}) + boot.Placed(0.88f, {44, 54});
}

Emblem Belt(const Materials& of) {
    // The stroked ellipse is the far side of the loop, darkened so that it recedes behind the
    // front band laid over it.
    return {{Ellipse({50, 40}, {40, 13}).Stroked(11), Enamel(Darker(of.cloth, 0.45f))},
            {Stroke("M48 56 Q32 72 34 92", 13).Mirrored(50), Enamel(of.cloth)},
            {Area("M5 36 Q50 56 95 36 V54 Q50 76 5 54 Z"), Enamel(of.cloth)},
            {Rectangle({14, 43, 28, 57}, 3).Mirrored(50), Enamel(of.metal)},
            {Rectangle({35, 41, 65, 69}, 8), Enamel(of.trim)},
            {Circle({50, 55}, 8), Enamel(of.gem)}};
}

Emblem Bracer(const Materials& of) {
    return Emblem{{Area("M24 16 H76 L68 86 H32 Z"), Enamel(of.cloth)},
                  {Area("M50 18 L66 28 L61 76 H39 L34 28 Z"), Enamel(of.metal)},
                  {Line("M24 16 Q50 24 76 16 M32 84 Q50 90 68 84", 7), Enamel(of.trim)},
                  {Area("M50 36 L58 50 L50 64 L42 50 Z"), Enamel(of.gem)}}
        .Turned(-30);
}

Emblem Cloak(const Materials& of) {
    return {
        {Area("M34 18 H66 Q84 40 94 84 Q72 94 50 88 Q28 94 6 84 Q16 40 34 18 Z"), Enamel(of.cloth)},
        {Area("M50 28 L68 88 Q50 84 32 88 Z"), Flat(Darker(of.cloth, 0.6f))},
        {Line("M50 28 L32 89 Q18 89 7 84", 3).Mirrored(50), Enamel(of.trim)},
        {Area("M34 8 L50 22 L66 8 L76 28 L50 36 L24 28 Z"), Enamel(of.metal)},
        {Circle({50, 31}, 6), Enamel(of.gem)}};
}

Emblem Necklace(const Materials& of) {
    // Sixteen beads on a radius of 28 have centres about 10.9 apart (2 * 28 * sin 11.25 degrees).
    // With a diameter of 10 they almost touch; a larger bead or a higher count makes them overlap.
    return {{Circle({50, 10}, 5).Around({50, 38}, 16), Enamel(of.metal)},
            {Area("M50 56 L67 74 L50 96 L33 74 Z"), Enamel(of.trim)},
            {Area("M50 64 L60 74 L50 88 L40 74 Z"), Enamel(of.gem)}};
}

Emblem FingerRing(const Materials& of) {
    return Emblem{{Ring({50, 62}, 26, 10), Enamel(of.metal)},
                  {Area("M28 28 H72 L62 44 H38 Z"), Enamel(of.trim)},
                  {Area("M40 9 H60 L69 22 L59 36 H41 L31 22 Z"), Enamel(of.gem)},
                  {Area("M43 13 H52 L42 24 L37 21 Z"), Flat(kWhite.WithAlpha(0.7f))}}
        .Turned(20);
}

Emblem Pendant(const Materials& of) {
    return {
        {Line("M50 26 C30 0 70 0 50 26", 4) + Area("M46 72 H54 L64 96 H36 Z"), Enamel(of.cloth)},
        {Circle({50, 24}, 7).Around({50, 46}, 8), Enamel(of.metal)},
        {Circle({50, 46}, 23) - Circle({50, 46}, 7), Enamel(of.gem)},
        {Circle({50, 77}, 5), Enamel(of.trim)}};
}

Emblem Sachet(const Materials& of) {
    return {{Stroke("M24 66 Q12 78 14 96", 8).Mirrored(50), Enamel(of.gem)},
            {Area("M40 30 L28 10 Q50 18 72 10 L60 30 C98 44 88 86 50 88 C12 86 2 44 40 30 Z"),
             Enamel(of.cloth)},
            {Line("M37 30 H63", 6), Enamel(of.trim)},
            {Motif::Lotus().Fitted({31, 42, 69, 76}), Enamel(of.metal)}};
}

Emblem Signet(const Materials& of) {
    return {{Stroke("M58 22 Q94 16 88 64", 10), Enamel(of.cloth)},
            {Area("M32 52 L42 36 C22 2 78 2 58 36 L68 52 Z"), Enamel(of.gem)},
            {Rectangle({18, 52, 82, 90}, 4), Enamel(of.metal)},
            {Line("M18 53 H82", 6), Enamel(of.trim)},
            {Line("M28 82 V64 H42 V74 H35 M50 64 V82 M72 64 V82 H58 V72 H65", 3),
             Flat(Darker(of.metal, 0.6f))}};
}

}  // namespace Orvessa::Keepwright::Content::Paint::Items
