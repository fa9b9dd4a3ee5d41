// The parts from which the town's, the battle's and the clan's screens are composed.
/// Every builder takes a parent, a name and a `Placement` or `Edges{...}`. A part is born in the
/// theme's look, so it never flashes unstyled and a colour set later stays; the skin's rules still
/// find it by its name. docs/screens.md has an example.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/input_field.hpp"
#include "engine/ui/scroll_view.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright::Template {

/// A sprite by its whole path: "Icons/gold", "Template/Trophy", "ZARN_UI2/ui2_ic_up".
Ref<Sprite> Art(std::string_view path);

// ---- Screens and windows

struct ScreenRoot {
    Handle<Node> root;      ///< always active: the place for the screen's component
    Handle<Node> elements;  ///< 1920 x 1080, fitted to the safe area; hide it to close the screen
};

/// "<name>/Elements" under a canvas.
ScreenRoot AddScreen(Handle<Node> canvas, std::string name);

/// The same for a page, whose elements are hidden until it opens.
ScreenRoot AddPage(Handle<Node> canvas, std::string name);

/// "Dim": a veil that reaches the screen's edges whatever its shape, and swallows clicks.
Handle<Image> AddDim(Handle<Node> elements, float alpha = 0.7f);

/// "Image": a nearly opaque veil, for a screen that hides the town. The skin tints those of
/// "Shop", "Train", "Ranking", "Search" and "BattleReports", and lays silk over some.
Handle<Image> AddBackdrop(Handle<Node> elements);

enum class Plate {
    Wood,   ///< a window, with a gold edge
    Paper,  ///< a lighter window, for dark text
    Card,   ///< a framed tile of a shop or a roster
    Slot,   ///< a well with a bronze rim: a row or an item
    Well,   ///< a well with a dark rim: behind a list or a number
};

/// It catches the pointer, so clicks do not fall through it.
Handle<Image> AddPlate(Handle<Node> parent, std::string name, const Placement& placement,
                       Plate plate);

struct WindowOptions {
    std::string_view title;
    Vec2 size{1400, 860};
    Plate plate = Plate::Wood;
    bool dimmed = true;
    Stage::Panel page = Stage::Panel::Other;
};

struct Window {
    Handle<Node> panel;    ///< "Panel", in the middle of the screen
    Handle<Node> body;     ///< "Body": the panel less 48 at the sides, 72 above and 44 below
    Handle<Label> title;   ///< on a lacquer board across the top edge
    Handle<Button> close;  ///< "ButtonClose"; connect its `clicked`
};

/// A modal window. Keep its height to 960 or less, for the title board.
Window AddWindow(Handle<Node> elements, const WindowOptions& options);

/// A page's own button for closing, "ButtonClose"; connect its `clicked`. With it the page is known
/// to the stage, and Escape presses it.
Handle<Button> AddClose(Handle<Node> page, const Placement& placement,
                        Stage::Panel panel = Stage::Panel::Other);

/// The lacquer board of a title, "TitleBoard/Title".
Handle<Label> AddTitle(Handle<Node> parent, const Placement& placement, std::string_view title);

// ---- Texts and pictures

struct LabelOptions {
    float size = 30;  ///< the largest; a long text shrinks to half of it
    TextAlign align = TextAlign::Center;
    /// Absent, the theme chooses by names: gold for amounts, dark ink below "Info" and "Detail".
    std::optional<Color> color{};
    bool wrap = false;
    bool outlined = false;  ///< for text that stands on the world or on a picture
};

Handle<Label> AddLabel(Handle<Node> parent, std::string name, const Placement& placement,
                       std::string_view text, const LabelOptions& options = {});

/// A picture in its own proportions, which the theme leaves alone.
Handle<Image> AddIcon(Handle<Node> parent, std::string name, const Placement& placement,
                      Ref<Sprite> sprite);

/// A red "!", for the corner of a button behind which something new waits. Hidden at first.
Handle<Node> AddNewMark(Handle<Node> parent, std::string name, const Placement& placement);

enum class BarColor { Gold, Green, Red };

/// A track with the child "Fill". Gives the fill: set its `fillAmount`.
Handle<Image> AddBar(Handle<Node> parent, std::string name, const Placement& placement,
                     BarColor color = BarColor::Gold);

/// An amount with its resource's icon: the children "Image", "Icon" and "Text".
struct CostTag {
    Handle<Node> root;
    Handle<Image> icon;
    Handle<Label> text;
};

CostTag AddCostTag(Handle<Node> parent, std::string name, const Placement& placement,
                   Ref<Sprite> icon);

// ---- Controls

struct ButtonOptions {
    bool primary = false;  ///< lacquer in place of wood
    float size = 32;
    Action onClick{};
};

/// Its label, unless that is empty, is the child "Text".
Handle<Button> AddButton(Handle<Node> parent, std::string name, const Placement& placement,
                         std::string_view label, const ButtonOptions& options = {});

/// A round medal with the child "Icon".
Handle<Button> AddIconButton(Handle<Node> parent, std::string name, const Placement& placement,
                             Ref<Sprite> icon, Action onClick = {});

/// A button that is nothing but its picture, and stays so: "ZARN_UI2/ui2_hud_close".
Handle<Button> AddPictureButton(Handle<Node> parent, std::string name, const Placement& placement,
                                Ref<Sprite> picture, Action onClick = {});

/// A picture button that is left to the theme, which moves the picture to a child "~ZARN_Icon" on
/// a plate, and to the skin's rules for its name: "Button_Chat", "ButtonAdd", "ButtonCollect".
Handle<Button> AddThemedButton(Handle<Node> parent, std::string name, const Placement& placement,
                               Ref<Sprite> picture, Action onClick = {});

/// A well in which one line is typed.
Handle<InputField> AddInput(Handle<Node> parent, std::string name, const Placement& placement,
                            std::string_view placeholder, int characterLimit = 0);

struct ListOptions {
    Axis axis = kVertical;
    float spacing = 12;
    /// With a cell size it is a grid. Without, items keep their length and span the list's breadth.
    std::optional<Vec2> cell{};
    int lines = 0;  ///< a grid's columns (as many as fit), or its rows when it scrolls sideways
};

/// Add the items to its `content`, which arranges them and grows with them.
Handle<ScrollView> AddList(Handle<Node> parent, std::string name, const Placement& placement,
                           const ListOptions& options = {});

/// The placement of a list's item: only its length along the list counts.
inline Placement Item(float length) {
    return Centered(Vec2(length));
}

}  // namespace Orvessa::Keepwright::Template
