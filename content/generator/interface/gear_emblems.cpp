// Clothes, charms and papers.
#include "content/generator/interface/emblems.hpp"

namespace Orvessa::Keepwright::Content::Paint::Emblems {

// The sash and its hanging end are added into one shape before styling, so no outline separates
// the knot from the belt.
Emblem Robe() {
    return {{Area("M38 11 H62 L78 19 L96 52 L80 60 L70 43 L76 91 H24 L30 43 L20 60 L4 52 L22 19 Z"),
             Enamel(kIndigo)},
            {Area("M39 11 H61 L50 29 Z"), Flat(kInk)},
            {Line("M38 12 L50 31 M62 12 L39 52", 5), {.fill = kCream, .outline = 1}},
            {Line("M30 57 H70", 8) + Stroke("M56 58 Q62 70 58 86", 8), Gold()}};
}

// The strap is painted first, and its ends at y = 62 disappear under the brim. It hangs down to
// 87, while the brim's lowest point is 71, so 16 units of it show.
Emblem Hat() {
    const Colour palm = Hex(0xecd08c);
    return {{Line("M30 62 Q50 112 70 62", 5), Enamel(kLacquer)},
            {Area("M50 14 L96 62 Q50 80 4 62 Z"),
             Solid(Horizontal({Lighter(palm, 0.4f), palm, Darker(palm, 0.3f)}))},
            {Line("M38 28 Q50 33 62 28 M27 40 Q50 49 73 40 M16 52 Q50 65 84 52", 1.3f),
             Flat(Darker(palm, 0.42f))}};
}

// Sole and cuff are thick lines laid over the leather's edges: the sole covers 82.5 to 89.5, the
// cuff 11 to 21. They have to come after the leather.
Emblem Boot() {
    return {{Area("M20 14 H56 L54 54 Q70 68 84 64 Q90 60 90 54 Q98 76 80 84 H18 Q14 70 22 56 Z"),
             Enamel(Hex(0x7a4a30))},
            {Line("M19 86 H80", 7), Enamel(kCream)},
            {Line("M19 16 H57", 10), Gold()},
            {Line("M25 32 L51 40 M25 46 L51 34", 2.5f), Flat(kGold)}};
}

// The hole is cut through the disc, so the background shows in it. The loop ends above the hole
// and the tassel starts below it.
Emblem Pendant() {
    return {
        {Line("M50 30 C28 0 72 0 50 30", 4) + Area("M47 70 H53 L61 95 H39 Z"), Enamel(kLacquer)},
        {Circle({50, 48}, 27) - Circle({50, 48}, 8), Enamel(Hex(0x58c492))},
        {Ring({50, 48}, 18, 2), Engraved(Darker(kJade, 0.2f))},
        {Circle({50, 76}, 5), Gold()}};
}

// The pages are set 6 to the right of the cover and reach 7 lower, and what sticks out forms the
// visible edge of the paper.
Emblem Book() {
    return {{Rectangle({22, 14, 84, 92}, 3), Enamel(kCream)},
            {Rectangle({16, 8, 78, 85}, 3), Enamel(kIndigo)},
            {Line("M27 10 V83 M18 22 H27 M18 39 H27 M18 56 H27 M18 73 H27", 1.8f), Flat(kPaper)},
            {Rectangle({52, 16, 70, 60}), {.fill = kCream, .outline = 1}},
            {Line("M57 24 H65 M61 21 V31 M57 37 H65 L57 44 M57 52 H65", 2), Flat(kInk)}};
}

// Circle and ellipse overlap between 43 and 48, and the band at 46 covers that waist. The turn
// comes last and tilts the finished gourd, its highlight included.
Emblem Gourd() {
    return Emblem{{Rectangle({44, 5, 56, 22}, 3), Enamel(kTimber)},
                  {Circle({50, 32}, 16) + Ellipse({50, 68}, {28, 25}), Enamel(Hex(0xe8963a))},
                  {Line("M38 46 H62", 5) + Stroke("M60 46 Q82 44 84 68", 8), Enamel(kLacquer)},
                  {Stroke("M38 56 Q27 64 32 78", 5), Flat(kCream.WithAlpha(0.7f))}}
        .Turned(12);
}

// The rollers are painted over the paper's ends at 16 and 84, and the gold rods stick out by 6 on
// both sides.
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

// The seal sits on the point where the flap's lines meet, (50, 57), and so has to be the last
// layer.
Emblem Letter() {
    return {{Rectangle({7, 22, 93, 80}, 4), Enamel(Hex(0xf2e4c2))},
            {Line("M10 25 L50 57 L90 25 M10 77 L38 48 M90 77 L62 48", 2), Flat(kDarkGold)},
            {Circle({50, 56}, 10), Enamel(kLacquer)}};
}

}  // namespace Orvessa::Keepwright::Content::Paint::Emblems
