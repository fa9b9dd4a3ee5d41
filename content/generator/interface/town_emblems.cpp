// Arms, buildings and the signs of office.
#include <cmath>

#include "content/generator/interface/emblems.hpp"

namespace Orvessa::Keepwright::Content::Paint::Emblems {
namespace {

constexpr Colour kTile = Hex(0xc85a30);
constexpr Colour kStone = Hex(0xa79d8a);
constexpr Colour kOchre = Hex(0xe6c077);

Emblem Hammer() {
    return {{Line("M50 26 V98", 9), Enamel(Hex(0xb47a42))},
            {Rectangle({28, 8, 72, 33}, 5), Steel()}};
}

Emblem Pick() {
    return {{Line("M50 10 V98", 9), Enamel(kTimber)},
            {Area("M15 31 Q50 -8 85 31 Q50 16 15 31 Z"), Steel()}};
}

}  // namespace

// Layers are listed from back to front, here and in the other emblems: the ridge line lies on the
// blade, and the guard and pommel come last to cover the ends of the grip.
Emblem Sword() {
    return {{Area("M50 -8 L59 7 L58 68 H42 L41 7 Z"), Steel()},
            {Line("M50 8 V64", 1.6f), Flat(Hex(0x7d8aa0))},
            {Line("M50 72 V96", 8), Enamel(kLacquer)},
            {Line("M34 68 Q50 76 66 68", 7) + Circle({50, 99}, 6), Gold()}};
}

// The sword is symmetrical about x = 50, so equal and opposite turns cross evenly; the second lies
// on top.
Emblem Swords() {
    return Sword().Turned(-43) + Sword().Turned(43);
}

Emblem Shield() {
    // Scaling the same outline about the middle leaves a gold rim: a point 40 units out moves to
    // 32.8 and uncovers 7.2.
    return {{Motif::Shield(), Gold()},
            {Motif::Shield().Scaled(0.82f, kMiddle),
             {.fill = Shaded(kIndigo), .outline = 1, .bevel = -2}},
            {Motif::Lotus().Scaled(0.56f, kMiddle), {.fill = kCream, .shadow = 1.5f}}};
}

Emblem Banner() {
    // Only y is shifted, by at most 3 units, in a wave about 75 units long (12 times 2 pi). Fringe
    // and cloth must go through the same function, or the border would drift off the cloth; pole,
    // tip and lotus stay straight.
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

Emblem Gate() {
    // Mirrored(50) adds the copy at 100 - x, so one side is enough: this leaf spans 34 to 46, its
    // twin 54 to 66, and the way between stays open.
    return {{Area("M34 50 L46 56 V86 L34 92 Z").Mirrored(50), Enamel(kTimber)},
            {Rectangle({10, 46, 34, 93}, 2).Mirrored(50), Enamel(kStone)},
            {Line("M12 62 H32 M12 77 H32 M22 48 V62 M22 77 V92", 1.5f).Mirrored(50),
             Flat(Darker(kStone, 0.45f))},
            {Rectangle({6, 38, 94, 51}, 2), Enamel(kLacquer)},
            {Circle({50, 44.5f}, 4), Gold()},
            {Motif::Roof(), Enamel(kTile)}};
}

Emblem BattlePlan() {
    return {{Area("M8 20 L36 12 L64 20 L92 12 V82 L64 90 L36 82 L8 90 Z"), Enamel(Hex(0xf2e4c2))},
            {Line("M36 13 V81 M64 21 V89", 1.5f), Flat(Hex(0xb49a6c))},
            {Line("M20 76 L26 72 M34 66 L41 62 M48 57 L56 56", 5), Flat(kLacquer)},
            {Circle({18, 78}, 5.5f), Enamel(kLacquer)},
            {Area("M16 48 L26 30 L36 48 Z"), Flat(Hex(0x7c9a58))},
            {Line("M70 60 V24", 5), Enamel(kTimber)},
            {Area("M72 22 L94 31 L72 41 Z"), Enamel(Hex(0xc23226))}};
}

Emblem Tools() {
    return (Pick().Turned(-40) + Hammer().Turned(40)).Placed(0.94f, {50, 52});
}

// The two hooked strokes on the face are a half-turn of each other about {50, 70.5}, the centre of
// the inner plate, so they must move together with it.
Emblem Seal() {
    return {{Stroke("M58 22 Q92 18 86 62", 10), Enamel(kLacquer)},
            {Area("M30 54 Q42 46 39 34 C24 2 76 2 61 34 Q58 46 70 54 Z"), Enamel(kJade)},
            {Rectangle({14, 51, 86, 90}, 5), Gold()},
            {Rectangle({22, 58, 78, 83}, 2), Engraved(kLacquer)},
            {Line("M29 77 V64 H43 V71 H36 M50 64 V77 M71 64 V77 H57 V70 H64", 2.6f), Flat(kGold)}};
}

Emblem Drum() {
    return Medallion(Hex(0x4a2f1c)) +
           Emblem{{Motif::DrumFace().Scaled(0.84f, kMiddle), Flat(kGold.WithAlpha(0.3f))}};
}

Emblem Bubble() {
    // The tail starts at y = 82, inside the disc, whose edge at x = 38 is near 86, so the two join
    // without a gap.
    return {{Circle({50, 46}, 42) + Area("M38 82 L50 98 L62 82 Z"), Gold()},
            {Circle({50, 46}, 37),
             {.fill = Radial({Hex(0xfffaf0), kCream, kPaper}), .outline = 0.8f, .bevel = -2}}};
}

}  // namespace Orvessa::Keepwright::Content::Paint::Emblems
