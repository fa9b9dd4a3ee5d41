// Shows an input field's state on its labels.
#pragma once

#include "engine/text/text_editor.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa {

struct InputFieldParts {
    Handle<Node> viewport{};  ///< holds the labels, and cuts off what is scrolled out
    Handle<Label> text{};
    Handle<Label> placeholder{};  ///< shown while there is no text; may be left out
};

/// How a field with the focus shows the place in its text.
struct CursorLook {
    std::optional<Color> caret{};  ///< the text's own colour unless given
    float caretWidth = 2;
    float blinksPerSecond = 0.9f;
    Color selection{0.45f, 0.62f, 0.9f, 0.5f};
};

/// What only a field with the focus shows.
struct InputCursor {
    std::string_view composition;  ///< unfinished text of an input method, shown at the caret
    bool caretLit = true;
};

/// Writes the text or its mask, scrolls the caret into sight, and marks caret and selection.
struct InputFieldView {
    void Show(const TextEditor& editor, const std::optional<InputCursor>& cursor) const;
    /// The caret position nearest to a point of the screen.
    std::size_t CaretAt(Vec2 screenPoint) const;
    bool ReadsRightToLeft() const;

    InputFieldParts parts;
    CursorLook look;
    bool masked = false;
};

}  // namespace Orvessa
