#include "ui/escape_key.hpp"

#include <mutex>

#include "engine/input/input.hpp"
#include "stage/stage.hpp"
#include "tests/ui/ui_test.hpp"
#include "ui/dialogs/message_box.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::ClickAt;

class EscapeKeyTest : public UiTest {
protected:
    EscapeKeyTest() {
        static std::once_flag installed;  // twice, one press would close two screens
        std::call_once(installed, EscapeKey::Install);
        AddScreen("Market", {1000, 100, 1200, 160});
        AddScreen("Friends", {1400, 100, 1600, 160});
    }

    void AddScreen(const std::string& name, const Edges& closeButton,
                   const std::string& buttonName = "Close") {
        const Handle<Node> screen = AddRect(canvas, name)->GetNode();
        Kit::Veil(screen, "Dim", kBlack);
        Kit::Button4(screen, buttonName, "X", 24, closeButton, Kit::kNormal, [this, screen, name] {
            closed.push_back(name);
            screen->SetActive(false);
        });
    }

    /// Whether the view below the screens may have that press.
    static bool PressEscape() {
        Input::Inject(KeyEvent{.key = Key::Escape});
        RunFrames();
        const bool isFree = EscapeKey::IsFree();
        Input::Inject(KeyEvent{.key = Key::Escape, .down = false});
        RunFrames();
        EXPECT_FALSE(EscapeKey::IsFree());
        return isFree;
    }

    std::vector<std::string> closed;
};

TEST_F(EscapeKeyTest, EachPressClosesTheScreenOnTopButNeverLeavesABattle) {
    Stage::SetShowing(Stage::View::Battle, true);
    EXPECT_TRUE(PressEscape());
    EXPECT_THAT(closed, testing::IsEmpty());

    Stage::SetShowing(Stage::View::Battle, false);
    EXPECT_FALSE(PressEscape());
    EXPECT_THAT(closed, testing::ElementsAre("Friends"));
    EXPECT_FALSE(PressEscape());
    EXPECT_THAT(closed, testing::ElementsAre("Friends", "Market"));
    EXPECT_TRUE(PressEscape());
}

TEST_F(EscapeKeyTest, BackIsPressedOnlyWhereNothingElseCloses) {
    Kit::Button4(canvas->Find("Friends"), "Back", "<", 24, Edges{100, 100, 200, 160}, Kit::kNormal,
                 [this] { closed.push_back("a step back"); });
    PressEscape();
    AddScreen("Plan", {600, 100, 800, 160}, "Back");
    PressEscape();
    EXPECT_THAT(closed, testing::ElementsAre("Friends", "Plan"));
}

TEST_F(EscapeKeyTest, APressEndsWhatIsTypedAndTheNextClosesTheScreen) {
    const Handle<InputField> name =
        Template::AddInput(canvas->Find("Friends"), "Name", Edges{300, 400, 900, 480}, "");
    name->SetText("Lan");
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
    EXPECT_FALSE(PressEscape());
    EXPECT_FALSE(MessageBox::isActive());

    MessageBox::Open(MessageBox::kRetry, 1, /*cabBeClosedByBackgroundClick=*/false, {}, {""}, {""});
    EXPECT_FALSE(PressEscape());
    EXPECT_TRUE(MessageBox::isActive()) << "it must be answered";
    EXPECT_THAT(closed, testing::IsEmpty());
}

}  // namespace
}  // namespace Orvessa::Keepwright
