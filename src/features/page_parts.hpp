// What the pages of the forge, the market, the guild war and the shops are put together from.
#pragma once

#include <string>
#include <string_view>

#include <fmt/format.h>

#include "engine/math/color.hpp"
#include "engine/text/rich_text.hpp"
#include "engine/ui/input_field.hpp"
#include "screens/hero/panel_parts.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "session/events.hpp"
#include "ui/kit.hpp"
#include "ui/palette.hpp"

namespace Orvessa::Keepwright {

/// The frame that the forge and the money house share: a page over the whole screen.
namespace FullPage {

inline constexpr Color INK = kPageInk;

struct Look {
    const char* artName = "";  ///< the node's
    Ref<Sprite> art;           ///< behind everything
    HeroParts::PageIcon icon;
    const char* title = "";
    float titleSize = 38;
    Action close;
};

/// Gives the root, 1920 by 1080 in the middle of the screen. Nothing behind the page can be hit.
Handle<Node> Build(Handle<Node> canvas, const Look& look);

/// Ends a page, or whatever is on a canvas of its own. It is hidden at once.
void Discard(Handle<Canvas>& canvas);

}  // namespace FullPage

/// A text that names another player. The label is left untranslated as a whole, so that no name is:
/// pass names through `Literal`, and the game's own words through `ZARN_I18N::T`.
inline Handle<Label> AddQuote(Handle<Node> parent, std::string name, std::string_view text,
                              const Edges& edges, const HeroParts::TextLook& look) {
    const Handle<Label> label = HeroParts::AddText(parent, std::move(name), text, edges, look);
    label->SetOverflow(TextOverflow::Ellipsis);
    label->GetNode()->Add<Untranslated>();
    return label;
}

/// The text in a colour of its own, within a rich string.
inline std::string Tinted(std::string_view text, Color color) {
    return fmt::format("<color=#{}>{}</color>", color.ToHex(), text);
}

/// A text field of a page that is built anew after every change. It outlives the page's contents,
/// so that nobody loses what he is typing. Call `Rescue` before the contents go, and `Place` when
/// the new ones are there. It is empty again for the next account.
class KeptField {
public:
    struct Look {
        std::string name;  ///< begins with "~Keep"
        std::string placeholder;
        int limit = 0;  ///< of characters; 0 is none
        Vec2 margin{14, 4};
        float size = 24;  ///< of what is typed; the placeholder is a little smaller
        KeyboardLayout keyboard = KeyboardLayout::Default;
    };
    explicit KeptField(Look look) : look_(std::move(look)) {
        SessionEvents::accountChanged.Connect(&subscriber_, [this] { SetText(""); });
    }

    /// Makes the dark box and its field, for a page that keeps them in one place.
    static Handle<InputField> Make(Handle<Node> parent, const Look& look);
    /// Hides and destroys all children of a page whose names do not begin with "~Keep".
    static void ClearAround(Handle<Node> page);

    /// Shows it on top of `root`; it is made on first use.
    void Place(Handle<Node> root, const Edges& edges);
    /// Hides it below a node that stays.
    void Rescue(Handle<Node> canvas);

    /// Empty before it is made.
    std::string Text() const { return field_ ? field_->Text() : ""; }
    void SetText(std::string_view text);
    bool IsFocused() const { return field_ && field_->IsFocused(); }
    /// None before it is made.
    Handle<Node> Box() const { return field_; }

    Signal<const std::string&> entered;    ///< by Enter, or by leaving the field
    Signal<const std::string&> submitted;  ///< by Enter, after `entered`

private:
    Look look_;
    Handle<InputField> field_;
    Subscriber subscriber_;
};

}  // namespace Orvessa::Keepwright
