#include "ui/layout/free_view.hpp"

#include "engine/ui/canvas_group.hpp"
#include "stage/canvas_order.hpp"
#include "tests/ui/ui_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using FreeView = UiTest;

TEST_F(FreeView, MarksOfTheTownAreHiddenUnderWidgetsAndAtTheEdgesOfTheSafeArea) {
    Testing::LaunchWith({"-zarnsafe", "100,0,0,0"});
    AddWidget<Image>(canvas, "Veil", {}, kBlack.WithAlpha(0.5f));
    const Rect button = AddWidget<Image>(canvas, "Button", Edges{300, 300, 450, 450}, kWhite)
                            ->GetRect()
                            ->WorldRect();

    const auto marks = Node::Create("Marks")->Add<Canvas>(CanvasOrder::kTownMarks);
    const auto mark = AddWidget<Image>(marks, "Mark", Placement{.pivot = {0, 0}}, kWhite);
    mark->GetRect()->SetAnchor(Anchor::kBottomLeft);
    mark->GetRect()->SetSize({50, 50});
    mark->GetNode()->Add<GivesWay>();

    const struct {
        const char* where;
        Vec2 at;
        bool isSeen;
    } cases[] = {{"in the open", {600, 100}, true},
                 {"under the button", button.Center(), false},
                 {"under its corner", button.Max() - 5.0f, false},
                 {"beside it", {button.Right() + 5, button.y}, true},
                 {"in the notch", {95, 100}, false},
                 {"half off the screen", {600, -25}, false}};
    for (const auto& each : cases) {
        mark->GetRect()->SetAnchoredPosition(each.at);
        RunFrames(1);
        EXPECT_EQ(mark->GetNode()->Get<CanvasGroup>()->alpha > 0, each.isSeen) << each.where;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
