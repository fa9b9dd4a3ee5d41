// The builders of screens that are written in code.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/node.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/controls.hpp"
#include "engine/ui/image.hpp"
#include "engine/ui/label.hpp"
#include "stage/page.hpp"
#include "ui/art.hpp"
#include "ui/edges.hpp"
#include "ui/no_theme.hpp"
#include "ui/palette.hpp"

namespace Orvessa::Keepwright {

using Action = std::function<void()>;

/// Each builder adds a last child to `parent`, and comes in two forms: by `Placement` (`{}` fills
/// the parent) and by `Edges`. Only buttons catch the pointer. `Kit` is its short name:
///
///     const auto root = Kit::Root(Kit::MakeCanvas("~Bag", 5000));
///     Kit::Box(root, "Card", "zarn_white", {560, 350, 1360, 730}, Palette::CARD);
///     Kit::Txt(root, "T", "TÚI ĐỒ", 32, Kit::GOLD, TextAlign::Center, {580, 378, 1340, 446});
///     Kit::Button4(root, "Close", "ĐÓNG", 24, {640, 624, 940, 704}, Kit::kPrimary, close);
class ZARN_UIKit {
public:
    static constexpr Color GOLD{0.913f, 0.769f, 0.424f, 1.0f};
    static constexpr Color GOLD_D{0.588f, 0.431f, 0.22f, 1.0f};  ///< dark gold
    static constexpr Color WOOD{0.133f, 0.094f, 0.074f, 1.0f};
    static constexpr Color SON{0.658f, 0.169f, 0.137f, 1.0f};  ///< lacquer red
    static constexpr Color PAPER{0.878f, 0.831f, 0.741f, 1.0f};
    static constexpr Vec2 TL = Anchor::kTopLeft;

    // Words for the `primary` and `bold` arguments.
    static constexpr bool kPrimary = true;
    static constexpr bool kNormal = false;
    static constexpr bool kBold = true;

    // ---- Canvases and roots

    static Handle<LayoutRect> Rect(Handle<Node> node) { return node->GetOrAdd<LayoutRect>(); }
    /// A root overlay canvas in the reference layout. The caller decides its parent and its life.
    static Handle<Canvas> MakeCanvas(std::string name, int order);
    /// A canvas that holds a page, which is open while its node is active. `close` is for whoever
    /// does not press the page's own button, as with the Escape key.
    static Handle<Canvas> MakePage(std::string name, int order, Action close,
                                   Stage::Panel panel = Stage::Panel::Other);
    /// The child "Elements", which is scaled as one block into the safe area.
    static Handle<LayoutRect> SafeLayer(Handle<Node> canvas);
    /// The child "Root1920", which is stretched over the safe area.
    static Handle<LayoutRect> Root(Handle<Node> parent);

    // ---- Pictures

    /// A sliced sprite of `ZARN_Art::S`, tinted; a plain colour when `sprite` is empty or missing.
    static Handle<Image> Panel(Handle<Node> parent, std::string name, std::string_view sprite,
                               const Placement& placement, Color color = kWhite);
    static Handle<Image> Box(Handle<Node> parent, std::string name, std::string_view sprite,
                             const Edges& edges, Color color = kWhite);
    /// A colour over the whole parent that swallows every click.
    static Handle<Image> Veil(Handle<Node> parent, std::string name, Color color);

    /// A picture with its proportions kept.
    static Handle<Image> Raw(Handle<Node> parent, std::string name, Ref<Sprite> sprite,
                             const Placement& placement);
    static Handle<Image> Pic(Handle<Node> parent, std::string name, Ref<Sprite> sprite,
                             const Edges& edges);

    // ---- Texts

    /// It keeps the colour and size that it is given: the theme leaves it alone.
    static Handle<Label> Text(Handle<Node> parent, std::string name, std::string_view value,
                              float size, Color color, TextAlign align, const Placement& placement,
                              bool bold = false);
    static Handle<Label> Txt(Handle<Node> parent, std::string name, std::string_view value,
                             float size, Color color, TextAlign align, const Edges& edges,
                             bool bold = false);

    /// The game's text font, found once.
    static Ref<Orvessa::Font> Font();
    /// The font for overlay texts.
    static Ref<Orvessa::Font> GuiFont() { return Font(); }

    // ---- Buttons

    /// Lacquer when primary, else wood. A label that is not empty becomes the child "Label".
    static Handle<Button> Btn(Handle<Node> parent, std::string name, std::string_view label,
                              float fontSize, const Placement& placement, bool primary,
                              Action onClick = {});
    static Handle<Button> Button4(Handle<Node> parent, std::string name, std::string_view label,
                                  float fontSize, const Edges& edges, bool primary,
                                  Action onClick = {});
    /// Puts the child "Ic" at the button's left end, and makes room for it in the label.
    static Handle<Button> BtnIcon(Handle<Button> button, Ref<Sprite> icon, float pad = 4);
    /// An invisible button.
    static Handle<Button> HitArea(Handle<Node> parent, std::string name, const Edges& edges,
                                  Action onClick);
    /// Turns an image into a button.
    static Handle<Button> Clickable(Handle<Image> image, Action onClick);

    /// The offsets of a top-left rectangle, for callers that set anchors themselves.
    static Placement R(const Edges& edges) { return edges; }

    // ---- Keeping clear of the town's own screens

    /// Whether one of the town's pop-up screens is open.
    static bool TemplatePopupOpen();
    /// A button of the home screen, by name. A miss is not searched for again within a second.
    static Handle<LayoutRect> SceneButton(const std::string& name);
    /// Puts an icon just left of an active target, `gapK` of its half-widths away.
    static bool PinLeftOf(Handle<LayoutRect> icon, Handle<LayoutRect> target, float gapK = 0.12f);
    /// Lifts an icon until the label that hangs under it clears `floor`.
    static void KeepAbove(Handle<LayoutRect> icon, Handle<Label> label, Handle<LayoutRect> floor,
                          float gapPx = 6);
};

using Kit = ZARN_UIKit;

/// Lays wood grain and lit edges over a plate of a plain colour, below whatever else it holds.
/// `edge` is how wide the lit edges are, for a card 1.
void AddRelief(Handle<Image> plate, float edge = 1);

/// The relief, and a thin gold line along the top and the bottom: a band with a message.
void AddBandEdges(Handle<Image> plate);

/// The children "Card" and "Edge": a colour, with a strip of dark gold along its top.
Handle<Image> AddEdgedCard(Handle<Node> parent, const Edges& edges, Color color);

}  // namespace Orvessa::Keepwright
