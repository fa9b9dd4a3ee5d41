// Nine-slice panels and buttons. All ornament stays inside the border, so that it never stretches.
#include "content/generator/interface/tables.hpp"
#include "content/generator/kit/paint/finishes.hpp"

namespace Orvessa::Keepwright::Content::Paint {
namespace {

constexpr Colour kButtonWood = Hex(0x4d3220);
constexpr Colour kButtonLacquer = Hex(0xb52f24);
constexpr Colour kButtonAsh = Hex(0x45403b);
/// Midway in lightness between cream and ink, because the theme writes on paper in both.
constexpr Colour kAgedPaper = Hex(0xa17c4c);

Brush DarkWood() {
    return Grained(Vertical({Hex(0x3b281c), Hex(0x2b1d15), kWood}), 0.16f, {110, 3.5f});
}

Brush Trim() {
    return Vertical({Hex(0xf6dc8e), Hex(0xd2a450), Hex(0xa87a34)});
}

/// A figure for the top left corner, repeated in all four.
Shape InCorners(const Shape& figure, Box frame) {
    const Shape top = figure.Mirrored(frame.Centre().x);
    return top + top.Mapped([&](Point at) { return Point{at.x, frame.bottom - at.y}; });
}

/// A gilt corner fitting with a key fret, `size` pixels long.
void DrawFittings(Canvas& canvas, float size) {
    const Shape fret = Area("M4 4 H100 L84 20 H20 V84 L4 100 Z") +
                       Line("M76 36 H36 V76 M57 57 H58", 10) + Circle({58, 58}, 9);
    canvas.Draw(InCorners(fret.Scaled((size - 3) / 100).Moved({1, 1}), canvas.Frame()),
                {.fill = Hex(0xe6bd62), .outline = 1, .bevel = 1.5f});
}

Canvas WoodPanel(int border) {
    Canvas canvas(256, 256);
    const Box frame = canvas.Frame();
    canvas.Draw(Rectangle(frame.Inset(2), 5), {.fill = Trim(), .outline = 2, .bevel = 2});
    canvas.Draw(Rectangle(frame.Inset(6), 3), {.fill = DarkWood(), .outline = 1, .bevel = -7});
    canvas.Fill(Rectangle(frame.Inset(border * 0.38f + 1)).Stroked(1), kDarkGold.WithAlpha(0.5f));
    DrawFittings(canvas, border);
    return canvas;
}

Canvas PaperPanel() {
    Canvas canvas(512, 512);
    const Box frame = canvas.Frame();
    const Brush sheet = Radial({Lighter(kAgedPaper, 0.05f), kAgedPaper, Darker(kAgedPaper, 0.1f)});
    canvas.Draw(Rectangle(frame.Inset(2), 6), {.fill = Trim(), .outline = 2, .bevel = 2});
    canvas.Draw(Rectangle(frame.Inset(5), 4), {.fill = DarkWood(), .outline = 1, .bevel = 3});
    canvas.Draw(Rectangle(frame.Inset(18), 2),
                {.fill = Grained(Grained(sheet, 0.05f, {60, 60}), 0.035f, {4, 2}),
                 .outline = 2,
                 .outlineColour = kDarkGold,
                 .bevel = -8});
    DrawFittings(canvas, 48);
    return canvas;
}

/// A well sunk into a panel, for items, amounts and text fields.
Canvas Well(Colour colour, Colour rim) {
    Canvas canvas(96, 96);
    canvas.Draw(Rectangle(canvas.Frame().Inset(1), 11),
                {.fill = Shaded(rim), .outline = 1, .bevel = 1.5f});
    canvas.Draw(Rectangle(canvas.Frame().Inset(3.5f), 9),
                {.fill = Vertical({Darker(colour, 0.4f), colour}), .bevel = -5});
    return canvas;
}

enum class Press { Up, Down, Disabled };

Canvas Button(Colour colour, Press press) {
    Canvas canvas(160, 80);
    const Box rim = {2, press == Press::Down ? 4.0f : 2.0f, 158, 76};
    const Brush trim = press == Press::Disabled ? Shaded(Hex(0x7c7468)) : Trim();
    canvas.Draw(Rectangle(rim, 13), {.fill = trim, .outline = 1.5f, .bevel = 2, .shadow = 2});

    const Box face = rim.Inset(3.5f);
    const Colour top = press == Press::Down ? Darker(colour, 0.45f) : Lighter(colour, 0.07f);
    const Colour bottom = Darker(colour, press == Press::Down ? 0.15f : 0.42f);
    canvas.Draw(Rectangle(face, 10), {.fill = Grained(Vertical({top, bottom}), 0.06f, {80, 2.5f}),
                                      .outline = 1,
                                      .bevel = press == Press::Down ? -5.0f : 3.5f});
    if (press == Press::Up) {
        const Box gloss{face.left + 3, face.top + 2, face.right - 3, face.Centre().y};
        const Colour shine = Hex(0xffd9a8);
        canvas.Fill(Rectangle(gloss, 8),
                    Vertical({shine.WithAlpha(0.17f), shine.WithAlpha(0.01f)}));
    }
    return canvas;
}

/// A name board with cloud-shaped ends, `reach` pixels each.
Canvas Board(int width, int height, float reach, Colour colour) {
    Canvas canvas(width, height);
    const auto outline = [&](float inset) {
        const Shape end =
            Area(
                "M100 0 H62 Q40 0 38 20 Q18 22 16 40 Q10 47 0 50 Q10 53 16 60 Q18 78 38 80 "
                "Q40 100 62 100 H100 Z")
                .Mapped([&](Point at) {
                    return Point{inset * 1.5f, inset} +
                           at * Point{reach, height - 2 * inset} / 100.0f;
                });
        return end.Mirrored(width / 2.0f) +
               Rectangle({reach, inset, width - reach, height - inset});
    };
    canvas.Draw(outline(3), {.fill = Trim(), .outline = 1.5f, .bevel = 2, .shadow = 1.5f});
    canvas.Draw(outline(7),
                {.fill = Grained(Vertical({colour, Darker(colour, 0.45f)}), 0.08f, {90, 3}),
                 .outline = 1,
                 .bevel = -4});
    canvas.Draw(Star({reach * 0.62f, height / 2.0f}, 4, 9, 4).Mirrored(width / 2.0f),
                {.fill = GoldLeaf(), .outline = 1, .bevel = 1});
    return canvas;
}

/// Pale, because its users tint it down to the shade they need.
Canvas CardFrame() {
    Canvas canvas(192, 192);
    const Box frame = canvas.Frame();
    canvas.Draw(Rectangle(frame.Inset(2), 8), {.fill = Hex(0xffe9a8), .outline = 2, .bevel = 2.5f});
    canvas.Draw(Rectangle(frame.Inset(8), 4),
                {.fill = Grained(Vertical({Hex(0xb99a70), Hex(0x80603f)}), 0.07f, {50, 3}),
                 .outline = 1.5f,
                 .bevel = -8});
    DrawFittings(canvas, 34);
    return canvas;
}

Canvas Plain(Colour colour) {
    Canvas canvas(8, 8);
    canvas.Cover(colour);
    return canvas;
}

void AddButtons(SpriteRecipes& recipes) {
    const struct {
        const char* path;
        Colour colour;
        Press press;
        int border;
    } buttons[] = {
        {"ZARN/zarn_btn_normal", kButtonWood, Press::Up, 18},
        {"ZARN/zarn_btn_pressed", kButtonWood, Press::Down, 18},
        {"ZARN/zarn_btn_primary", kButtonLacquer, Press::Up, 18},
        {"ZARN/zarn_btn_primary_pressed", kButtonLacquer, Press::Down, 18},
        {"ZARN/zarn_btn_disabled", kButtonAsh, Press::Disabled, 18},
        {"ZARN_UI2/ui2_btn", kButtonWood, Press::Up, 26},
        {"ZARN_UI2/ui2_btn_p", kButtonWood, Press::Down, 26},
        {"ZARN_UI2/ui2_btn_primary", kButtonLacquer, Press::Up, 26},
        {"ZARN_UI2/ui2_btn_primary_p", kButtonLacquer, Press::Down, 26},
        {"Template/BTN_GREEN_RECT_OUT", Hex(0x3c7d48), Press::Up, 18},
    };
    for (const auto& button : buttons) {
        recipes.push_back({.path = button.path,
                           .paint = [button] { return Button(button.colour, button.press); },
                           .border = {button.border, button.border}});
    }
}

}  // namespace

SpriteRecipes Plates() {
    const auto slot = [] { return Well(Hex(0x241912), kDarkGold); };
    const auto inset = [] { return Well(Hex(0x1b130e), Hex(0x4a3624)); };
    SpriteRecipes recipes = {
        {"ZARN/zarn_white", [] { return Plain(kWhite); }},
        {"ZARN/zarn_dim", [] { return Plain(Hex(0x0d0907).WithAlpha(0.78f)); }},
        {"ZARN/zarn_panel_wood", [] { return WoodPanel(36); }, {36, 36}},
        {"ZARN/zarn_panel_paper", PaperPanel, {52, 52}},
        {"ZARN/zarn_panel_slot", slot, {14, 14}},
        {"ZARN/zarn_plate_dark", [] { return Well(Hex(0x2e2420), kGold); }, {14, 14}},
        {"ZARN/zarn_plate_inner", inset, {14, 14}},
        {"ZARN_UI2/ui2_panel", [] { return WoodPanel(26); }, {26, 26}},
        {"ZARN_UI2/ui2_slot", slot, {20, 20}},
        {"ZARN_UI2/ui2_plaque", [] { return Board(480, 128, 64, Hex(0x35241a)); }},
        {"ZARN_UI3/ui3_title_plate", [] { return Board(320, 80, 54, kLacquer); }, {70, 22}},
        {"ZARN_UI3/ui3_card_frame", CardFrame, {44, 44}},
        {"Template/UI_ETCBAR", slot, {14, 14}},
        {"Template/BTN_BLK_TYPE_STATE", inset, {14, 14}},
    };
    AddButtons(recipes);
    return recipes;
}

}  // namespace Orvessa::Keepwright::Content::Paint
