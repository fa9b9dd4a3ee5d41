/*
 * Checks how a rectangle placed by anchors and offsets gets its world position when its parent,
 * its node, the screen or the canvas scale changes. The cases build a small tree under the
 * fixture's canvas, change one thing and compare world rectangles counted from the bottom-left
 * corner of a 1280 by 720 screen. A screen resize is followed by RunFrames before anything is
 * read, while changes of parent or placement are read back at once.
 */
#include "engine/ui/canvas.hpp"
#include "tests/engine/ui/widget_fixture.hpp"

namespace Orvessa {
namespace {

using LayoutRectTest = WidgetTest;

TEST_F(LayoutRectTest, FollowsItsAnchorsWhenTheParentIsResized) {
    const struct {
        // Edges counts down from the parent's top: a bottom edge at 50 gives y = 300 - 50 = 250,
        // then 100 - 50 = 50 in the lower parent. The last row stretches between anchors at a
        // quarter and a half of the width, so 400 gives 100 to 200 and 600 gives 150 to 300.
        Placement placement;
        Rect before, after;
    } cases[] = {
        {Placement::Inset(8, 4), {8, 4, 384, 292}, {8, 4, 584, 92}},
        {Placement::Edges(10, 20, 110, 50), {10, 250, 100, 30}, {10, 50, 100, 30}},
        {Placement::At(Anchor::kRight, {-5, 0}, {40, 20}, Anchor::kRight),
         {355, 140, 40, 20},
         {555, 40, 40, 20}},
        {{.anchorMin = {0.25f, 0}, .anchorMax = {0.5f, 0}, .offsetMax = {0, 10}, .pivot = {0, 1}},
         {100, 0, 100, 10},
         {150, 0, 150, 10}},
    };
    for (const auto& c : cases) {
        const Handle<LayoutRect> parent = AddRect(canvas, "Parent", Box(0, 0, 400, 300));
        // The rectangle in between is never placed by hand, so the resize has to pass through it
        // to reach the child.
        const Handle<LayoutRect> child = AddRect(AddRect(parent, "Between"), "Child", c.placement);
        EXPECT_EQ(child->WorldRect(), c.before);
        parent->Place(Box(0, 0, 600, 100));
        EXPECT_EQ(child->WorldRect(), c.after);
        // A resize changes the computed rectangle and leaves the stored offsets as they were
        // placed.
        EXPECT_EQ(child->OffsetMin(), c.placement.offsetMin);
    }
}

TEST_F(LayoutRectTest, KeepsWhereItsNodeWasMoved) {
    const Handle<LayoutRect> icon = AddRect(canvas, "Icon", Placement::Edges(0, 0, 20, 20));
    // Moving the node rewrites the anchored position: the anchor is the top-left corner at y =
    // 720, so 700 becomes -20. On the 600 high screen the pivot is then at 580, and half the
    // icon's height below it gives 570.
    icon->GetNode()->SetPosition({100, 700, 0});
    EXPECT_EQ(icon->AnchoredPosition(), Vec2(100, -20));

    Screen::SetSize(800, 600);
    RunFrames();
    EXPECT_THAT(icon->WorldRect(), IsRect(90, 570, 20, 20));
}

TEST_F(LayoutRectTest, TakesANewParentWithEitherPose) {
    const Handle<LayoutRect> panel = AddRect(canvas, "Panel", Box(500, 300, 200, 200));
    const Handle<LayoutRect> follows = AddRect(canvas, "Follows", Box(10, 10, 20, 20));
    const Handle<LayoutRect> stays = AddRect(canvas, "Stays", Box(10, 10, 20, 20));
    follows->GetNode()->SetParent(panel, Keep::LocalPose);
    stays->GetNode()->SetParent(panel, Keep::WorldPose);
    EXPECT_THAT(follows->WorldRect(), IsRect(510, 310, 20, 20));
    EXPECT_THAT(stays->WorldRect(), IsRect(10, 10, 20, 20));
}

TEST_F(LayoutRectTest, AScaledCanvasCoversTheScreenWhereverItsParentStands) {
    const Handle<Node> owner = Node::Create("Owner");
    // The turn, shift and doubling would carry over to an ordinary child; the canvas has to cancel
    // them.
    owner->SetLocalPose({30, 40, 0}, Euler(0, 0, 90), Vec3(2));
    canvas->GetNode()->SetParent(owner);
    const auto scaler = canvas->GetNode()->Add<CanvasScaler>(Vec2(1920, 1080));
    EXPECT_NEAR(canvas->GetRect()->Width(), 1920, 0.01) << "at once, for screens being built";

    Screen::SetSize(960, 1080);
    // The width ratio is 960 / 1920 = 0.5 and the height ratio 1080 / 1080 = 1. A match of 0 takes
    // the first, 1 takes the second, and 0.5 takes their geometric mean, the square root of 0.5.
    for (const auto [match, scale] : {Vec2(0, 0.5), Vec2(1, 1), Vec2(0.5, std::sqrt(0.5))}) {
        scaler->match = match;
        RunFrames();
        EXPECT_NEAR(canvas->ScaleFactor(), scale, 1e-5);
        EXPECT_NEAR(canvas->GetRect()->Height(), 1080 / scale, 0.01);
        EXPECT_THAT(canvas->GetRect()->WorldRect(), IsRect(0, 0, 960, 1080));
    }
}

TEST_F(LayoutRectTest, ACanvasPutInsideAnotherIsNotScaledTwice) {
    const Handle<Canvas> inner = AddCanvas();
    // Both canvases carry a scaler, at a factor of 2/3 here. Applied twice, it would shrink the
    // inner canvas to about 853 by 480.
    for (const Handle<Node> node : {canvas, inner}) {
        node->Add<CanvasScaler>(Vec2(1920, 1080));
    }
    inner->GetNode()->SetParent(canvas);
    EXPECT_EQ(inner->Root(), canvas);
    EXPECT_THAT(inner->GetRect()->WorldRect(), IsRect(0, 0, 1280, 720));
}

}  // namespace
}  // namespace Orvessa
