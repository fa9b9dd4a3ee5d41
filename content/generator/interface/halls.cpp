// The forge and the money house: their icons, and the halls behind their pages.
#include <cmath>

#include "content/generator/interface/emblems.hpp"
#include "content/generator/interface/tables.hpp"
#include "core/random.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr int kIconPixels = 192;
constexpr Colour kBronze = Hex(0x8a5a2a);
constexpr Colour kEmber = Hex(0xff8a2c);

/// Three bars, of which those set in `broken` (1, 2 and 4) have a gap; 30 wide round the origin.
Shape Trigram(int broken) {
    // Bit 0 governs the bar at y = -8, bit 1 the one at 0 and bit 2 the one at 8. So 5 opens the
    // first and the last and leaves the middle one whole.
    Shape trigram;
    for (int bar = 0; bar < 3; ++bar) {
        const float y = static_cast<float>(bar - 1) * 8.0f;
        trigram += Rectangle({-15, y - 2.5f, 15, y + 2.5f});
        // The shift binds before the mask. The cut reaches 3 to either side of the bar's centre
        // against the bar's 2.5, so no sliver is left at its edges, and it stays clear of the next
        // bar, whose edge is 5.5 away.
        if ((broken >> bar & 1) != 0) {
            trigram = trigram - Rectangle({-3, y - 3, 3, y + 3});
        }
    }
    return trigram;
}

/// All eight, their feet towards the middle.
Shape EightTrigrams(Point centre, float radius, float size) {
    Shape ring;
    // Each sign is moved straight above the centre and only then turned about it by 45 degrees
    // times its index, which carries it to its place and tilts it to match. With the steps
    // swapped, all eight would land above the centre.
    for (int i = 0; i < 8; ++i) {
        ring += Trigram(i)
                    .Scaled(size)
                    .Moved(centre - Point{0, radius})
                    .Turned(static_cast<float>(i) * 45.0f, centre);
    }
    return ring;
}

/// A three-legged bronze furnace, open at the top, with fire in it.
Emblem Furnace() {
    // The layers go from back to front: the flame reaches down to 46, so the bowl from 40 and the
    // rim from 34 hide its foot. The signs are 0.17 of their size at radius 12, so they keep
    // between about 10 and 14, clear of both the glowing middle of 5 and the edge of the dark disc
    // at 17.
    return {{Motif::Flame().Fitted({26, 0, 74, 46}),
             {.fill = Vertical({Hex(0xffe88a), kEmber}), .outline = 1.5f}},
            {Area("M24 76 L16 97 H28 L38 78 Z").Mirrored(50), Enamel(kBronze)},
            {Line("M12 46 Q2 30 16 26", 5).Mirrored(50), Gold()},
            {Area("M10 40 H90 Q94 84 50 88 Q6 84 10 40 Z"), Enamel(Hex(0xb0702e))},
            {Rectangle({6, 34, 94, 44}, 4), Gold()},
            {Circle({50, 64}, 17), Engraved(Hex(0x4a2412))},
            {EightTrigrams({50, 64}, 12, 0.17f), Flat(Hex(0xffd070))},
            {Circle({50, 64}, 5), {.fill = Radial({Hex(0xfff0a0), kEmber})}}};
}

/// Gold and silver that change places.
Emblem Exchange() {
    // The shaft ends inside the triangle of the head, so the two join without a gap. The same
    // arrow turned by 180 degrees gives its partner below.
    const Shape arrow = Stroke("M14 34 Q34 4 66 12", 9) + Polygon({{62, 2}, {82, 16}, {60, 25}});
    return Medallion(kJade) + Emblems::Coin().Placed(0.44f, {35, 42}) +
           Emblems::SilverBars().Placed(0.46f, {65, 62}) +
           Emblem{{arrow.Scaled(0.6f, kMiddle) + arrow.Scaled(0.6f, kMiddle).Turned(180, kMiddle),
                   {.fill = kCream, .outline = 1.6f}}};
}

/// A wall of courses of brick, lit from its middle.
void DrawBricks(Canvas& canvas, Box wall, Random& random) {
    canvas.Fill(Rectangle(wall), Hex(0x140c0a));
    // One brick with its share of the joints: each face is drawn 3 short on every side, which
    // leaves joints of 6 in the dark ground.
    constexpr Point kBrick{118, 46};
    int course = 0;
    for (float y = wall.top; y < wall.bottom; y += kBrick.y, ++course) {
        // Odd courses start half a brick, 59, outside the wall, so that the upright joints
        // alternate. Bricks in the last column and course may stick out past the wall, and the
        // caller has to cover or crop them.
        for (float x = wall.left - (course % 2 == 0 ? 0 : kBrick.x / 2); x < wall.right;
             x += kBrick.x) {
            // Takes one random value for each brick from the caller's generator, so another wall
            // or brick size also changes what the caller draws from it afterwards.
            const Colour brick = Sample({Hex(0x33201a), Hex(0x4e3024)}, random.Value());
            canvas.Draw(Rectangle({x + 3, y + 3, x + kBrick.x - 3, y + kBrick.y - 3}, 4),
                        {.fill = Grained(brick, 0.25f, {14, 8}), .bevel = 2});
        }
    }
}

/// All eight in a row that sags like the rim of a bowl round `centre`, seen from above.
Shape BowlTrigrams(Point centre, Point radii, float size) {
    Shape row;
    for (int i = 0; i < 8; ++i) {
        // Runs from -0.77 to 0.77. It must stay within -1 and 1, or the square root below has no
        // real value.
        const float aside = (static_cast<float>(i) - 3.5f) * 0.22f;  // of the radius
        // A point on the lower half of the ellipse. With the radii 350 and 200 round (1000, 250),
        // the outermost signs lie at y = 378 and the two in the middle at 449.
        const Point at = centre + radii * Point{aside, std::sqrt(1 - aside * aside)};
        row += Trigram(i).Scaled(size).Moved(at).Turned(-20 * aside, at);
    }
    return row;
}

/// The width of a niche and its distance from the next, as the page's slots for stones lie.
constexpr float kNicheWidth = 120;
// Leaves 8 between niches. Six of them from x = 620 end at 1380, which also leaves 8 to either
// edge of the furnace's foot, 612 to 1388. A change here has to keep to the foot and to the page's
// slots.
constexpr float kNicheStep = 128;

/// An arched opening with embers in it.
void DrawNiche(Canvas& canvas, Point top) {
    const Box hollow{top.x, top.y, top.x + kNicheWidth, top.y + 196};
    // The ellipse is centred 34 below the top with a height of 34 above its centre, so it touches
    // the top of the hollow, and the rectangle takes over at its widest line.
    const Shape arch = Ellipse({hollow.Centre().x, hollow.top + 34}, {kNicheWidth / 2, 34}) +
                       Rectangle({hollow.left, hollow.top + 34, hollow.right, hollow.bottom});
    canvas.Draw(arch, {.fill = Vertical({Hex(0x1a0a06), Hex(0x5a1c0a), Hex(0xc85a18)}),
                       .outline = 3,
                       .outlineColour = Hex(0xa87434),
                       .bevel = -6});
}

/// The furnace stands in the middle of the page, which lays its slots over the mouth and into the
/// six niches of the foot.
Canvas ForgeHall() {
    // Drawn in units of a 1920 by 1080 page: 1440 / 0.75 and 810 / 0.75. All coordinates below are
    // in those units.
    Canvas canvas(1440, 810, 0.75f);
    Random random(3);
    DrawBricks(canvas, {0, 0, 1920, 800}, random);
    canvas.Glow({1000, 250}, {760, 560}, kEmber.WithAlpha(0.3f));
    // The floor starts at 780, above the last course of bricks, which runs from 782 to 828, and so
    // hides its ragged end.
    canvas.Draw(Rectangle({0, 780, 1920, 1080}),
                {.fill = Grained(Vertical({Hex(0x3a2c26), Hex(0x120c0a)}), 0.2f, {90, 12})});

    // Shared by the bowl and the foot, so that both look cast from one metal.
    const Brush bronze = Horizontal({Hex(0x2c1a10), Hex(0x7a4e28), Hex(0x5a3a20), Hex(0x24150c)});
    const Style band{.fill = Horizontal({Hex(0x6a4420), Hex(0xd09a4c), Hex(0x6a4420)}),
                     .outline = 2,
                     .bevel = 3};
    canvas.Draw(Area("M662 250 C662 420 700 520 760 600 H1240 C1300 520 1338 420 1338 250 Z"),
                {.fill = bronze, .outline = 5, .bevel = 12, .shadow = 40});
    canvas.Draw(BowlTrigrams({1000, 250}, {350, 200}, 1.6f), {.fill = Hex(0xc08a40), .bevel = 2});

    // The rim, and the fire that it holds.
    const Point mouth{1000, 240};
    canvas.Draw(Ellipse(mouth, {378, 132}), {.fill = band.fill, .outline = 4, .bevel = 8});
    canvas.Draw(Ellipse(mouth, {340, 108}),
                {.fill = Radial({Hex(0xffa038), Hex(0xd8501a), Hex(0x5a180a)}), .bevel = -10});

    canvas.Draw(Area("M700 586 H1300 L1388 628 V826 H612 V628 Z"),
                {.fill = bronze, .outline = 5, .bevel = 8, .shadow = 30});
    canvas.Draw(Rectangle({690, 580, 1310, 598}, 6), band);
    canvas.Draw(Rectangle({604, 814, 1396, 838}, 6), band);
    // Comes after the foot and its two bands, since the niches are painted onto them. They span
    // 616 to 812, just short of the lower band at 814.
    for (int i = 0; i < 6; ++i) {
        DrawNiche(canvas, {620 + kNicheStep * static_cast<float>(i), 616});
    }
    // Last, so that the sparks drift over the brick and the bronze alike.
    for (int i = 0; i < 90; ++i) {
        const Point spark = Polar(mouth, random.Range(0.0f, 360.0f), random.Range(20.0f, 420.0f));
        canvas.Glow(spark, Point{1, 1} * random.Range(3.0f, 11.0f), Hex(0xffb050).WithAlpha(0.5f));
    }
    return WithSoftSides(canvas);
}

void DrawDrawers(Canvas& canvas, Box wall) {
    // The wall of the money house takes 12 drawers across and 9 rows. The ninth row runs from 864
    // to 960, and its lower part disappears behind the counter, which starts at 900.
    constexpr Point kDrawer{160, 96};
    for (float y = wall.top; y < wall.bottom; y += kDrawer.y) {
        for (float x = wall.left; x < wall.right; x += kDrawer.x) {
            const Box front{x + 5, y + 5, x + kDrawer.x - 5, y + kDrawer.y - 5};
            canvas.Draw(Rectangle(front, 4),
                        {.fill = Grained(Vertical({Hex(0x6a3420), Hex(0x3c1c12)}), 0.2f, {70, 5}),
                         .outline = 2,
                         .bevel = 4});
            // The ring hangs 10 below the middle of the front, and the knob drawn after it covers
            // its upper edge, so it seems to hang from the knob.
            canvas.Draw(Ring(front.Centre() + Point{0, 10}, 11, 4),
                        {.fill = GoldLeaf(), .shadow = 4});
            canvas.Draw(Circle(front.Centre(), 6), {.fill = GoldLeaf(), .bevel = 2});
        }
    }
}

// Everything is measured down from `top`, where the cord is fixed. The body spans 42 to 138, and
// the gold caps at 36 to 46 and 134 to 144 overlap its ends, hiding the joints with the cord and
// the tassel.
void DrawLantern(Canvas& canvas, Point top) {
    canvas.Glow(top + Point{0, 90}, {190, 170}, Hex(0xffa040).WithAlpha(0.5f));
    canvas.Fill(Line({top, top + Point{0, 40}}, 4), Hex(0x20100a));
    canvas.Draw(Ellipse(top + Point{0, 90}, {58, 48}),
                {.fill = Radial({Hex(0xffe090), Hex(0xe85a28), Hex(0xa8241a)}), .outline = 3});
    canvas.Draw(Rectangle({top.x - 24, top.y + 36, top.x + 24, top.y + 46}, 2) +
                    Rectangle({top.x - 24, top.y + 134, top.x + 24, top.y + 144}, 2),
                {.fill = GoldLeaf(), .outline = 2});
    canvas.Fill(Line({top + Point{0, 144}, top + Point{0, 190}}, 9), Hex(0xc83a28));
}

void PlaceEmblem(Canvas& canvas, const Emblem& emblem, Point centre, float size) {
    const Point half = Point{0.5f, 0.5f} * size;
    // Painted with one pixel to each unit and then laid into a box of that many units. The money
    // house's canvas has 0.75 pixels to a unit, so the picture is scaled down there and not up.
    canvas.Place(emblem.Painted(static_cast<int>(size)),
                 {centre.x - half.x, centre.y - half.y, centre.x + half.x, centre.y + half.y});
}

/// The page covers the middle: what tells the place hangs above it or lies on the counter below.
Canvas MoneyHall() {
    Canvas canvas(1440, 810, 0.75f);
    canvas.Cover(Hex(0x1c0e0a));
    DrawDrawers(canvas, {0, 96, 1920, 880});
    // A veil, darkest at middle height. It goes over the drawers before the lanterns and the
    // counter are drawn, so those keep their full brightness.
    canvas.Cover(Vertical({kInk.WithAlpha(0.1f), kInk.WithAlpha(0.45f), kInk.WithAlpha(0.1f)}));
    for (const float x : {210.0f, 380.0f, 1540.0f, 1710.0f}) {
        DrawLantern(canvas, {x, 92});
    }
    // Runs 20 past the canvas at both sides and at the foot, which keeps its outline and bevel
    // there out of sight.
    canvas.Draw(Rectangle({-20, 900, 1940, 1100}),
                {.fill = Grained(Vertical({Hex(0x8a4a28), Hex(0x3a1c10)}), 0.25f, {160, 8}),
                 .outline = 4,
                 .bevel = 8,
                 .shadow = 40});
    const struct {
        Emblem emblem;
        float x;
        float size;
    } things[] = {{Emblems::SilverBars(), 240, 190}, {Emblems::Coins(), 460, 150},
                  {Emblems::Scales(), 960, 210},     {Emblems::Purse(), 1250, 150},
                  {Emblems::Coins(), 1460, 160},     {Emblems::GoldIngot(), 1680, 200},
                  {Emblems::GoldIngot(), 680, 150}};
    for (const auto& [emblem, x, size] : things) {
        // Puts the lower edge of each thing at 1030 whatever its size: the scales, 210 high, are
        // centred at 925 and the purse, 150 high, at 955.
        PlaceEmblem(canvas, emblem, {x, 1010 - size / 2 + 20}, size);
    }
    return WithSoftSides(canvas);
}

}  // namespace

// The recipes carry functions, so nothing is painted until one is called. The two emblems need a
// lambda to give them their size in pixels.
SpriteRecipes Halls() {
    return {{"ZARN_BF/forge_bg", ForgeHall},
            {"ZARN_BF/tientrang_bg", MoneyHall},
            {"ZARN_BF/lo_batquai_icon", [] { return Furnace().Painted(kIconPixels); }},
            {"ZARN_BF/ev_tientrang", [] { return Exchange().Painted(kIconPixels); }}};
}

}  // namespace Orvessa::Keepwright::Content::Paint
