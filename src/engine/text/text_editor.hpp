// The text of an input field with its caret and selection, and what the keys do to them.
#pragma once

#include <algorithm>
#include <cstddef>
#include <functional>
#include <string>
#include <string_view>

#include "engine/input/input_event.hpp"

namespace Orvessa {

/// Sees each typed or pasted character and returns the one to insert, or 0 to refuse it.
using CharacterFilter = std::function<char32_t(char32_t)>;

/// One line of editable text. Positions count characters; none lies between a letter and its marks.
class TextEditor {
public:
    enum class Step { Character, Word, Line };
    enum class Direction { Back, Forward };

    int limit = 0;  ///< in UTF-16 units; 0 is none
    CharacterFilter filter;
    /// Whether a mark that is typed after its letter is merged with it (ê and an acute give ế).
    bool composesMarks = true;

    std::string Text() const;
    const std::u32string& Characters() const { return characters_; }
    /// Replaces everything, past the filter and the limit, and puts the caret at the end.
    void SetText(std::string_view text);

    std::size_t Caret() const { return caret_; }
    std::size_t SelectionStart() const { return std::min(caret_, anchor_); }
    std::size_t SelectionEnd() const { return std::max(caret_, anchor_); }
    bool HasSelection() const { return caret_ != anchor_; }
    std::string SelectedText() const;

    /// With `extend`, the selection stretches to the new place.
    void MoveTo(std::size_t position, bool extend = false);
    void Move(Direction direction, Step step, bool extend = false);
    void SelectAll();
    void SelectWordAt(std::size_t position);

    /// Puts as much of `text` as the limit allows in place of the selection. Line breaks and tabs
    /// become spaces. Text that is refused altogether leaves the selection alone.
    void Insert(std::string_view text);
    /// Removes the selection, or else one step from the caret.
    void Erase(Direction direction, Step step);
    void EraseSelection();

private:
    std::size_t Neighbour(Direction direction, Step step) const;
    std::size_t SkipWhile(std::size_t position, Direction direction, bool wordCharacters) const;
    bool MergeIntoLetter(char32_t mark);

    std::u32string characters_;
    std::size_t caret_ = 0;
    std::size_t anchor_ = 0;
};

struct EditContext {
    bool secret = false;       ///< nothing is copied, and words are not told apart
    bool rightToLeft = false;  ///< the left arrow goes forward
};

/// Moves, selects, erases, or works the clipboard. A key that means nothing to an editor is
/// ignored.
void ApplyEditKey(TextEditor& editor, const KeyEvent& key, EditContext context);

}  // namespace Orvessa
