// The forge and the money house: their icons, and the halls behind their pages.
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
    Shape trigram;
    for (int bar = 0; bar < 3; ++bar) {
        const float y = static_cast<float>(bar - 1) * 8.0f;
        trigram += Rectangle({-15, y - 2.5f, 15, y + 2.5f});
        if ((broken >> bar & 1) != 0) {
            trigram = trigram - Rectangle({-3, y - 3, 3, y + 3});
        }
    }
    return trigram;
}

/// All eight, their feet towards the middle.
Shape EightTrigrams(Point centre, float radius, float size) {
    Shape ring;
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
    const Shape arrow = Stroke("M14 34 Q34 4 66 12", 9) + Polygon({{62, 2}, {82, 16}, {60, 25}});
    return Medallion(kJade) + Emblems::Coin().Placed(0.44f, {35, 42}) +
           Emblems::SilverBars().Placed(0.46f, {65, 62}) +
           Emblem{{arrow.Scaled(0.6f, kMiddle) + arrow.Scaled(0.6f, kMiddle).Turned(180, kMiddle),
                   {.fill = kCream, .outline = 1.6f}}};
}

/// A wall of courses of brick, lit from its middle.
void DrawBricks(Canvas& canvas, Box wall, Random& random) {
    canvas.Fill(Rectangle(wall), Hex(0x140c0a));
    constexpr Point kBrick{118, 46};
    int course = 0;
    for (float y = wall.top; y < wall.bottom; y += kBrick.y, ++course) {
        for (float x = wall.left - (course % 2 == 0 ? 0 : kBrick.x / 2); x < wall.right;
             x += kBrick.x) {
            const Colour brick = Sample({Hex(0x33201a), Hex(0x4e3024)}, random.Value());
            canvas.Draw(Rectangle({x + 3, y + 3, x + kBrick.x - 3, y + kBrick.y - 3}, 4),
                        {.fill = Grained(brick, 0.25f, {14, 8}), .bevel = 2});
        }
    }
}

void DrawBeam(Canvas& canvas, Box beam) {
    const bool upright = beam.Height() > beam.Width();
    const Ramp timber{Hex(0x5a3820), Hex(0x2a180e)};
    canvas.Draw(Rectangle(beam), {.fill = Grained(upright ? Horizontal(timber) : Vertical(timber),
                                                  0.25f, upright ? Point{6, 90} : Point{90, 6}),
                                  .outline = 3,
                                  .bevel = 3,
                                  .shadow = 16});
}

/// All eight in a half circle under a point.
Shape HangingTrigrams(Point centre, float radius, float size) {
    constexpr float kStep = 180.0f / 7;
    Shape garland;
    for (int i = 0; i < 8; ++i) {
        garland += Trigram(i)
                       .Scaled(size)
                       .Moved(centre - Point{0, radius})
                       .Turned(90 + static_cast<float>(i) * kStep, centre);
    }
    return garland;
}

/// Round below and straight above, with its mouth at `top`.
Shape Cauldron(Point centre, float radius, float top) {
    Polyline outline{{centre.x + radius, top}};
    for (int degrees = 90; degrees <= 270; degrees += 3) {
        outline.push_back(Polar(centre, static_cast<float>(degrees), radius));
    }
    outline.push_back({centre.x - radius, top});
    return Polygon(outline);
}

/// The furnace hangs from the beam under the title bar and fills the middle: the page lays its
/// slots over the mouth and on the stone ledge.
Canvas ForgeHall() {
    Canvas canvas(1440, 810, 0.75f);
    Random random(3);
    DrawBricks(canvas, {0, 0, 1920, 860}, random);
    canvas.Glow({1000, 290}, {760, 620}, kEmber.WithAlpha(0.3f));

    const Point centre{1000, 240};  // of the slot for the gear
    constexpr float kMouth = 120;   // behind the beam
    const auto belly = [&](float radius) { return Cauldron(centre, radius, kMouth); };
    canvas.Draw(
        belly(330),
        {.fill = Radial({Hex(0x6a4424), Hex(0x2c1a10)}), .outline = 5, .bevel = 12, .shadow = 40});
    canvas.Draw((belly(319) - belly(310)) + (belly(206) - belly(198)),
                {.fill = Hex(0xa87434), .bevel = 2});
    canvas.Draw(HangingTrigrams(centre, 262, 2), {.fill = Hex(0xc08a40), .bevel = 2});
    canvas.Fill(belly(198), Radial({Hex(0xe8661c), Hex(0x7a220c), Hex(0x1c0a08)}));
    for (int i = 0; i < 90; ++i) {
        const Point spark = Polar(centre, random.Range(0.0f, 360.0f), random.Range(20.0f, 420.0f));
        canvas.Glow(spark, Point{1, 1} * random.Range(3.0f, 11.0f), Hex(0xffb050).WithAlpha(0.5f));
    }

    canvas.Draw(Rectangle({0, 850, 1920, 1080}),
                {.fill = Grained(Vertical({Hex(0x3a2c26), Hex(0x120c0a)}), 0.2f, {90, 12})});
    canvas.Draw(Rectangle({560, 610, 1440, 890}, 16),
                {.fill = Grained(Vertical({Hex(0x5c5048), Hex(0x2e2622)}), 0.3f, {24, 18}),
                 .outline = 4,
                 .bevel = 6,
                 .shadow = 30});
    for (const float x : {528.0f, 1396.0f}) {
        DrawBeam(canvas, {x, 90, x + 40, 1080});
    }
    DrawBeam(canvas, {0, 88, 1920, 132});
    return canvas;
}

void DrawDrawers(Canvas& canvas, Box wall) {
    constexpr Point kDrawer{160, 96};
    for (float y = wall.top; y < wall.bottom; y += kDrawer.y) {
        for (float x = wall.left; x < wall.right; x += kDrawer.x) {
            const Box front{x + 5, y + 5, x + kDrawer.x - 5, y + kDrawer.y - 5};
            canvas.Draw(Rectangle(front, 4),
                        {.fill = Grained(Vertical({Hex(0x6a3420), Hex(0x3c1c12)}), 0.2f, {70, 5}),
                         .outline = 2,
                         .bevel = 4});
            canvas.Draw(Ring(front.Centre() + Point{0, 10}, 11, 4),
                        {.fill = GoldLeaf(), .shadow = 4});
            canvas.Draw(Circle(front.Centre(), 6), {.fill = GoldLeaf(), .bevel = 2});
        }
    }
}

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
    canvas.Place(emblem.Painted(static_cast<int>(size)),
                 {centre.x - half.x, centre.y - half.y, centre.x + half.x, centre.y + half.y});
}

/// The page covers the middle: what tells the place hangs above it or lies on the counter below.
Canvas MoneyHall() {
    Canvas canvas(1440, 810, 0.75f);
    canvas.Cover(Hex(0x1c0e0a));
    DrawDrawers(canvas, {0, 96, 1920, 880});
    canvas.Cover(Vertical({kInk.WithAlpha(0.1f), kInk.WithAlpha(0.45f), kInk.WithAlpha(0.1f)}));
    for (const float x : {150.0f, 330.0f, 1590.0f, 1770.0f}) {
        DrawLantern(canvas, {x, 92});
    }
    canvas.Draw(Rectangle({-20, 900, 1940, 1100}),
                {.fill = Grained(Vertical({Hex(0x8a4a28), Hex(0x3a1c10)}), 0.25f, {160, 8}),
                 .outline = 4,
                 .bevel = 8,
                 .shadow = 40});
    const struct {
        Emblem emblem;
        float x;
        float size;
    } things[] = {{Emblems::SilverBars(), 170, 190}, {Emblems::Coins(), 420, 150},
                  {Emblems::Scales(), 960, 210},     {Emblems::Purse(), 1250, 150},
                  {Emblems::Coins(), 1480, 160},     {Emblems::GoldIngot(), 1740, 200},
                  {Emblems::GoldIngot(), 680, 150}};
    for (const auto& [emblem, x, size] : things) {
        PlaceEmblem(canvas, emblem, {x, 1010 - size / 2 + 20}, size);
    }
    return canvas;
}

}  // namespace

SpriteRecipes Halls() {
    return {{"ZARN_BF/forge_bg", ForgeHall},
            {"ZARN_BF/tientrang_bg", MoneyHall},
            {"ZARN_BF/lo_batquai_icon", [] { return Furnace().Painted(kIconPixels); }},
            {"ZARN_BF/ev_tientrang", [] { return Exchange().Painted(kIconPixels); }}};
}

}  // namespace Orvessa::Keepwright::Content::Paint
