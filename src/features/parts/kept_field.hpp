// A text field of a page that is built anew after every change.
#pragma once

#include "engine/ui/input_field.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

/// It outlives the page's contents, so that nobody loses what he is typing. Call `Rescue` before
/// the contents go, and `Place` when the new ones are there.
class KeptField {
public:
    struct Look {
        std::string name;  ///< begins with "~Keep"
        std::string placeholder;
        int limit = 0;  ///< of characters; 0 is none
        Vec2 margin{14, 4};
    };
    explicit KeptField(Look look) : look_(std::move(look)) {}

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
};

}  // namespace Orvessa::Keepwright
