// What is used up.
#include "content/generator/items/item_emblems.hpp"

namespace Orvessa::Keepwright::Content::Paint::Items {
namespace {

/// The grade, in the upper left corner: screens write a count into the lower right one.
Emblem Numeral(int grade) {
    // The fill, outline and shadow are fixed, so the number stays legible whatever colour the item
    // beneath it has.
    return {{Lettering(std::to_string(grade), {4, 4, 44, 34}),
             {.fill = kCream, .outline = 3, .shadow = 2}}};
}

}  // namespace

Emblem Flask(Colour colour, const Shape& sign) {
    // The neck of the body starts at y = 18, just under the stopper's lower end at 20, and the
    // gold band at 21 covers the joint.
    return {{Rectangle({42, 5, 58, 20}, 3), Enamel(kTimber)},
            {Area("M40 18 H60 V34 C96 48 84 92 64 92 H36 C16 92 4 48 40 34 Z"), Enamel(colour)},
            {Line("M38 21 H62", 6), Gold()},
            {sign.Fitted({35, 48, 65, 80}), Enamel(kCream)}};
}

Emblem Casket(Colour colour) {
    return {{Rectangle({10, 46, 90, 86}, 4), Enamel(Darker(colour, 0.2f))},
            {Area("M8 48 L18 18 H82 L92 48 Z"), Enamel(colour)},
            {Line("M28 20 L23 48 V85", 6).Mirrored(50) + Line("M9 48 H91", 5), Enamel(kLacquer)},
            {Circle({50, 52}, 12), Gold()},
            {Line("M50 48 V57", 4), Flat(kInk)}};
}

// The rod runs from y = 4 to 96 and the paper from 13 to 87, so 9 units of rod stick out at each
// end. Everything is drawn upright, and the finished scroll is turned as one piece.
Emblem RolledScroll(Colour colour) {
    return Emblem{{Line("M50 4 V96", 9), Gold()},
                  {Rectangle({34, 13, 66, 87}, 5), Enamel(kCream)},
                  {Rectangle({34, 24, 66, 76}), Enamel(colour)},
                  {Line("M33 50 H67", 7) + Stroke("M64 50 Q80 52 84 70", 8), Enamel(kLacquer)}}
        .Turned(45);
}

Emblem Pill(Colour colour) {
    // The gradient starts from cream and not from the given colour, which gives the pill a
    // highlight in any colour; the swirl is a darker shade so that it stays visible.
    return {{Circle({50, 42}, 28), Solid(Radial({kCream, colour, Darker(colour, 0.2f)}))},
            {Line("M36 44 Q38 26 54 30 Q66 36 58 48 Q48 54 47 42", 3), Flat(Darker(colour, 0.4f))},
            {Area("M8 60 Q50 74 92 60 Q84 82 64 84 V91 H36 V84 Q16 82 8 60 Z"), Enamel(kJade)}};
}

// It takes no colour because there is a single kind, and its paper and lacquer shades are fixed
// here.
Emblem Amulet() {
    return Emblem{{Area("M50 4 L72 16 V94 H28 V16 Z"), Enamel(Hex(0xf2cf5a))},
                  {Ring({50, 28}, 8, 3) +
                       Line("M38 44 H62 M50 44 V54 L39 60 H61 L39 70 H61 L50 78 V88", 3.4f),
                   Flat(kLacquer)}}
        .Turned(14);
}

// Both faces are shades of the one colour passed in, so a rarity is told by its colour and the
// exact grade by the number.
Emblem Ingot(Colour colour, int grade) {
    return Emblem{
               {Area("M6 62 L14 42 L66 18 L86 26 L94 46 L38 80 Z"), Enamel(Darker(colour, 0.3f))},
               {Area("M14 42 L66 18 L86 26 L36 56 Z"), Enamel(Lighter(colour, 0.25f))},
               {Line("M36 57 L38 78", 1.5f), Flat(kInk)}} +
           Numeral(grade);
}

// The inner facet is lighter than the rim around it, which gives the stone its bevelled look. The
// number is added outside the braces, so changes to the stone's layers leave it on top.
Emblem Whetstone(Colour colour, int grade) {
    return Emblem{
               {Area("M46 6 L76 26 L82 62 L50 90 L16 68 L18 28 Z"), Enamel(Darker(colour, 0.2f))},
               {Area("M46 22 L64 34 L66 56 L48 70 L30 58 L32 34 Z"),
                Enamel(Lighter(colour, 0.35f))}} +
           Numeral(grade);
}

}  // namespace Orvessa::Keepwright::Content::Paint::Items
