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
        std::string name;
        std::string placeholder;
        int limit = 0;  ///< of characters; 0 is none
    };
    explicit KeptField(Look look) : look_(std::move(look)) {}

    /// Shows it on top of `root`; it is made on first use.
    void Place(Handle<Node> root, const Edges& edges);
    /// Hides it below a node that stays.
    void Rescue(Handle<Node> canvas);

    /// Empty before it is made.
    std::string Text() const { return field_ ? field_->Text() : ""; }
    void SetText(std::string_view text);
    bool IsFocused() const { return field_ && field_->IsFocused(); }

    Signal<const std::string&> entered;  ///< by Enter, or by leaving the field

private:
    void Build(Handle<Node> root);

    Look look_;
    Handle<InputField> field_;
};

}  // namespace Orvessa::Keepwright
