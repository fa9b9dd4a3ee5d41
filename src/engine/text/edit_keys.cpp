/*
 * Turns one key press into one call on the editor. The context and the control key first settle
 * how far a move or an erasure goes; keys that do neither are tried as clipboard and selection
 * shortcuts if control is held.
 */
#include "engine/text/edit_keys.hpp"

#include "engine/platform/clipboard.hpp"

namespace Orvessa {
namespace {

using enum TextEditor::Direction;
using Step = TextEditor::Step;

void ApplyShortcut(TextEditor& editor, Key key, bool secret) {
    if (key == Key::A) {
        editor.SelectAll();
    } else if (key == Key::V) {
        editor.Insert(Clipboard::Text());
    } else if ((key == Key::C || key == Key::X) && editor.HasSelection() && !secret) {
        Clipboard::SetText(editor.SelectedText());
        if (key == Key::X) {
            editor.EraseSelection();
        }
    }
}

}  // namespace

void ApplyEditKey(TextEditor& editor, const KeyEvent& key, EditContext context) {
    // Stopping at words would show where they lie in a secret, so control goes to the end of the
    // line instead.
    const Step word = context.secret ? Step::Line : Step::Word;
    const Step step = key.control ? word : Step::Character;
    switch (key.key) {
        case Key::Left:
            // Directions follow the order of the text, while arrows follow the screen; Home, End
            // and the erasing keys do not swap.
            return editor.Move(context.rightToLeft ? Forward : Back, step, key.shift);
        case Key::Right:
            return editor.Move(context.rightToLeft ? Back : Forward, step, key.shift);
        case Key::Home:
            return editor.Move(Back, Step::Line, key.shift);
        case Key::End:
            return editor.Move(Forward, Step::Line, key.shift);
        case Key::Backspace:
            return editor.Erase(Back, step);
        case Key::Delete:
            return editor.Erase(Forward, step);
        default:
            if (key.control) {
                ApplyShortcut(editor, key.key, context.secret);
            }
    }
}

}  // namespace Orvessa
