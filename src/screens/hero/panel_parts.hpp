// What the hero's panels are put together from: the kit, with named options and a common finish.
#pragma once

#include "data/hero_state.hpp"
#include "engine/ui/scroll_view.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace HeroParts {

/// Draws an open page anew: at once, or after the present press.
void Redraw(Handle<Canvas> page, const std::function<void()>& draw);

struct TextLook {
    float size = 22;
    Color color = Palette::INK;
    TextAlign align = TextAlign::Left;
    bool bold = false;
};

/// A text shrinks when it is too long for its rectangle, as a translation may be.
Handle<Label> AddText(Handle<Node> parent, std::string name, std::string_view text,
                      const Edges& edges, const TextLook& look = {});
/// A text that is kept on one line.
Handle<Label> AddLine(Handle<Node> parent, std::string name, std::string_view text,
                      const Edges& edges, const TextLook& look = {});
/// Bold and gold.
Handle<Label> AddHeading(Handle<Node> parent, std::string name, std::string_view text,
                         const Edges& edges, float size, TextAlign align = TextAlign::Left);

/// The ground of a page's title, on to the edges of screens that are wider than the page.
void AddTitleBar(Handle<Node> page, Color color);
/// Also draws the line below it.
void AddEdgedTitleBar(Handle<Node> page);
struct PageIcon {
    const char* name = "";
    Ref<Sprite> sprite;
    float left = 0;
};

/// In the middle of a page's title bar, with its icon, if there is one.
void AddPageTitle(Handle<Node> page, std::string_view text, float size, const PageIcon& icon);

/// A plain colour.
Handle<Image> AddBox(Handle<Node> parent, std::string name, const Edges& edges, Color color);
/// A box with the relief of a plate: a part of a page, or a cell.
Handle<Image> AddPanel(Handle<Node> parent, std::string name, const Edges& edges, Color color);
/// A panel with a faint rim: a row of a list.
Handle<Image> AddRow(Handle<Node> parent, std::string name, const Edges& edges, Color color);
/// A panel with a bronze rim and fretted corners.
Handle<Image> AddCard(Handle<Node> parent, std::string name, const Edges& edges,
                      Color color = Palette::CARD);
/// Four lines just inside the edges, named `prefix` + "1_" to "4_" + `suffix`.
void AddFrame(Handle<Node> parent, const std::string& prefix, const std::string& suffix,
              const Edges& edges, float thickness, Color color);

/// Nothing is added for a missing sprite.
Handle<Image> AddIcon(Handle<Node> parent, std::string name, Ref<Sprite> sprite, const Edges& edges,
                      Color tint = kWhite);

struct ButtonLook {
    float size = 24;
    bool primary = true;
    bool enabled = true;
    std::string whyNot;    ///< what a press says while it is not enabled
    bool repeats = false;  ///< for what one presses several times in a row
};
Handle<Button> AddButton(Handle<Node> parent, std::string name, std::string_view label,
                         const Edges& edges, const ButtonLook& look, Action onClick);

/// A button whose order takes the lock of `ZARN_SliceClient`: "…" while that waits for an answer.
Handle<Button> AddOrderButton(Handle<Node> parent, std::string name, std::string_view label,
                              const Edges& edges, ButtonLook look, Action order);

/// Makes a box a button that keeps its own look.
Handle<Button> MakeCell(Handle<Image> box, Action onClick);

/// A track, and over it a fill of `share` (0 to 1) of its width.
void AddBar(Handle<Node> parent, std::string trackName, std::string fillName, const Edges& edges,
            float share, Color fill);
/// `part / whole` held to 0..1; 0 when the whole is below 1.
float Share(int part, int whole);

/// The clipped vertical view `name` + "View", with the content `name` + "Content".
Handle<ScrollView> AddList(Handle<Node> parent, const std::string& name, const Edges& edges,
                           float contentHeight);
/// Upright or level, as its edges are. Tie it to a view with `SetBar`.
Handle<ScrollBar> AddScrollBar(Handle<Node> parent, std::string name, const Edges& edges);
/// Gives a list that replaces `old` in a new build the place that the player had scrolled to.
void KeepScroll(Handle<ScrollView> old, Handle<ScrollView> fresh);

/// Hides a popup's canvas at once, destroys it, and empties the handle.
void Dismiss(Handle<Node>& canvas);

/// "Đang tải…", across the panel.
void AddWait(Handle<Node> root);
/// The held state, if it has a hero. Otherwise null, and the panel says that it waits.
std::shared_ptr<const ZarnState> HeroStateOrWait(Handle<Node> root);

}  // namespace HeroParts

/// A clipped row of cards that scrolls sideways.
class ZARN_CardStrip {
public:
    struct Measures {
        float contentW = 0;  ///< the width of all cards
        float step = 0;      ///< how far a button scrolls
        float focusX = 0;    ///< what starts in the middle of the view
        /// The strip of the build before, whose place it keeps; then becomes this one.
        Handle<ScrollView>* drawnBefore = nullptr;
    };

    /// Gives the node that the cards go on. When they do not fit, a bar and two buttons hang
    /// below the view.
    static Handle<Node> Make(Handle<Node> parent, const std::string& name, const Edges& view,
                             const Measures& measures);
};

}  // namespace Orvessa::Keepwright
