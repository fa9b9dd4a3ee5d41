#include "engine/ui/input_field.hpp"

#include <gmock/gmock.h>

#include "engine/input/input.hpp"
#include "engine/platform/clipboard.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/event_system.hpp"
#include "engine/ui/image.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/engine/widget_input.hpp"

namespace Orvessa::Testing {
namespace {

class InputFieldTest : public PixelTest {
protected:
    InputFieldTest() : PixelTest(400, 200) {
        AddPixelCamera();
        canvas->Add<Canvas>();
        field = AddField(10);
        field->changed.Connect([this](const auto& text) { heard.push_back("changed " + text); });
        field->editEnded.Connect([this](const auto& text) { heard.push_back("ended " + text); });
        field->submitted.Connect([this](const auto& text) { heard.push_back("sent " + text); });
        RunFrames();
    }

    Handle<InputField> AddField(float top) {
        const Handle<Node> box = AddWidget<Image>(
            canvas, "Field", Placement::Edges(50, top, 350, top + 50), Color::Hex(0x302418));
        const Handle<Node> area = AddRect(box, "Area", Placement::Inset(14, 4));
        const TextFormat format{.size = 24, .align = TextAlign::Left};
        const Handle<InputField> made = box->Add<InputField>();
        made->Attach({.viewport = area,
                      .text = AddWidget<Label>(area, "Tx", {}, "", format),
                      .placeholder = AddWidget<Label>(area, "Ph", {}, "hero_99", format,
                                                      Color::Hex(0x908070))});
        return made;
    }

    static void Type(std::string text) {
        Input::Inject(TextEvent{std::move(text)});
        RunFrames();
    }

    static void Press(Key key, std::optional<Key> held = {}) {
        if (held) {
            Input::Inject(KeyEvent{.key = *held});
        }
        Input::InjectKeyStroke(key);
        if (held) {
            Input::Inject(KeyEvent{.key = *held, .down = false});
        }
        RunFrames();
    }

    /// The screen point of the caret before a character.
    Vec2 PointAt(std::size_t character) const {
        const Label& label = *field->Parts().text;
        const Rect box = label.GetRect()->WorldRect();
        return {box.x + label.Layout().CaretX(character) - label.scroll, box.Center().y};
    }

    const Handle<Node> canvas = Node::Create("Canvas");
    Handle<InputField> field;
    std::vector<std::string> heard;
};

TEST_F(InputFieldTest, TakesTypingOnlyFromAClickUntilEnter) {
    Type("lost");
    EXPECT_TRUE(field->Parts().placeholder->Enabled());
    Click(field);
    EXPECT_TRUE(TextEntry::IsActive());
    Type("<b>");
    EXPECT_FALSE(field->Parts().placeholder->Enabled());
    EXPECT_EQ(field->Parts().text->Layout().glyphs.size(), 3u);

    Input::InjectKeyStroke(Key::Enter);
    Type("late");
    EXPECT_THAT(heard, testing::ElementsAre("changed <b>", "ended <b>", "sent <b>"));
    EXPECT_FALSE(TextEntry::IsActive());
    EXPECT_FALSE(EventSystem::Selected()) << "the game's hotkeys work again";
}

TEST_F(InputFieldTest, ComposedTextShowsButCountsOnlyWhenFinished) {
    field->Focus();
    Type("tiếng ");
    Input::Inject(CompositionEvent{"Viê"});
    Press(Key::Backspace);
    Press(Key::Enter);
    EXPECT_EQ(field->Parts().text->Text(), "tiếng Viê");
    EXPECT_EQ(field->Text(), "tiếng ");

    Type("Việt");
    Input::Inject(CompositionEvent{" ơi"});
    RunFrames();
    ClickAt({5, 5});
    EXPECT_EQ(heard.back(), "ended tiếng Việt ơi");
}

TEST_F(InputFieldTest, TheMouseSelectsAndTheClipboardCarries) {
    field->SetText("thủ ải 3v3");
    Drag(PointAt(7), PointAt(3));
    Press(Key::X, Key::LeftControl);
    Press(Key::End);
    Press(Key::V, Key::LeftControl);
    EXPECT_EQ(field->Text(), "thủ3v3 ải ");

    RunFor(1);
    ClickAt(PointAt(8));
    ClickAt(PointAt(8));
    Type("X");
    EXPECT_EQ(field->Text(), "thủ3v3 X ");
}

TEST_F(InputFieldTest, AMaskedFieldGivesNothingAway) {
    Clipboard::SetText("before");
    field->SetMasked(true);
    field->Focus();
    Type("e\u0302 1");
    Press(Key::A, Key::LeftControl);
    Press(Key::X, Key::LeftControl);
    EXPECT_EQ(field->Parts().text->Text(), "••••");
    EXPECT_EQ(field->Text(), "e\u0302 1");
    EXPECT_EQ(Clipboard::Text(), "before");
}

TEST_F(InputFieldTest, KeepsFocusAndCaretThroughARebuildButNotWhenLeftHidden) {
    field->Focus();
    Type("ac");
    Press(Key::Left);
    field->GetNode()->SetActive(false);
    field->GetNode()->SetParent(AddRect(canvas, "Rebuilt"));
    field->GetNode()->SetActive(true);
    Type("b");
    EXPECT_EQ(heard.back(), "changed abc");

    field->GetNode()->SetActive(false);
    RunFrames();
    EXPECT_EQ(heard.back(), "ended abc");
    EXPECT_FALSE(TextEntry::IsActive());
}

TEST_F(InputFieldTest, TabMovesOnOnceAndALockedFieldLetsGo) {
    AddField(70)->interactable = false;
    const Handle<InputField> third = AddField(130);
    field->Focus();
    Press(Key::Tab);
    Type("x");
    EXPECT_EQ(third->Text(), "x");
    EXPECT_TRUE(TextEntry::IsActive());

    third->interactable = false;
    Type("y");
    EXPECT_EQ(third->Text(), "x");
    EXPECT_FALSE(TextEntry::IsActive());
}

TEST_F(InputFieldTest, EachLetterGoesToTheFieldOfItsMomentWithinOneFrame) {
    const Handle<InputField> second = AddField(70);
    RunFrames();
    Click(field);
    for (const char* letter : {"a", "b", "c"}) {
        Input::Inject(TextEvent{letter});
        Input::InjectKeyStroke(Key::Tab);
    }
    Input::Inject(TextEvent{"d"});
    Input::InjectClick(PointAt(0));
    Input::Inject(TextEvent{"e"});
    RunFrames(2);
    EXPECT_EQ(field->Text(), "eac");
    EXPECT_EQ(second->Text(), "bd");
}

TEST_F(InputFieldTest, LongTextScrollsWithTheCaretAndStaysInsideTheBox) {
    AddField(70);
    AddField(130)->SetText("اتصال به سرور قطع شد");
    field->Focus();
    Type("Đường truyền tới máy chủ bị ngắt");
    EXPECT_NEAR(PointAt(32).x, 334, 1);
    Press(Key::Left, Key::LeftShift);
    Press(Key::Left, Key::LeftShift);
    const Bitmap picture = Draw();
    KeepPicture(picture, "input_fields");
    EXPECT_EQ(CountPixels(picture.Cropped({.width = 50, .height = 200}), kBlack), 50 * 200);

    Press(Key::Home);
    EXPECT_NEAR(PointAt(0).x, 64, 1);
}

}  // namespace
}  // namespace Orvessa::Testing
