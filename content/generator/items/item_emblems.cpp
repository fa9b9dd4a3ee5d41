/*
 * Builds the picture of each kind of item as an Emblem, a stack of layers that each pair a shape
 * with a style. Layers are written from back to front, so their order decides what hides what.
 * Shapes are laid out on a square of about 100 units with its middle at 50, and whole emblems are
 * then turned, placed or joined with +. Gear takes its colours from Materials, so one drawing
 * serves every tier, while supplies take a single colour, a sign or a grade. The functions share
 * no mutable state and can be called in any order.
 */
#include "content/generator/items/item_emblems.hpp"

namespace Orvessa::Keepwright::Content::Paint::Items {
namespace {

// All three stops derive from one metal colour, so a blade keeps the same light-to-dark contrast
// in every tier.
Style Blade(Colour metal) {
    return Solid(Horizontal({Lighter(metal, 0.7f), Lighter(metal, 0.2f), Darker(metal, 0.25f)}));
}

/// Long weapons are drawn upright, and then laid along the diagonal.
Emblem Slanted(const Emblem& upright) {
    // At 45 degrees a length of 100 covers only about 71 along each axis, and the factor 1.14
    // brings that to about 81. This is why upright drawings may run slightly past the square: a
    // tip at y = -4 is 54 from the middle, which becomes 61.6 and then about 43.5 along each axis,
    // still inside the 50 available.
    return upright.Turned(45).Placed(1.14f);
}

// Drawn upright and unturned, because Knives gives each copy its own angle and size.
Emblem Knife(const Materials& of) {
    return {{Stroke("M50 76 Q42 86 52 98", 8), Enamel(of.cloth)},
            {Area("M50 4 Q64 30 55 54 H45 Q36 30 50 4 Z"), Blade(of.metal)},
            {Line("M50 55 V70", 6) + Ring({50, 76}, 5, 3), Enamel(of.trim)}};
}

/// The grade, in the upper left corner: screens write a count into the lower right one.
Emblem Numeral(int grade) {
    // The text must fit a box 40 wide and 30 high. No leading zero is added, so grade 3 shows as
    // "3".
    return {{Lettering(std::to_string(grade), {4, 4, 44, 34}),
             {.fill = kCream, .outline = 3, .shadow = 2}}};
}

}  // namespace

// ---- Weapons

Emblem Sabre(const Materials& of) {
    // The guard at y = 71 is drawn after the blade, which ends at 70, and the grip, which starts
    // at 72, so it hides the joint between them.
    return Slanted({{Line("M50 72 V90", 7), Enamel(of.cloth)},
                    {Ring({50, 95}, 4.5f, 3), Enamel(of.trim)},
                    {Area("M44 70 Q46 40 38 14 L44 12 L42 -2 Q72 20 58 70 Z"), Blade(of.metal)},
                    {Stroke("M49 66 Q52 40 46 18", 2.5f), Flat(Darker(of.metal, 0.4f))},
                    {Ellipse({50, 71}, {14, 4.5f}), Enamel(of.trim)},
                    {Circle({50, 71}, 3.4f), Enamel(of.gem)}});
}

// One gem is placed at y = 11 and Around repeats it half a turn away at y = 89, the middle of the
// lower cap. The cloth wrap is 9 wide on a shaft of 8, so it stands out by half a unit on each
// side.
Emblem Staff(const Materials& of) {
    return Slanted(
        {{Line("M50 4 V96", 8), Enamel(kTimber)},
         {Line("M50 40 V60", 9), Enamel(of.cloth)},
         {Rectangle({43, 0, 57, 22}, 3) + Rectangle({43, 78, 57, 100}, 3), Blade(of.metal)},
         {Line("M43 23 H57 M43 77 H57", 4), Enamel(of.trim)},
         {Circle({50, 11}, 3).Around(kMiddle, 2), Enamel(of.gem)}});
}

// The tassel and the grip share the first layer. The guard and the pommel come after the blade and
// cover its foot, the top of the grip and the start of the tassel.
Emblem Sword(const Materials& of) {
    return Slanted({{Stroke("M50 94 Q66 92 70 76", 7) + Line("M50 72 V91", 7), Enamel(of.cloth)},
                    {Area("M50 -3 L57 11 V68 H43 V11 Z"), Blade(of.metal)},
                    {Line("M50 10 V64", 1.4f), Flat(Darker(of.metal, 0.4f))},
                    {Area("M33 63 Q50 70 67 63 Q64 75 50 77 Q36 75 33 63 Z") + Circle({50, 94}, 5),
                     Enamel(of.trim)},
                    {Circle({50, 71}, 3.4f), Enamel(of.gem)}});
}

Emblem Spear(const Materials& of) {
    return Slanted({{Line("M50 32 V99", 6), Enamel(kTimber)},
                    {Area("M46 36 H54 Q66 44 64 56 L56 51 L50 58 L44 51 L36 56 Q34 44 46 36 Z"),
                     Enamel(of.cloth)},
                    {Area("M50 -4 L61 22 L53 34 H47 L39 22 Z"), Blade(of.metal)},
                    {Line("M44 35 H56", 5) + Line("M50 93 V99", 7), Enamel(of.trim)}});
}

// The head is drawn over the star: its radius of 19 hides the star's inner corners at 16 and lets
// the points at 27 show as spikes 8 long.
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
    // The fingers are 13 wide and start 14.5 apart, which leaves gaps of 1.5. The last one ends at
    // 78.5, so the row is centred within a quarter unit of x = 50.
    for (const float x : {22.0f, 36.5f, 51.0f, 65.5f}) {
        fist.layers.push_back({Rectangle({x, 14, x + 13, 42}, 6), Blade(of.metal)});
    }
    // The thumb is kept apart from the fist because it has to be added after the fingers that the
    // loop appends; otherwise they would cover it.
    const Emblem front{{Line("M20 44 Q24 54 46 50", 12), Blade(of.metal)},
                       {Circle({50, 79}, 5), Enamel(of.gem)}};
    return (fist + front).Turned(20);
}

// Each knife is turned before it is placed, so the angle tilts the knife without swinging its
// offset. The middle one comes last and largest, and lies over the other two.
Emblem Knives(const Materials& of) {
    return Knife(of).Turned(-24).Placed(0.85f, {30, 52}) +
           Knife(of).Turned(24).Placed(0.85f, {70, 52}) + Knife(of).Placed(0.95f);
}

Emblem SleeveDarts(const Materials& of) {
    // The side darts are this shape moved by (-13, 9) and reflected, so their centre lines fall at
    // x = 37 and 63. The case starts at y = 42 and hides the tails, which end at 44 and 53.
    const Shape dart = Area("M50 2 L56 20 H52 V44 H48 V20 H44 Z");
    return Emblem{{dart + dart.Moved({-13, 9}).Mirrored(50), Blade(of.metal)},
                  {Rectangle({30, 42, 70, 92}, 7), Enamel(of.cloth)},
                  {Line("M31 48 H69 M31 85 H69", 6), Enamel(of.trim)},
                  {Circle({50, 66}, 7), Enamel(of.gem)}}
        .Turned(45);
}

Emblem Token(const Materials& of) {
    const Shape plate = Area("M50 4 L74 22 L68 76 H32 L26 22 Z");
    return Emblem{{Area("M46 74 H54 L62 97 H38 Z"), Enamel(of.cloth)},
                  {plate, Blade(of.metal)},
                  {plate.Scaled(0.74f, {50, 44}), Engraved(Darker(of.cloth, 0.3f))},
                  {Motif::Flame().Fitted({37, 26, 63, 62}), Enamel(of.trim)}}
        .Turned(18);
}

// ---- What is worn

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

Emblem Gown(const Materials& of) {
    return {
        {Area("M38 12 L22 18 L4 58 L22 66 L36 36 Z").Mirrored(50), Enamel(Lighter(of.cloth, 0.4f))},
        {Area("M38 10 L50 22 L62 10 L68 22 L61 46 L80 90 Q50 98 20 90 L39 46 L32 22 Z"),
         Enamel(of.cloth)},
        {Line("M38 11 L50 27 M62 11 L43 42 M22 88 Q50 96 78 88", 3.5f), Enamel(of.metal)},
        {Line("M39 47 H61", 7) + Stroke("M50 48 Q42 64 43 82", 6).Mirrored(50), Enamel(of.trim)},
        {Circle({50, 47}, 4.5f), Enamel(of.gem)}};
}

Emblem Helm(const Materials& of) {
    return {{Area("M20 56 H80 L92 88 L66 92 L62 68 H38 L34 92 L8 88 Z"), Enamel(of.cloth)},
            {Area("M18 62 Q18 36 42 26 L50 3 L58 26 Q82 36 82 62 Z"), Enamel(of.metal)},
            {Line("M17 62 Q34 58 50 67 Q66 58 83 62 M50 34 V60", 6), Enamel(of.trim)},
            {Area("M50 10 Q56 24 70 33 L60 35 L56 40 L50 36 L44 40 L40 35 L30 33 Q44 24 50 10 Z"),
             Enamel(of.cloth)},
            {Circle({50, 54}, 7), Enamel(of.gem)}};
}

Emblem Hairpin(const Materials& of) {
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
    return boot.Placed(0.8f, {60, 42}) + boot.Placed(0.88f, {44, 54});
}

// Buckle and gem share the centre (50, 55), and the side plates at 14 to 28 are reflected to 72 to
// 86. Keep the buckle symmetric about x = 50, or it will no longer sit midway between them.
Emblem Belt(const Materials& of) {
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

// ---- What is used up

Emblem Flask(Colour colour, const Shape& sign) {
    // The sign is fitted to a fixed box on the body of the flask, so a shape of any size can be
    // passed in.
    return {{Rectangle({42, 5, 58, 20}, 3), Enamel(kTimber)},
            {Area("M40 18 H60 V34 C96 48 84 92 64 92 H36 C16 92 4 48 40 34 Z"), Enamel(colour)},
            {Line("M38 21 H62", 6), Gold()},
            {sign.Fitted({35, 48, 65, 80}), Enamel(kCream)}};
}

// The straps bend at y = 48, where the sloping lid meets the upright box, and the lock is drawn
// across that same seam. Changing the seam's height means changing the box, lid, straps and lock
// together.
Emblem Casket(Colour colour) {
    return {{Rectangle({10, 46, 90, 86}, 4), Enamel(Darker(colour, 0.2f))},
            {Area("M8 48 L18 18 H82 L92 48 Z"), Enamel(colour)},
            {Line("M28 20 L23 48 V85", 6).Mirrored(50) + Line("M9 48 H91", 5), Enamel(kLacquer)},
            {Circle({50, 52}, 12), Gold()},
            {Line("M50 48 V57", 4), Flat(kInk)}};
}

Emblem RolledScroll(Colour colour) {
    return Emblem{{Line("M50 4 V96", 9), Gold()},
                  {Rectangle({34, 13, 66, 87}, 5), Enamel(kCream)},
                  {Rectangle({34, 24, 66, 76}), Enamel(colour)},
                  {Line("M33 50 H67", 7) + Stroke("M64 50 Q80 52 84 70", 8), Enamel(kLacquer)}}
        .Turned(45);
}

// The dish is drawn last and holds the pill: its rim dips to y = 67 in the middle, while the pill
// reaches 70, so the lowest 3 units are hidden.
Emblem Pill(Colour colour) {
    return {{Circle({50, 42}, 28), Solid(Radial({kCream, colour, Darker(colour, 0.2f)}))},
            {Line("M36 44 Q38 26 54 30 Q66 36 58 48 Q48 54 47 42", 3), Flat(Darker(colour, 0.4f))},
            {Area("M8 60 Q50 74 92 60 Q84 82 64 84 V91 H36 V84 Q16 82 8 60 Z"), Enamel(kJade)}};
}

Emblem Amulet() {
    return Emblem{{Area("M50 4 L72 16 V94 H28 V16 Z"), Enamel(Hex(0xf2cf5a))},
                  {Ring({50, 28}, 8, 3) +
                       Line("M38 44 H62 M50 44 V54 L39 60 H61 L39 70 H61 L50 78 V88", 3.4f),
                   Flat(kLacquer)}}
        .Turned(14);
}

// The dark outline is the whole bar and the light shape is its upper face, which makes the rest
// look like sides in shadow. Numeral is added last, so the grade stays on top.
Emblem Ingot(Colour colour, int grade) {
    return Emblem{
               {Area("M6 62 L14 42 L66 18 L86 26 L94 46 L38 80 Z"), Enamel(Darker(colour, 0.3f))},
               {Area("M14 42 L66 18 L86 26 L36 56 Z"), Enamel(Lighter(colour, 0.25f))},
               {Line("M36 57 L38 78", 1.5f), Flat(kInk)}} +
           Numeral(grade);
}

Emblem Whetstone(Colour colour, int grade) {
    // Emblem is spelled out because a bare braced list cannot be the left operand of +.
    return Emblem{
               {Area("M46 6 L76 26 L82 62 L50 90 L16 68 L18 28 Z"), Enamel(Darker(colour, 0.2f))},
               {Area("M46 22 L64 34 L66 56 L48 70 L30 58 L32 34 Z"),
                Enamel(Lighter(colour, 0.35f))}} +
           Numeral(grade);
}

}  // namespace Orvessa::Keepwright::Content::Paint::Items
