/*
 * Paints the buildings and figures of an evening scene out of a few shared parts: brick walls, lit
 * rooms, swept roofs, arches, lanterns and flags. The citadel and the pagoda place these parts by
 * offsets from `foot`, with y growing downward, and paint from back to front, so the order of the
 * calls decides what hides what. Buildings go straight onto the canvas, while the boat and the
 * buffalo come back as one shape each for the caller to colour. Nothing is kept between calls.
 */
#include "content/generator/interface/scenery/village.hpp"

#include <cmath>
#include <vector>

#include "content/generator/kit/paint/brush.hpp"

namespace Orvessa::Keepwright::Content::Paint::Scenery {
namespace {

constexpr Colour kLamplight = Hex(0xffb653);
constexpr Colour kShade = Hex(0x23141f);

/// Courses of bricks, warm on the side that faces the sun.
Brush Masonry(Point foot) {
    // The gradient is tied to `foot`, not to the shape being filled, so walls and steps painted
    // with the same `foot` share one light.
    const Brush light = Grained(Linear(foot - Point{230, 130}, foot + Point{420, 120},
                                       {Hex(0xb9765a), Hex(0x734650), Hex(0x3f2c44)}),
                                0.16f, {26, 9});
    return Brush([light](Point at, const Box& bounds) {
        const float course = std::floor(at.y / 10);
        // Each course shifts by 13, half of a 26-unit brick, so the upright joints alternate:
        // course 1 is off by half a brick, and course 2 lines up with course 0 again.
        const bool joint = at.y - course * 10 < 1 || std::fmod(at.x + course * 13, 26.0f) < 1;
        return Darker(light.At(at, bounds), joint ? 0.22f : 0);
    });
}

Shape Battlements(Box wall) {
    Shape shape = Rectangle(wall);
    // Teeth 20 wide leave gaps of 10, and the test allows the last one 1 unit of overhang. On a
    // wall from -205 to 205 it starts at 185 and ends flush. Each tooth reaches 1 unit into the
    // wall, so no seam shows.
    for (float x = wall.left; x + 19 <= wall.right; x += 30) {
        shape += Rectangle({x, wall.top - 13, x + 20, wall.top + 1});
    }
    return shape;
}

/// Tiles between a ridge and eaves whose corners sweep up; `eaves` is their middle.
void DrawRoof(Canvas& canvas, Point eaves, Point size) {
    // The outline is one half in hundredths of `size`, with y 0 at the eaves. It begins at x -1,
    // so the mirrored halves overlap in the middle. With a size of 212 by 50 the corner at (101,
    // -52) lands 214 aside and 26 above `eaves`.
    const auto place = [&](const Shape& half) {
        return half.Mirrored(0).Mapped([&](Point at) { return eaves + at * size / 100.0f; });
    };
    const Brush tiles([=](Point at, const Box& bounds) {
        const float down = (at.y - bounds.top) / bounds.Height();
        // The divisor grows from 0.9 to 1.35 on the way down, so the rows of tiles fan out toward
        // the eaves.
        const float row = std::sin((at.x - eaves.x) / (0.9f + down * 0.45f));
        const Colour colour = Sample({Hex(0xe2824a), Hex(0xa84a38), Hex(0x6a3040)},
                                     (at.x - bounds.left) / bounds.Width() * 0.8f + down * 0.2f);
        return Darker(colour, 0.14f + 0.14f * row);
    });
    canvas.Draw(place(Area("M-1 -100 H50 Q62 -30 88 -28 Q97 -30 101 -52 Q100 0 76 0 H-1 Z")),
                {.fill = tiles, .shadow = 12});
    const Shape ridges = Line(
        "M0 -100 H50 Q60 -106 57 -128 M50 -100 Q62 -30 88 -28 "
        "Q102 -34 101 -66 M101 -52 Q100 0 76 0 H0",
        5);
    canvas.Draw(place(ridges), {.fill = Horizontal({Hex(0xf0b070), Hex(0x7a4a4c)}), .bevel = 2});
}

/// A lit hall behind a row of lacquered posts.
void DrawStorey(Canvas& canvas, Box room, int bays) {
    canvas.Fill(Rectangle(room), Vertical({Hex(0x5a2420), Hex(0xe8873c), Hex(0xffcf78)}));
    Shape lattice = Line({{room.left, room.bottom - 15}, {room.right, room.bottom - 15}}, 3);
    for (float x = room.left; x < room.right; x += 7) {
        lattice += Line({{x, room.bottom - 15}, {x, room.bottom}}, 2);
    }
    canvas.Fill(lattice, Hex(0x4a1c1e));
    // There is one post more than bays, and `bays` must not be zero. A room from -84 to 84 with 3
    // bays has posts at -84, -28, 28 and 84. They come last, to stand before the railing.
    for (int post = 0; post <= bays; ++post) {
        const float x = room.left + room.Width() * post / bays;
        canvas.Fill(Rectangle({x - 5, room.top, x + 5, room.bottom}),
                    Horizontal({Hex(0xb8402e), Hex(0x4a1620)}));
    }
}

void DrawArch(Canvas& canvas, Point foot, float size) {
    const Shape arch = Area("M-36 0 V-58 C-36 -106 36 -106 36 -58 V0 Z").Scaled(size).Moved(foot);
    canvas.Draw(arch, {.fill = Vertical({Hex(0x3a1a1c), Hex(0xc4642e), Hex(0xffd88c)}),
                       .outline = 6 * size,
                       .outlineColour = Hex(0xa87a6a),
                       .bevel = -8});
    canvas.Glow(foot - Point{0, 14}, Point{120, 70} * size, kLamplight.WithAlpha(0.4f));
}

void DrawLantern(Canvas& canvas, Point at) {
    canvas.Fill(Line({at - Point{0, 22}, at + Point{0, 17}}, 1.5f), kShade);
    canvas.Fill(Ellipse(at, {8, 10}), Radial({Hex(0xffe9a0), Hex(0xff8a3a), Hex(0xd8322a)}));
    canvas.Glow(at, {46, 46}, Hex(0xff7030).WithAlpha(0.55f));
}

void DrawFlag(Canvas& canvas, Point foot) {
    const auto fly = [foot](const Shape& cloth) {
        return cloth.Mapped([foot](Point at) {
            // At x 0 the shift is a plain 150 upward, so the cloth stays fixed to the pole;
            // farther out it sags by 0.12 of the distance and ripples by up to 4.
            return foot + at + Point{0, at.x * 0.12f + 4 * std::sin(at.x / 9) - 150};
        });
    };
    canvas.Fill(fly(Area("M0 0 H18 H36 H54 H76 L64 9 L78 17 L64 25 L76 34 L62 42 L70 56 L52 48 "
                         "L44 58 L34 48 L24 58 L14 48 L0 54 Z")),
                Hex(0xf0b050));
    canvas.Fill(fly(Area("M0 5 Q30 5 58 5 V43 Q30 43 0 43 Z")), Shaded(Hex(0xc0302a)));
    canvas.Fill(fly(Area("M18 16 Q30 16 41 16 V32 Q30 32 18 32 Z")), Hex(0xf0b050));
    canvas.Fill(Line({foot, foot - Point{0, 162}}, 3.5f), kShade);
}

}  // namespace

void DrawCitadel(Canvas& canvas, Point foot, float leftWall) {
    const auto at = [foot](float x, float y) { return foot + Point{x, y}; };
    const auto box = [foot](Box b) {
        return Box{foot.x + b.left, foot.y + b.top, foot.x + b.right, foot.y + b.bottom};
    };
    DrawFlag(canvas, at(330, -90));
    DrawFlag(canvas, at(-296, -90));
    canvas.Draw(Battlements({-leftWall, -88, 700, 0}).Moved(foot),
                {.fill = Masonry(foot), .bevel = 3});

    DrawStorey(canvas, box({-84, -322, 84, -262}), 3);
    DrawStorey(canvas, box({-140, -234, 140, -156}), 5);
    // The roofs follow both rooms to hide their edges. This one rises from -224 to a ridge at
    // -274, over the top of the lower room at -234 and the foot of the upper one at -262.
    DrawRoof(canvas, at(0, -224), {212, 50});
    DrawRoof(canvas, at(0, -314), {158, 66});
    canvas.Draw(Star(at(0, -392), 9, 15, 8), {.fill = GoldLeaf()});

    // The battlements reach up to -165, above the foot of the lower room at -156, so the bastion
    // has to follow the pavilion.
    const Shape bastion =
        Area("M-222 0 L-200 -146 H200 L222 0 Z") + Battlements({-205, -152, 205, -138});
    canvas.Draw(bastion.Moved(foot), {.fill = Masonry(foot), .bevel = 4, .shadow = 16});
    canvas.Draw(Rectangle(box({-36, -135, 36, -114}), 2),
                {.fill = Hex(0x4a1618), .outline = 2, .outlineColour = kGold});
    for (const float side : {-1.0f, 1.0f}) {
        canvas.Fill(Star(at(side * 16, -124.5f), 4, 7, 3), kGold);
        DrawArch(canvas, at(side * 128, 0), 0.68f);
        DrawLantern(canvas, at(side * 68, -88));
        DrawLantern(canvas, at(side * 172, -200));
        DrawLantern(canvas, at(side * 118, -293));
    }
    DrawArch(canvas, foot, 1.05f);
}

void DrawPagoda(Canvas& canvas, Point foot, float width, int storeys) {
    constexpr float kNarrower = 0.85f;
    struct Storey {
        Point foot;
        float width;
        Point Eaves() const { return foot - Point{0, 0.17f * width}; }
    };
    std::vector<Storey> tower;
    tower.push_back({foot - Point{0, 0.09f * width}, width});
    for (int i = 1; i < storeys; ++i) {
        const Storey& below = tower.back();
        // Each storey rises 0.17 of its width to the eaves and 0.08 more to the next foot, so a
        // width of 440 puts the second storey 110 higher and makes it 374 wide. `below` must not
        // be used after this call, which may move the elements.
        tower.push_back({below.Eaves() - Point{0, 0.08f * below.width}, kNarrower * below.width});
    }

    canvas.Glow(foot, Point{0.75f, 0.09f} * width, kInk.WithAlpha(0.6f));
    const auto step = [&](float half, float top, float bottom) {
        canvas.Draw(Rectangle({foot.x - half * width, foot.y - top * width, foot.x + half * width,
                               foot.y - bottom * width}),
                    {.fill = Masonry(foot), .bevel = 3});
    };
    step(0.43f, 0.09f, 0.035f);
    step(0.48f, 0.035f, 0);
    for (const Storey& storey : tower) {
        const float half = 0.34f * storey.width;
        DrawStorey(canvas,
                   {storey.foot.x - half, storey.Eaves().y, storey.foot.x + half, storey.foot.y},
                   storey.width > 250 ? 5 : 3);
    }
    // Roofs wait until all rooms are painted. A ridge reaches 0.11 of the width above the eaves,
    // but the next room starts at 0.08, so the roof covers that room's foot.
    for (const Storey& storey : tower) {
        // Comparing addresses works because the loop takes references; a copy would never match.
        const bool isTop = &storey == &tower.back();
        const Point eaves = storey.Eaves() + Point{0, 0.02f * storey.width};
        DrawRoof(canvas, eaves, Point{0.5f, isTop ? 0.2f : 0.13f} * storey.width);
        if (isTop) {
            canvas.Draw(Star(eaves - Point{0, 0.23f * storey.width}, 9, 15, 8),
                        {.fill = GoldLeaf()});
        }
    }
    for (const float side : {-0.4f, 0.4f}) {
        DrawLantern(canvas, tower.front().Eaves() + Point{side, 0.03f} * width);
    }
}

void DrawHouse(Canvas& canvas, Point foot, float size) {
    const auto place = [&](const Shape& shape) { return shape.Scaled(size).Moved(foot); };
    canvas.Fill(place(Rectangle({-46, -34, 46, 0})), Vertical({kShade, Hex(0x8a5a48)}));
    canvas.Fill(place(Rectangle({-8, -24, 8, 0}) + Rectangle({21, -22, 34, -11}).Mirrored(0)),
                Hex(0xffc870));
    const Brush thatch = Grained(Vertical({Hex(0xc08a58), Hex(0x5e3c3c)}), 0.25f, {2, 16});
    canvas.Fill(
        place(Area("M-34 -66 Q0 -62 34 -66 Q46 -42 64 -27 Q0 -23 -64 -27 Q-46 -42 -34 -66 Z")),
        thatch);
    canvas.Glow(foot - Point{0, 10}, Point{70, 34} * size, kLamplight.WithAlpha(0.35f));
}

Shape Sampan(Point foot) {
    const Shape hull = Area("M-84 -20 Q-30 -4 78 -18 Q62 2 36 2 H-44 Q-70 0 -84 -20 Z") +
                       Area("M-44 -8 Q-42 -36 -26 -36 H2 Q16 -36 18 -8 Z");
    const Shape rower = Area("M38 -12 L42 -50 H52 L56 -12 Z") + Circle({47, -55}, 5) +
                        Area("M31 -55 L47 -69 L63 -55 Z") + Line("M48 -45 L64 -38", 4) +
                        Line("M54 -84 L76 6", 2);
    return (hull + rower).Moved(foot);
}

Shape Buffalo(Point foot) {
    // The legs end at y 0, which `Moved` puts on `foot`. The child's body starts at -76, inside
    // the back, so rider and animal join without a gap.
    const Shape body = Area(
        "M-44 -74 Q-30 -88 -14 -80 Q20 -76 44 -82 Q68 -80 66 -52 L62 -30 L68 0 H58 L48 -30 "
        "L40 0 H31 L34 -32 Q8 -22 -18 -32 L-14 0 H-23 L-30 -28 L-42 0 H-51 L-42 -38 "
        "Q-52 -44 -62 -48 L-82 -40 Q-92 -42 -88 -52 L-72 -72 Z");
    const Shape horns = Stroke("M-72 -66 Q-46 -76 -50 -102 M-70 -66 Q-92 -82 -74 -102", 7);
    const Shape child = Area("M2 -76 L6 -108 H18 L24 -76 Z") + Circle({11, -114}, 7) +
                        Area("M-8 -115 L12 -132 L31 -113 Z") + Line("M8 -102 L-4 -98 L-8 -106", 4) +
                        Line("M8 -111 L-22 -103", 2);
    return (body + horns + Stroke("M62 -74 Q78 -62 74 -32", 4) + child).Moved(foot);
}

}  // namespace Orvessa::Keepwright::Content::Paint::Scenery
