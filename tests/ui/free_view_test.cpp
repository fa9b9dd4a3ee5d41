#include "ui/layout/free_view.hpp"

#include "engine/ui/widget_effects.hpp"
#include "stage/canvas_order.hpp"
#include "tests/ui/ui_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using FreeView = UiTest;

TEST_F(FreeView, MarksOfTheTownStepOutFromUnderWidgetsAndFromTheEdgesOrAreHidden) {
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
        std::optional<Vec2> seenAt;
    } cases[] = {{"in the open", {600, 100}, Vec2(600, 100)},
                 {"beside the button", {button.Right(), button.y}, Vec2(button.Right(), button.y)},
                 {"under it", button.Center() - 25.0f, {}},
                 {"under its top", {button.x, button.Top() - 5}, Vec2(button.x, button.Top())},
                 {"in the notch", {95, 100}, Vec2(100, 100)},
                 {"half off the screen", {600, -25}, Vec2(600, 0)},
                 {"beyond it", {600, -60}, {}}};
    for (const auto& each : cases) {
        mark->GetRect()->SetAnchoredPosition(each.at);
        RunFrames(1);
        ASSERT_EQ(mark->GetNode()->Get<CanvasGroup>()->alpha > 0, each.seenAt.has_value())
            << each.where;
        if (each.seenAt) {
            EXPECT_LT(glm::distance(mark->GetRect()->AnchoredPosition(), *each.seenAt), 0.1f)
                << each.where;
        }
    }
}

TEST_F(FreeView, IsReachedByTheShortestWayThatNoOtherWidgetBlocks) {
    const auto button = [this](const char* name, const Edges& edges) {
        return AddWidget<Image>(canvas, name, edges, kWhite)->GetRect()->WorldRect();
    };
    const Rect upper = button("Upper", {300, 300, 900, 400});
    const Rect lower = button("Lower", {300, 410, 900, 500});
    const Rect name{upper.Center().x, upper.y + 5, 60, 20};
    EXPECT_EQ(WayIntoFreeView(name, Screen::Size()), Vec2(0, upper.Top() - name.y));
    const Rect below{name.x, lower.Top() - 25, 60, 20};
    EXPECT_EQ(WayIntoFreeView(below, Screen::Size()), Vec2(0, lower.y - below.Top()));
    EXPECT_EQ(WayIntoFreeView(below, {20, 20}), std::nullopt);
}

}  // namespace
}  // namespace Orvessa::Keepwright
