/*
 * Lets two chat features run against a made-up Windows: one puts back letters that reach a field
 * as question marks, the other lets a font borrow letters it lacks. The fixture keeps the
 * procedure that Start registers and calls it as Windows would, so typed characters are delivered
 * first and Fix is asked afterwards about what the field received. The counters of
 * ZARN_UnicodeInput are static and add up over the calls within a test.
 */
#include "features/chat_letters.hpp"

#include "engine/assets/resources.hpp"
#include "engine/platform/message_hooks.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/system_fonts.hpp"
#include "engine/scene/time.hpp"
#include "engine/text/font.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using MSG = ZARN_UnicodeInput::MSG;

/// A Windows that only delivers messages.
class TypedTextTest : public Testing::SceneTest {
protected:
    // Platform and hooks must be set before Start, which registers its procedure at once. The
    // lambdas hold this, so they may run only while the fixture lives.
    TypedTextTest() {
        Platform().kind = PlatformKind::Windows;
        SystemMessageHooks() = {
            .SetWindowsHookEx =
                [this](int type, HookProcedure procedure, std::uintptr_t, std::uint32_t thread) {
                    EXPECT_EQ(type, 3);
                    EXPECT_EQ(thread, 42U);
                    procedure_ = procedure;
                    return std::uintptr_t{7};
                },
            .CallNextHookEx =
                [this](std::uintptr_t hook, int, std::uintptr_t, std::intptr_t) {
                    EXPECT_EQ(hook, 7U);
                    return std::intptr_t{++passedOn_};
                },
            .GetCurrentThreadId = [] { return 42U; }};
        ZARN_UnicodeInput::Start();
    }

    /// What the field has in the end, when it receives `received` for `typed`.
    std::u32string Type(std::u32string_view typed, std::u32string_view received) {
        for (const char32_t character : typed) {
            Deliver({.message = ZARN_UnicodeInput::WM_CHAR, .wParam = character});
        }
        // The whole text is delivered before the first Fix. In the second case ế arrives intact
        // and must be dropped from memory, or the next question mark would become ế instead of â.
        std::u32string field;
        for (const char32_t character : received) {
            field += ZARN_UnicodeInput::Fix(character);
        }
        return field;
    }

    void Deliver(const MSG& message, std::uintptr_t removed = 1) {
        // Read before the call, which raises passedOn_: the procedure must pass the message on
        // exactly once and return what the next hook gave.
        const int before = passedOn_;
        EXPECT_EQ(procedure_(0, removed, reinterpret_cast<std::intptr_t>(&message)), before + 1);
    }

    HookProcedure procedure_ = nullptr;
    int passedOn_ = 0;
};

TEST_F(TypedTextTest, PutsBackTheLettersThatArriveAsQuestionMarks) {
    const struct {
        std::u32string_view typed, received;
    } cases[] = {{U"Thiếu Lâm", U"Thi?u L?m"}, {U"Thiếu Lâm", U"Thiếu L?m"}, {U"sao?", U"sao?"}};
    for (const auto& each : cases) {
        EXPECT_EQ(Type(each.typed, each.received), each.typed);
    }
    // Two letters were put back in the first case and one in the second. Four were seen, ế and â
    // twice each; the question mark that was really typed does not count.
    EXPECT_EQ(ZARN_UnicodeInput::fixedCount, 3);
    EXPECT_EQ(ZARN_UnicodeInput::seenCount, 4);
    EXPECT_TRUE(ZARN_UnicodeInput::lastChars.starts_with("54 68 69 1EBF 75 20 "));

    // Seen, but still in the queue: it will be delivered again.
    Deliver({.message = ZARN_UnicodeInput::WM_CHAR, .wParam = U'é'}, 0);
    EXPECT_EQ(ZARN_UnicodeInput::Fix(U'?'), U'?');
}

TEST_F(TypedTextTest, ForgetsALetterThatNoFieldAskedFor) {
    Deliver({.message = ZARN_UnicodeInput::WM_CHAR, .wParam = U'é'});
    RunFor(1.6f);
    EXPECT_EQ(ZARN_UnicodeInput::Fix(U'?'), U'?');
}

using ChatFontsTest = Testing::SceneTest;

TEST_F(ChatFontsTest, OtherFontsTakeLettersFromTheMainOneAndThenFromWindows) {
    const std::string path = "Fonts/Faces/NotoSansSymbols2-Regular";
    const Ref<Font> symbols = Resources::Load<Font>(path);
    ASSERT_FALSE(symbols->CanDraw(U'ế'));

    Platform().kind = PlatformKind::Windows;
    SystemFonts() = {
        {.family = "Tahoma", .style = "Bold", .file = ""},
        {.family = "Yu Gothic", .style = "Regular", .file = "/damaged"},
        {.family = "Segoe UI", .style = "Regular", .file = Resources::Folder() / (path + ".ttf")}};
    ZARN_ChatFonts::Start();

    // The file listed as Segoe UI is the symbol font itself, so ế can only come from the default
    // font.
    EXPECT_TRUE(symbols->CanDraw(U'ế'));
    EXPECT_EQ(ZARN_ChatFonts::loaded, std::vector<std::string>{"Segoe UI"});
    ASSERT_EQ(Font::GlobalFallbacks().size(), 2U);
    EXPECT_EQ(Font::GlobalFallbacks().front(), Font::Default());
    EXPECT_EQ(Font::GlobalFallbacks().back()->Name(), "~ZARN_SYS_Segoe UI");
    // The two families that fail are only logged; Segoe UI, listed after them, still loads.
    EXPECT_TRUE(logs.Has("loi Yu Gothic: "));
    EXPECT_TRUE(logs.Has("khong co font he thong Tahoma"));
}

}  // namespace

}  // namespace Orvessa::Keepwright
