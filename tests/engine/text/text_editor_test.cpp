/*
 * Drives a text editor through typing, caret moves and erasing, then compares the text that
 * remains. Caret positions count code points, whereas the limit counts UTF-16 units, of which an
 * emoji takes two. Inserted text passes the filter and the limit, and replaces the selection
 * unless all of it is refused.
 */
#include "engine/text/text_editor.hpp"

#include <gtest/gtest.h>

namespace Orvessa {
namespace {

using enum TextEditor::Direction;
using Step = TextEditor::Step;

TEST(TextEditor, TheLimitCountsUtf16UnitsAndASelectionMakesRoom) {
    TextEditor editor;
    editor.limit = 4;
    // Three letters leave one unit, too few for the emoji. The x would fit, but it is dropped with
    // the rest after the first misfit.
    editor.Insert("Đức😀x");
    EXPECT_EQ(editor.Text(), "Đức") << "half an emoji does not fit, and nothing jumps the queue";

    editor.Move(Back, Step::Character, true);
    editor.Insert("😀x");
    EXPECT_EQ(editor.Text(), "Đứ😀");
}

TEST(TextEditor, MarksTypedAfterTheirLetterJoinItEvenAtTheLimit) {
    TextEditor editor;
    editor.limit = 3;
    // The marks combine with the e into one character, so the length stays 3.
    for (const char* typed : {"V", "i", "e", "\u0302", "\u0323"}) {
        editor.Insert(typed);
    }
    EXPECT_EQ(editor.Text(), "Vi\u1EC7");
}

TEST(TextEditor, ALetterAndItsLooseMarksMoveAndGoAsOne) {
    TextEditor editor;
    editor.SetText("ae\u0302\u0323b");
    editor.MoveTo(1);
    editor.Move(Forward, Step::Character);
    EXPECT_EQ(editor.Caret(), 4u);
    editor.Erase(Back, Step::Character);
    EXPECT_EQ(editor.Text(), "ab");
}

TEST(TextEditor, ErasesByStepAndStopsAtTheEnds) {
    // In this text of 11 characters, erasing a word back from 8 takes "ải, ", and forward from 3
    // it takes the space and "ải" but leaves the comma.
    const struct {
        std::size_t caret;
        TextEditor::Direction direction;
        Step step;
        const char* left;
    } cases[] = {
        {0, Back, Step::Character, "thủ ải, 3v3"},   {11, Forward, Step::Word, "thủ ải, 3v3"},
        {2, Forward, Step::Character, "th ải, 3v3"}, {8, Back, Step::Word, "thủ 3v3"},
        {3, Forward, Step::Word, "thủ, 3v3"},        {4, Back, Step::Line, "ải, 3v3"}};
    for (const auto& c : cases) {
        TextEditor editor;
        editor.SetText("thủ ải, 3v3");
        editor.MoveTo(c.caret);
        editor.Erase(c.direction, c.step);
        EXPECT_EQ(editor.Text(), c.left) << c.caret;
    }
}

TEST(TextEditor, PastedTextIsOneFilteredLineAndRefusedTextKeepsTheSelection) {
    TextEditor editor;
    editor.filter = [](char32_t c) { return c == U'x' ? 0 : c == U'?' ? U'ơ' : c; };
    // The filter drops x by returning 0 and turns ? into ơ. The line break \r\n becomes a single
    // space, and the control character at the end is lost.
    editor.Insert("ax?\r\nb\a");
    EXPECT_EQ(editor.Text(), "aơ b");

    editor.SelectWordAt(1);
    editor.Insert("x");
    EXPECT_EQ(editor.SelectedText(), "aơ");
}

}  // namespace
}  // namespace Orvessa
