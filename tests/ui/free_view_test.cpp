/*
 * Checks when a rectangle counts as free to see and how far a hidden one must move to become so.
 * The expected values are taken from the buttons' own world rectangles, so they don't depend on
 * the canvas scale. World y grows upwards, which makes Top() the larger y.
 */
#include "ui/layout/free_view.hpp"

#include "tests/ui/ui_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using FreeView = UiTest;

TEST_F(FreeView, EndsAtWidgetsAndAtTheSafeArea) {
    Testing::LaunchWith({"-zarnsafe", "100,0,0,0"});
    AddWidget<Image>(canvas, "Veil", {}, kBlack.WithAlpha(0.5f));
    const Rect button = AddWidget<Image>(canvas, "Button", Edges{300, 300, 450, 450}, kWhite)
                            ->GetRect()
                            ->WorldRect();
    const struct {
        const char* where;
        Vec2 at;
        bool isUnderWidget;
        bool isFree;
    } cases[] = {{"in the open", {600, 100}, false, true},
                 {"beside the button", {button.Right(), button.y}, false, true},
                 {"under it", button.Center(), true, false},
                 {"under its top", {button.x, button.Top() - 5}, true, false},
                 {"in the notch", {95, 100}, false, false},
                 {"half off the screen", {600, -25}, false, false}};
    // Touching is not overlapping: the place beside the button starts exactly at its right edge
    // and is free, while the one starting 5 below its top is hidden by that strip alone.
    for (const auto& each : cases) {
        const Rect place{each.at.x, each.at.y, 50, 50};
        EXPECT_EQ(IsUnderWidget(place), each.isUnderWidget) << each.where;
        EXPECT_EQ(IsInFreeView(place), each.isFree) << each.where;
    }
}

TEST_F(FreeView, IsReachedByTheShortestWayThatNoOtherWidgetBlocks) {
    const auto button = [this](const char* name, const Edges& edges) {
        return AddWidget<Image>(canvas, name, edges, kWhite)->GetRect()->WorldRect();
    };
    const Rect upper = button("Upper", {300, 300, 900, 400});
    const Rect lower = button("Lower", {300, 410, 900, 500});
    // Down would take just 25, but the lower button is in that way, so the answer is up.
    const Rect name{upper.Center().x, upper.y + 5, 60, 20};
    EXPECT_EQ(WayIntoFreeView(name, Screen::Size()), Vec2(0, upper.Top() - name.y));
    // Here up would take 25 and the upper button blocks it, so the way is down by the lower
    // button's height less 5. That is beyond the 20 allowed in the last call, which finds no way.
    const Rect below{name.x, lower.Top() - 25, 60, 20};
    EXPECT_EQ(WayIntoFreeView(below, Screen::Size()), Vec2(0, lower.y - below.Top()));
    EXPECT_EQ(WayIntoFreeView(below, {20, 20}), std::nullopt);
}

}  // namespace
}  // namespace Orvessa::Keepwright
