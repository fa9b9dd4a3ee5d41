// What the keys do to a line of text: moving, selecting, erasing, and the clipboard.
#pragma once

#include "engine/input/input_event.hpp"
#include "engine/text/text_editor.hpp"

namespace Orvessa {

struct EditContext {
    bool secret = false;       ///< nothing is copied, and words are not told apart
    bool rightToLeft = false;  ///< the left arrow goes forward
};

/// A key that means nothing to an editor is ignored.
void ApplyEditKey(TextEditor& editor, const KeyEvent& key, EditContext context);

}  // namespace Orvessa
