/*
 * Checks that Escape works the Close button of the topmost screen, one screen for each press, and
 * does nothing while a battle is showing. Each screen writes its name down as it closes, so the
 * list gives the order.
 */
#include "ui/escape_closes.hpp"

#include "engine/input/input.hpp"
#include "stage/stage.hpp"
#include "tests/ui/ui_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class EscapeClosesTest : public UiTest {
protected:
    EscapeClosesTest() {
        EscapeCloses::Boot();
        AddScreen("Market", {1000, 100, 1200, 160});
        // Added last, so it lies on top and has to close first.
        AddScreen("Friends", {1400, 100, 1600, 160});
    }

    void AddScreen(const std::string& name, const Edges& closeButton) {
        const Handle<Node> screen = AddRect(canvas, name)->GetNode();
        Kit::Veil(screen, "Dim", kBlack);
        Kit::Button4(screen, "Close", "X", 24, closeButton, Kit::kNormal, [this, screen, name] {
            closed.push_back(name);
            screen->SetActive(false);
        });
    }

    // Pressed and released, with frames after each, so that the next call counts as a new press.
    static void PressEscape() {
        Input::Inject(KeyEvent{.key = Key::Escape});
        RunFrames();
        Input::Inject(KeyEvent{.key = Key::Escape, .down = false});
        RunFrames();
    }

    std::vector<std::string> closed;
};

TEST_F(EscapeClosesTest, EachPressClosesTheScreenOnTopButNeverLeavesABattle) {
    // Both screens are open here, so the empty list is due to the battle alone.
    Stage::SetShowing(Stage::View::Battle, true);
    PressEscape();
    EXPECT_THAT(closed, testing::IsEmpty());

    Stage::SetShowing(Stage::View::Battle, false);
    PressEscape();
    EXPECT_THAT(closed, testing::ElementsAre("Friends"));
    PressEscape();
    EXPECT_THAT(closed, testing::ElementsAre("Friends", "Market"));
}

}  // namespace
}  // namespace Orvessa::Keepwright
