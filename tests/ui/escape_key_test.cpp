/*
 * Checks who gets an Escape press: a message box, a field being typed in, the topmost page, or,
 * when none of them wants it, the view below. Two pages write down their names as they close, and
 * PressEscape reports whether the press was left free.
 */
#include "ui/escape_key.hpp"

#include <map>
#include <mutex>

#include "engine/input/input.hpp"
#include "tests/ui/ui_test.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::ClickAt;

class EscapeKeyTest : public UiTest {
protected:
    EscapeKeyTest() {
        static std::once_flag installed;  // twice, one press would close two pages
        std::call_once(installed, EscapeKey::Install);
        OpenPage("Friends", 2);
        OpenPage("Market", 1);  // it opens later, but lies below
    }

    void OpenPage(const std::string& name, int order) {
        const auto close = [this, name] {
            // The page is looked up when the press comes, because it is not yet in the map when
            // this callback is made.
            closed.push_back(name);
            pages.at(name)->SetActive(false);
        };
        pages[name] = Kit::MakePage(name, order, close);
        Kit::Veil(pages[name], "Dim", kBlack);
    }

    /// Whether the view below the screens may have that press.
    static bool PressEscape() {
        Input::Inject(KeyEvent{.key = Key::Escape});
        RunFrames();
        // Has to be read before the key is released, since afterwards no press is free.
        const bool isFree = EscapeKey::IsFree();
        Input::Inject(KeyEvent{.key = Key::Escape, .down = false});
        RunFrames();
        EXPECT_FALSE(EscapeKey::IsFree());
        return isFree;
    }

    std::map<std::string, Handle<Node>> pages;
    std::vector<std::string> closed;
};

TEST_F(EscapeKeyTest, EachPressClosesThePageOnTop) {
    EXPECT_FALSE(PressEscape());
    EXPECT_THAT(closed, testing::ElementsAre("Friends"));
    EXPECT_FALSE(PressEscape());
    EXPECT_THAT(closed, testing::ElementsAre("Friends", "Market"));
    // With both pages closed nobody takes the press, so it is free for the view below.
    EXPECT_TRUE(PressEscape());
}

TEST_F(EscapeKeyTest, APressEndsWhatIsTypedAndTheNextClosesTheScreen) {
    const Handle<InputField> name =
        Template::AddInput(pages["Friends"], "Name", Edges{300, 400, 900, 480}, "");
    name->SetText("Lan");
    // If the field ends on Escape, the first press only takes the focus away. If not, the same
    // press closes the page as well. The text stays either way.
    for (const bool endsEntry : {true, false}) {
        name->endsOnEscape = endsEntry;
        name->Focus();
        EXPECT_FALSE(PressEscape());
        EXPECT_EQ(closed.empty(), endsEntry);
        EXPECT_EQ(name->IsFocused(), false);
        EXPECT_EQ(name->Text(), "Lan");
    }
}

TEST_F(EscapeKeyTest, AMessageIsDismissedBeforeWhatItCovers) {
    BuildMessageBox();
    RunFrames();
    MessageBox::Notice("Đã lưu.");
    // The press is taken but does not dismiss the new message. Only after half a second does
    // Escape close it.
    EXPECT_FALSE(PressEscape());
    ClickAt({10, 10});
    EXPECT_TRUE(MessageBox::isActive()) << "nobody has read it yet";
    RunFor(0.5f);
    EXPECT_FALSE(PressEscape());
    EXPECT_FALSE(MessageBox::isActive());

    // A box that the background may not close does not yield to Escape either, yet it keeps the
    // press from the pages below.
    MessageBox::Open(MessageBox::kRetry, 1, /*cabBeClosedByBackgroundClick=*/false, {}, {""}, {""});
    EXPECT_FALSE(PressEscape());
    EXPECT_TRUE(MessageBox::isActive()) << "it must be answered";
    EXPECT_THAT(closed, testing::IsEmpty());
}

}  // namespace
}  // namespace Orvessa::Keepwright
