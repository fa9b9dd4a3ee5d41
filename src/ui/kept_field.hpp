// A text field on a screen that is built anew at each change.
#pragma once

#include <string>

#include "engine/ui/input_field.hpp"
#include "ui/edges.hpp"

namespace Orvessa::Keepwright {

/// It keeps what is typed, the caret and the focus from build to build: call `Rescue` before the
/// old screen goes, and `Place` on the new one.
class KeptField {
public:
    struct Look {
        std::string name;  ///< of its node; begin it with "~Keep"
        std::string placeholder;
        int longest = 30;  ///< in characters
        float size = 22;
    };
    explicit KeptField(Look look) : look_(std::move(look)) {}

    /// Puts it in front of what the screen has so far. True when it has just been made, and wants
    /// listeners.
    bool Place(Handle<Node> root, const Edges& edges);
    /// Hides it below a node that stays.
    void Rescue(Handle<Node> keeper) const;

    Handle<InputField> field;  ///< empty before the first `Place`

private:
    void Make(Handle<Node> root);

    Look look_;
};

}  // namespace Orvessa::Keepwright
