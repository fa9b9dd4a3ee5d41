/*
 * Edits one line of decoded characters between a caret and an anchor; the selection is what lies
 * between the two, and it is empty when they are equal. Keys become moves, erasures or clipboard
 * actions. Moves find a neighbouring position first and then pass through MoveTo, which keeps the
 * caret inside the text and off the marks of a letter. Erasing a step selects it and then removes
 * the selection.
 */
#include "engine/text/text_editor.hpp"

#include "core/unicode.hpp"
#include "engine/platform/clipboard.hpp"
#include "engine/text/characters.hpp"

namespace Orvessa {
namespace {

std::u32string Accepted(std::string_view text, const CharacterFilter& filter) {
    std::u32string accepted;
    for (char32_t character : Unicode::Decode(text)) {
        // Replaced before the test for control characters, which would drop them. The filter
        // therefore sees a space.
        if (character == U'\n' || character == U'\t') {
            character = U' ';
        }
        if (Unicode::IsControl(character)) {
            continue;
        }
        if (const char32_t kept = filter ? filter(character) : character; kept != 0) {
            accepted += kept;
        }
    }
    return accepted;
}

using enum TextEditor::Direction;
using Step = TextEditor::Step;

// A secret text can still be selected and pasted into, but cutting does nothing at all; it does
// not even erase.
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

std::string TextEditor::Text() const {
    return Unicode::Encode(characters_);
}

void TextEditor::SetText(std::string_view text) {
    characters_ = Unicode::Decode(text);
    MoveTo(characters_.size());
}

std::string TextEditor::SelectedText() const {
    return Unicode::Encode(characters_.substr(SelectionStart(), SelectionEnd() - SelectionStart()));
}

void TextEditor::MoveTo(std::size_t position, bool extend) {
    caret_ = std::min(position, characters_.size());
    // A position in front of a mark slides forward: with a letter at 0 and its marks at 1 and 2,
    // asking for 1 gives 3.
    while (caret_ > 0 && caret_ < characters_.size() && IsAttached(characters_[caret_])) {
        ++caret_;
    }
    if (!extend) {
        anchor_ = caret_;
    }
}

void TextEditor::Move(Direction direction, Step step, bool extend) {
    // A plain step by character only collapses the selection to its edge on that side. Longer
    // steps start from the caret.
    if (HasSelection() && !extend && step == Step::Character) {
        MoveTo(direction == Direction::Back ? SelectionStart() : SelectionEnd());
    } else {
        MoveTo(Neighbour(direction, step), extend);
    }
}

void TextEditor::SelectAll() {
    anchor_ = 0;
    caret_ = characters_.size();
}

void TextEditor::SelectWordAt(std::size_t position) {
    position = std::min(position, characters_.size());
    // Grows both ways over word characters, so a position with none on either side gives an empty
    // selection.
    anchor_ = SkipWhile(position, Direction::Back, true);
    caret_ = SkipWhile(position, Direction::Forward, true);
}

void TextEditor::Insert(std::string_view text) {
    const std::u32string accepted = Accepted(text, filter);
    if (accepted.empty()) {
        return;
    }
    // Done before the length is taken, so that replaced text does not count against the limit.
    EraseSelection();
    int length = Unicode::Length(Text());
    for (const char32_t character : accepted) {
        // Tried before the limit is checked, so a full field still takes a mark that merges into
        // its letter.
        if (MergeIntoLetter(character)) {
            continue;
        }
        length += Unicode::Length(character);
        // What does not fit is cut off: with a limit of 5 and "abcd" in the field, pasting "xyz"
        // adds the x (5) and stops at the y (6).
        if (limit > 0 && length > limit) {
            break;
        }
        characters_.insert(caret_++, 1, character);
    }
    anchor_ = caret_;
}

void TextEditor::Erase(Direction direction, Step step) {
    if (!HasSelection()) {
        // Going back steps over marks to their letter, so Backspace removes both together. At the
        // edge of the text the selection stays empty and nothing is erased.
        MoveTo(Neighbour(direction, step), true);
    }
    EraseSelection();
}

void TextEditor::EraseSelection() {
    const std::size_t start = SelectionStart();
    characters_.erase(start, SelectionEnd() - start);
    anchor_ = start;
    caret_ = start;
}

std::size_t TextEditor::Neighbour(Direction direction, Step step) const {
    const bool back = direction == Direction::Back;
    if (step == Step::Line) {
        return back ? 0 : characters_.size();
    }
    if (step == Step::Word) {
        // Passes the gap first and then the word: in "one two", going back from 7 gives 4 and then
        // 0.
        return SkipWhile(SkipWhile(caret_, direction, false), direction, true);
    }
    if (!back) {
        // May lie past the end or in front of a mark; MoveTo corrects both.
        return caret_ + 1;
    }
    std::size_t position = caret_ > 0 ? caret_ - 1 : 0;
    while (position > 0 && IsAttached(characters_[position])) {
        --position;
    }
    return position;
}

std::size_t TextEditor::SkipWhile(std::size_t position, Direction direction,
                                  bool wordCharacters) const {
    const bool back = direction == Direction::Back;
    while (position != (back ? 0 : characters_.size())) {
        const char32_t next = characters_[back ? position - 1 : position];
        if (IsInWord(next) != wordCharacters) {
            break;
        }
        position = back ? position - 1 : position + 1;
    }
    return position;
}

bool TextEditor::MergeIntoLetter(char32_t mark) {
    if (!composesMarks || caret_ == 0 || !IsAttached(mark)) {
        return false;
    }
    char32_t& letter = characters_[caret_ - 1];
    const std::u32string merged =
        Unicode::Decode(Unicode::Compose(Unicode::Encode(std::u32string{letter, mark})));
    // Only a pair that composes to a single character replaces the letter, and the caret stays
    // put. Otherwise the caller inserts the mark as a character of its own.
    if (merged.size() == 1) {
        letter = merged.front();
    }
    return merged.size() == 1;
}

void ApplyEditKey(TextEditor& editor, const KeyEvent& key, EditContext context) {
    // Stopping at words would show where they are in a secret text, so Control goes all the way to
    // its end or start.
    const Step word = context.secret ? Step::Line : Step::Word;
    const Step step = key.control ? word : Step::Character;
    switch (key.key) {
        case Key::Left:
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
