// Long weapons are drawn upright, and then laid along the diagonal.
#include "content/generator/items/item_emblems.hpp"

namespace Orvessa::Keepwright::Content::Paint::Items {
namespace {

// Shared by everything here that is cut from bare metal, so a change to these factors alters all
// the weapons at once.
Style Blade(Colour metal) {
    return Solid(Horizontal({Lighter(metal, 0.7f), Lighter(metal, 0.2f), Darker(metal, 0.25f)}));
}

Emblem Slanted(const Emblem& upright) {
    // Turning and enlarging are applied to the finished drawing, so the coordinates of a long
    // weapon can be read as if it stood upright. Enlarging makes up for the reach lost along each
    // axis at 45 degrees: 100 units become about 71, then 81.
    return upright.Turned(45).Placed(1.14f);
}

Emblem Knife(const Materials& of) {
    // The ring is centred at (50, 76), exactly where the cloth tail begins, and is drawn after it
    // to cover the tail's upper end.
    return {{Stroke("M50 76 Q42 86 52 98", 8), Enamel(of.cloth)},
            {Area("M50 4 Q64 30 55 54 H45 Q36 30 50 4 Z"), Blade(of.metal)},
            {Line("M50 55 V70", 6) + Ring({50, 76}, 5, 3), Enamel(of.trim)}};
}

}  // namespace

Emblem Sabre(const Materials& of) {
    return Slanted({{Line("M50 72 V90", 7), Enamel(of.cloth)},
                    {Ring({50, 95}, 4.5f, 3), Enamel(of.trim)},
                    {Area("M44 70 Q46 40 38 14 L44 12 L42 -2 Q72 20 58 70 Z"), Blade(of.metal)},
                    {Stroke("M49 66 Q52 40 46 18", 2.5f), Flat(Darker(of.metal, 0.4f))},
                    {Ellipse({50, 71}, {14, 4.5f}), Enamel(of.trim)},
                    {Circle({50, 71}, 3.4f), Enamel(of.gem)}});
}

Emblem Staff(const Materials& of) {
    return Slanted(
        {{Line("M50 4 V96", 8), Enamel(kTimber)},
         {Line("M50 40 V60", 9), Enamel(of.cloth)},
         {Rectangle({43, 0, 57, 22}, 3) + Rectangle({43, 78, 57, 100}, 3), Blade(of.metal)},
         {Line("M43 23 H57 M43 77 H57", 4), Enamel(of.trim)},
         {Circle({50, 11}, 3).Around(kMiddle, 2), Enamel(of.gem)}});
}

Emblem Sword(const Materials& of) {
    return Slanted({{Stroke("M50 94 Q66 92 70 76", 7) + Line("M50 72 V91", 7), Enamel(of.cloth)},
                    {Area("M50 -3 L57 11 V68 H43 V11 Z"), Blade(of.metal)},
                    {Line("M50 10 V64", 1.4f), Flat(Darker(of.metal, 0.4f))},
                    {Area("M33 63 Q50 70 67 63 Q64 75 50 77 Q36 75 33 63 Z") + Circle({50, 94}, 5),
                     Enamel(of.trim)},
                    {Circle({50, 71}, 3.4f), Enamel(of.gem)}});
}

// The head ends at y = 34 and the cloth collar begins at 36; the trim band, centred at 35 and 5
// wide, closes the gap between them. The tip at y = -4 relies on Slanted to bring it back inside
// the square.
Emblem Spear(const Materials& of) {
    return Slanted({{Line("M50 32 V99", 6), Enamel(kTimber)},
                    {Area("M46 36 H54 Q66 44 64 56 L56 51 L50 58 L44 51 L36 56 Q34 44 46 36 Z"),
                     Enamel(of.cloth)},
                    {Area("M50 -4 L61 22 L53 34 H47 L39 22 Z"), Blade(of.metal)},
                    {Line("M44 35 H56", 5) + Line("M50 93 V99", 7), Enamel(of.trim)}});
}

Emblem Mace(const Materials& of) {
    return Slanted({{Line("M50 44 V92", 7), Enamel(kTimber)},
                    {Line("M50 72 V90", 8), Enamel(of.cloth)},
                    {Star({50, 28}, 8, 27, 16) + Circle({50, 95}, 5), Enamel(of.trim)},
                    {Circle({50, 28}, 19), Blade(of.metal)},
                    {Ellipse({50, 28}, {10, 18}).Stroked(1.5f), Flat(Darker(of.metal, 0.4f))},
                    {Circle({50, 28}, 5), Enamel(of.gem)}});
}

Emblem Gauntlet(const Materials& of) {
    Emblem fist{{Area("M24 30 H76 V52 L66 70 H34 L24 54 Z"), Enamel(of.cloth)},
                {Rectangle({30, 66, 70, 92}, 4), Blade(of.metal)},
                {Line("M29 68 H71 M29 90 H71", 4), Enamel(of.trim)}};
    for (const float x : {22.0f, 36.5f, 51.0f, 65.5f}) {
        // Fingers are appended after the cloth, so they cover the top of the glove from y = 30 to
        // 42.
        fist.layers.push_back({Rectangle({x, 14, x + 13, 42}, 6), Blade(of.metal)});
    }
    const Emblem front{{Line("M20 44 Q24 54 46 50", 12), Blade(of.metal)},
                       {Circle({50, 79}, 5), Enamel(of.gem)}};
    // The two parts are joined first and turned together, so the thumb keeps its place on the
    // hand.
    return (fist + front).Turned(20);
}

// The outer knives lean by equal and opposite angles and stand 20 units either side of the middle,
// which keeps the fan symmetric.
Emblem Knives(const Materials& of) {
    return Knife(of).Turned(-24).Placed(0.85f, {30, 52}) +
           Knife(of).Turned(24).Placed(0.85f, {70, 52}) + Knife(of).Placed(0.95f);
}

Emblem SleeveDarts(const Materials& of) {
    const Shape dart = Area("M50 2 L56 20 H52 V44 H48 V20 H44 Z");
    // Only the moved copy is reflected, since the middle dart is already symmetric about x = 50.
    return Emblem{{dart + dart.Moved({-13, 9}).Mirrored(50), Blade(of.metal)},
                  {Rectangle({30, 42, 70, 92}, 7), Enamel(of.cloth)},
                  {Line("M31 48 H69 M31 85 H69", 6), Enamel(of.trim)},
                  {Circle({50, 66}, 7), Enamel(of.gem)}}
        .Turned(45);
}

Emblem Token(const Materials& of) {
    const Shape plate = Area("M50 4 L74 22 L68 76 H32 L26 22 Z");
    // The ribbon comes first and starts at y = 74, two units above the plate's lower edge, so it
    // seems to hang from behind the plate.
    return Emblem{{Area("M46 74 H54 L62 97 H38 Z"), Enamel(of.cloth)},
                  {plate, Blade(of.metal)},
                  {plate.Scaled(0.74f, {50, 44}), Engraved(Darker(of.cloth, 0.3f))},
                  {Motif::Flame().Fitted({37, 26, 63, 62}), Enamel(of.trim)}}
        .Turned(18);
}

}  // namespace Orvessa::Keepwright::Content::Paint::Items
