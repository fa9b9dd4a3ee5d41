/*
 * Drives text fields with injected keys, text, clicks and raw SDL events, then checks what each
 * field holds, what it shows and which signals it sent. Input is queued first and takes effect
 * when frames run, so several events queued before one run share a frame, and many tests depend on
 * that. The base fixture builds a canvas with one field and writes that field's signals into a
 * list in the order they arrive. The input method fixture adds a second field and puts its events
 * into SDL's own queue, so they also pass through the engine's window event code.
 */
#include "engine/ui/input_field.hpp"

#include <functional>

#include <SDL.h>
#include <gmock/gmock.h>

#include "engine/input/input.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/clipboard.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/window.hpp"
#include "engine/platform/window_events.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/event_system.hpp"
#include "engine/ui/image.hpp"
#include "tests/support/engine/pixel_test.hpp"
#include "tests/support/engine/widget_input.hpp"

namespace Orvessa::Testing {
namespace {

class InputFieldTest : public PixelTest {
protected:
    // The canvas is already there, as member initializers run before this body. Only this first
    // field is listened to; fields that a test adds leave nothing in the list.
    InputFieldTest() : PixelTest(400, 200) {
        AddPixelCamera();
        canvas->Add<Canvas>();
        field = AddField(10);
        field->changed.Connect([this](const auto& text) { heard.push_back("changed " + text); });
        field->editEnded.Connect([this](const auto& text) { heard.push_back("ended " + text); });
        field->submitted.Connect([this](const auto& text) { heard.push_back("sent " + text); });
        RunFrames();
    }

    // A field is 300 by 50, and tops of 10, 70 and 130 fit three into the 200 high screen. Text
    // and placeholder share one area that runs from x = 50 + 14 = 64 to 350 - 14 = 336; the
    // scrolling test relies on these numbers.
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

    // Names no field: the text goes to whichever one has the focus when the frame runs.
    static void Type(std::string text) {
        Input::Inject(TextEvent{std::move(text)});
        RunFrames();
    }

    // The held key goes down before the stroke and up after it, all within one frame, so the field
    // meets the stroke while the key is down.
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
        // Adds up the area's left edge on the screen and the caret's place in the laid out text,
        // then takes off how far the text is scrolled. It measures the first field as it is now,
        // so text still waiting in the queue does not count.
        const Label& label = *field->Parts().text;
        const Rect box = label.GetRect()->WorldRect();
        return {box.x + label.Layout().CaretX(character) - label.scroll, box.Center().y};
    }

    const Handle<Node> canvas = Node::Create("Canvas");
    Handle<InputField> field;
    std::vector<std::string> heard;
};

TEST_F(InputFieldTest, TakesTypingOnlyFromAClickUntilEnter) {
    // Nothing has the focus yet, so this must vanish; the list checked below begins with "changed
    // <b>".
    Type("lost");
    EXPECT_TRUE(field->Parts().placeholder->Enabled());
    Click(field);
    EXPECT_TRUE(TextEntry::IsActive());
    Type("<b>");
    EXPECT_FALSE(field->Parts().placeholder->Enabled());
    // Three glyphs, so typed text is shown letter by letter and not read as a tag.
    EXPECT_EQ(field->Parts().text->Layout().glyphs.size(), 3u);

    // Queued without running a frame, so Enter and "late" arrive in the same one, and the text
    // behind Enter must still be dropped.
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
    // While a word is being composed these keys belong to it: Backspace deletes nothing, and Enter
    // does not end the editing.
    Press(Key::Backspace);
    Press(Key::Enter);
    EXPECT_EQ(field->Parts().text->Text(), "tiếng Viê");
    EXPECT_EQ(field->Text(), "tiếng ");

    // The finished word takes the place of "Viê". The next composition is then left open, and the
    // click outside the field must write it into the text before the field reports its end.
    Type("Việt");
    Input::Inject(CompositionEvent{" ơi"});
    RunFrames();
    ClickAt({5, 5});
    EXPECT_EQ(heard.back(), "ended tiếng Việt ơi");
}

TEST_F(InputFieldTest, TheMouseSelectsAndTheClipboardCarries) {
    field->SetText("thủ ải 3v3");
    // Dragged backwards, from before the "3" to after "thủ", which selects " ải ". Cutting leaves
    // "thủ3v3", and End followed by paste puts the piece behind it.
    Drag(PointAt(7), PointAt(3));
    Press(Key::X, Key::LeftControl);
    Press(Key::End);
    Press(Key::V, Key::LeftControl);
    EXPECT_EQ(field->Text(), "thủ3v3 ải ");

    // The pause keeps the drag's press from counting towards the double click. Place 8 now lies
    // inside "ải", so the two clicks select that word and X replaces it, with the spaces around it
    // kept.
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
    // An e, a combining mark, a space and a digit: four code points but three visible letters, and
    // four dots are expected. Ctrl+X must neither fill the clipboard nor remove the text.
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
    // Hidden, moved and shown again with no frame in between, as a rebuilt screen does. The "b"
    // landing between "a" and "c" proves that focus and caret both lived on. Below, a frame runs
    // while the field is hidden, and that ends the editing.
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
    // The field in the middle is locked, so a single Tab has to pass over it and stop at the
    // third.
    AddField(70)->interactable = false;
    const Handle<InputField> third = AddField(130);
    field->Focus();
    Press(Key::Tab);
    Type("x");
    EXPECT_EQ(third->Text(), "x");
    EXPECT_TRUE(TextEntry::IsActive());

    // Locked while it has the focus: the next text is dropped and text entry ends.
    third->interactable = false;
    Type("y");
    EXPECT_EQ(third->Text(), "x");
    EXPECT_FALSE(TextEntry::IsActive());
}

TEST_F(InputFieldTest, EachLetterGoesToTheFieldOfItsMomentWithinOneFrame) {
    const Handle<InputField> second = AddField(70);
    RunFrames();
    Click(field);
    // All of it is queued for one frame, so the focus must move between events and not between
    // frames. "a" goes to the first field, "b" to the second, Tab wraps round and "c" goes to the
    // first, "d" to the second. The click then puts the caret at the start of the first field, so
    // "e" comes before "ac".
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
    // Place 32 is the end of the text. Its caret is expected at 334, just inside the area's right
    // edge at 336, so the text must have scrolled.
    EXPECT_NEAR(PointAt(32).x, 334, 1);
    Press(Key::Left, Key::LeftShift);
    Press(Key::Left, Key::LeftShift);
    const Bitmap picture = Draw();
    KeepPicture(picture, "input_fields");
    // The fields begin at x = 50, so text that scrolled out past the box would leave pixels in
    // this black strip.
    EXPECT_EQ(CountPixels(picture.Cropped({.width = 50, .height = 200}), kBlack), 50 * 200);

    Press(Key::Home);
    EXPECT_NEAR(PointAt(0).x, 64, 1);
}

// ---- Input methods

/// What SDL 2.26 reports on X11 when "chaof" and other keys are typed with Unikey.
class InputMethodTest : public InputFieldTest {
protected:
    static SDL_Event Down(SDL_Keycode key) {
        return {.key = {.type = SDL_KEYDOWN,
                        .state = SDL_PRESSED,
                        .keysym = {.scancode = SDL_GetScancodeFromKey(key), .sym = key}}};
    }
    // strlcpy cuts the text to the event's array and closes it with a zero; in SDL 2 that array
    // has 32 bytes, so one event carries at most 31.
    static SDL_Event Word(const char* text) {
        SDL_Event event{.text = {.type = SDL_TEXTINPUT}};
        SDL_strlcpy(event.text.text, text, sizeof(event.text.text));
        return event;
    }
    /// The underlined word.
    static SDL_Event Open(const char* text) {
        SDL_Event event{.edit = {.type = SDL_TEXTEDITING}};
        SDL_strlcpy(event.edit.text, text, sizeof(event.edit.text));
        return event;
    }
    // Everything given in one call is waiting together when the window events are pumped, as in
    // one poll of a real program. SDL_PeepEvents puts events straight into the queue, past the
    // filter and watchers that SDL_PushEvent calls; the tests that need those push their events
    // themselves.
    static void Poll(std::vector<SDL_Event> events) {
        SDL_PeepEvents(events.data(), static_cast<int>(events.size()), SDL_ADDEVENT, 0, 0);
        PumpWindowEvents(*Window::Current());
        RunFrames(2);
    }

    // Made after the base constructor has run, as AddField needs the canvas.
    const Handle<InputField> second = AddField(70);
};

TEST_F(InputMethodTest, EveryWordComesBeforeTheKeyThatFinishedIt) {
    const SDL_Event enter = Down(SDLK_RETURN);
    const SDL_Event tab = Down(SDLK_TAB);
    const SDL_Event shift = Down(SDLK_LSHIFT);
    const SDL_Event end = Open("");
    // Each case starts in the empty first field. In "an arrow" the Left key is reported ahead of
    // the word it finished: taken in that order the result would be "anx", but the word must go in
    // first, then the caret moves, and x gives "axn". In "a word between keys" no word was open
    // when the first Tab came, so that Tab acts at once and "an" goes to the second field; the Tab
    // next to the word waits for it and leads back to the first.
    const struct {
        const char* what;
        // The outer list holds the polls in turn, the inner one the events that arrive together.
        std::vector<std::vector<SDL_Event>> polls;
        std::string first, second;
    } cases[] = {
        {"Enter", {{Open("chào")}, {enter, Word("chào"), end}, {Word("late")}}, "chào", ""},
        {"Tab", {{Open("chào")}, {tab, Word("chào"), end}, {Open("Hà")}}, "chào", "Hà"},
        {"an arrow", {{Open("an")}, {Down(SDLK_LEFT), Word("an"), end}, {Word("x")}}, "axn", ""},
        {"a tone and Tab", {{Open("chao")}, {tab, Open("chào"), Word("chào"), end}}, "chào", ""},
        {"a digit of the keypad",
         {{Open("an")}, {Down(SDLK_KP_1), Word("1"), Word("an"), end}},
         "an1",
         ""},
        {"keys after a word",
         {{Open("an")}, {Down(SDLK_LEFT), Down(SDLK_LEFT), Word("an"), end}, {Word("x")}},
         "xan",
         ""},
        {"a word between keys", {{tab, tab, Open("an"), Word("an"), end, Open("Hà")}}, "Hà", "an"},
        {"capitals", {{shift, tab, shift, Open("Hà"), Word("Hà"), end, Open("A")}}, "Hà", "A"},
        {"a space and Tab", {{Open("an")}, {tab, Word("an "), end, Open("Hà")}}, "an ", "Hà"},
        {"two words", {{tab, Open("a"), Word("a "), end, Open("b"), Word("b"), end}}, "a b", ""},
        {"a word of more than an event holds",
         {{Open("hahahahahahahahahahahahahahaha")},
          {Open("hahahahahahahahahahahahahahahah")},
          {tab, Word("hahahahahahahahahahahahahahahah"), end}},
         "hahahahahahahahahahahahahahahah",
         ""},
    };
    for (const auto& c : cases) {
        field->SetText("");
        second->SetText("");
        field->Focus();
        RunFrames();
        for (const std::vector<SDL_Event>& events : c.polls) {
            Poll(events);
        }
        // Leaving the field writes a word that is still open, such as the "Hà" of the Tab case,
        // before the texts are read.
        ClickAt({5, 5});
        EXPECT_EQ(field->Text(), c.first) << c.what;
        EXPECT_EQ(second->Text(), c.second) << c.what;
    }
}

TEST_F(InputMethodTest, AFieldKeepsTheWordThatItIsLeftWithAndNoOtherGetsIt) {
    // Two ways for an input method to end the word after the field was left: hand it over once
    // more, or just close it. The field has already kept the word by itself, so the late copy must
    // be swallowed, whether the focus is now in the same field or in the next.
    const std::vector<SDL_Event> copies[] = {{Open(""), Word("chào")}, {Open("")}};  // IBus, fcitx
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"into the text", [&] { ClickAt(PointAt(0)); }},
        {"to the next field", [&] { Click(second); }},
        {"to another window", [] {
             Application::SetFocus(false);
             RunFrames();
             Application::SetFocus(true);
         }}};
    for (const std::vector<SDL_Event>& copy : copies) {
        for (const auto& [way, leave] : ways) {
            field->SetText("");
            Click(field);
            Poll({Open("chào")});
            leave();
            Poll(copy);
            EXPECT_EQ(field->Text(), "chào") << way;

            RunFor(1);  // or it were a double click
            Click(field);
            // The same word again, this time finished by Enter. It must be written, so the
            // swallowing may not outlast the copy it was meant for.
            Poll({Open("chào")});
            Poll({Down(SDLK_RETURN), Word("chào"), Open("")});
            EXPECT_EQ(field->Text(), "chàochào") << way;
        }
    }
    EXPECT_EQ(second->Text(), "");
}

TEST_F(InputMethodTest, AWordHandedOverAsAnotherWindowTakesTheKeyboardIsWrittenOnce) {
    Click(field);
    Poll({Open("chào")});
    Application::SetFocus(false);
    // Comes while the window is without the focus, unlike the case above, where the focus is back
    // before the copy arrives.
    Poll({Word("chào"), Open("")});
    Application::SetFocus(true);
    EXPECT_EQ(field->Text(), "chào");
}

TEST_F(InputMethodTest, AWordForgottenAsAnotherWindowTakesTheKeyboardIsKept) {
    Click(field);
    Poll({Open("chào")});
    Application::SetFocus(false);
    // The composition closes and no word is handed over, so the field has to keep what it was
    // showing.
    Poll({Open("")});
    Application::SetFocus(true);
    EXPECT_EQ(field->Text(), "chào");
}

TEST_F(InputMethodTest, StaysAwayFromAPasswordThoughTheWindowWasLeft) {
    field->keyboard = KeyboardLayout::Ascii;
    Click(field);
    SDL_Event back{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_GAINED}};
    SDL_Event key = Down(SDLK_a);
    SDL_Event text = Word("a");
    // SDL_PushEvent runs SDL's filter and watchers during the call, so the checks below see the
    // state right after each event, before any frame. Text input has to be off after the window
    // regains the focus, and on again by the time a key goes down, or its letter would not be
    // reported.
    SDL_PushEvent(&back);
    EXPECT_FALSE(SDL_IsTextInputActive()) << "SDL calls the input method back";
    SDL_PushEvent(&key);
    EXPECT_TRUE(SDL_IsTextInputActive()) << "SDL reports no text";
    SDL_PushEvent(&text);
    Poll({});
    EXPECT_EQ(field->Text(), "a");
}

TEST_F(InputMethodTest, OnWaylandAFingerKeepsTheKeyboardOnTheScreenUntilAWordIsComposed) {
    // Not just a look: it sends a focus event first, then asks whether text input is still on
    // after it.
    const auto isKept = [] {
        SDL_Event back{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_GAINED}};
        SDL_PushEvent(&back);
        return SDL_IsTextInputActive() == SDL_TRUE;
    };
    const auto tap = [](float y) {
        Poll({{.tfinger = {.type = SDL_FINGERDOWN, .x = 0.5f, .y = y}},
              {.tfinger = {.type = SDL_FINGERUP, .x = 0.5f, .y = y}}});
    };
    // This setting is shared and outlives the test, so the last line puts it back. The checks are
    // EXPECTs, which do not leave the function early.
    Platform().wayland = true;
    field->keyboard = second->keyboard = KeyboardLayout::Ascii;
    // The middle of the first field: 0.175 * 200 = 35, between its top at 10 and bottom at 60.
    tap(0.175f);
    EXPECT_TRUE(field->IsFocused() && isKept());
    Press(Key::Tab);
    EXPECT_TRUE(second->IsFocused() && isKept());
    // Text that arrives without a composition changes nothing; the open "p" below is what ends the
    // keeping.
    Poll({Word("a")});
    EXPECT_TRUE(isKept());
    Poll({Open("p")});  // Telex would go on to "pá"
    EXPECT_FALSE(isKept());
    // The "p" is closed without being handed over and still stays, so "a", "p", "a" and "s" add up
    // to "apas".
    Poll({Open(""), Down(SDLK_a), Word("a"), Down(SDLK_s), Word("s")});
    EXPECT_EQ(second->Text(), "apas");
    Platform().wayland = false;
}

}  // namespace
}  // namespace Orvessa::Testing
