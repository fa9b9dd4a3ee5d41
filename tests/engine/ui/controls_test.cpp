/*
 * Plays mouse input against buttons, a slider, scroll views and scroll bars, then checks the
 * callbacks, states and rectangles that follow. Positions have y going up. Vertical scrolling is
 * measured in two ways: the content's anchored y grows from 0 at the top to 800 at the end, while
 * Position runs from 1 at the top to 0 at the end.
 */
#include "engine/ui/controls.hpp"

#include "engine/ui/canvas.hpp"
#include "engine/ui/scroll_view.hpp"
#include "engine/ui/widget_effects.hpp"
#include "tests/engine/ui/widget_fixture.hpp"

namespace Orvessa {
namespace {

using namespace Testing;
using ControlTest = WidgetTest;

TEST_F(ControlTest, AButtonIsClickedOnlyWhenLetGoOverItAndAllowed) {
    const auto group = AddWidget<CanvasGroup>(canvas, "Panel");
    const Handle<Button> button = AddButton(group, Box(100, 100, 100, 50));
    const Handle<Node> icon = AddWidget<Image>(button, "Icon", Box(0, 0, 20, 20));
    int clicks = 0;
    button->clicked.Connect([&] { ++clicks; });

    Drag(icon, button);
    EXPECT_EQ(clicks, 1);
    Drag(CenterOf(button), {500, 500});
    Drag({500, 500}, CenterOf(button));
    EXPECT_EQ(clicks, 1);

    for (bool* const allowed : {&button->interactable, &group->interactable}) {
        *allowed = false;
        Click(button);
        // Sending the event directly bypasses the pointer, so the button itself has to refuse it.
        SendEvent(button, &ClickHandler::OnClick, PointerEvent{});
        *allowed = true;
    }
    EXPECT_EQ(clicks, 1);
    SendEvent(button, &ClickHandler::OnClick, PointerEvent{});
    EXPECT_EQ(clicks, 2);
}

TEST_F(ControlTest, AButtonShowsItsStateAndItsCopyShowsItsOwn) {
    const Handle<Button> button = AddButton(canvas, Box(100, 100, 100, 50));
    const Handle<Image> image = button->target.As<Image>();
    MoveMouse(CenterOf(button));
    EXPECT_EQ(image->tint, button->tints.highlighted);
    PressMouse(CenterOf(button));
    RunFor(0.2f);
    EXPECT_EQ(image->tint, button->tints.pressed);

    button->transition = Transition::SpriteSwap;
    button->sprites.pressed = std::make_shared<Sprite>(Texture::White());
    // The copy has to drive its own image; if its target still named the original's, both buttons
    // would change the same one. It is moved away so that the pointer is not over it.
    const Handle<Node> copy = button->GetNode()->Copy(canvas);
    copy->SetPosition({600, 600, 0});
    RunFor(0.2f);
    EXPECT_EQ(image->tint, kWhite);
    EXPECT_EQ(image->stateSprite, button->sprites.pressed);
    EXPECT_EQ(copy->Get<Image>()->stateSprite, nullptr);

    // The release happens while the button is hidden, so it must not come back still pressed.
    button->GetNode()->SetActive(false);
    ReleaseMouse({900, 100});
    button->GetNode()->SetActive(true);
    EXPECT_EQ(button->State(), ControlState::Normal);
}

TEST_F(ControlTest, ASliderFollowsThePointerOnAScaledCanvas) {
    canvas->GetNode()->Add<CanvasScaler>(Vec2(640, 360));
    const auto slider =
        AddWidget<Image>(canvas, "S", Box(50, 50, 200, 20))->GetNode()->Add<Slider>();
    slider->fill = AddRect(slider, "Fill");
    slider->handle = AddWidget<Image>(slider, "Handle", Placement::Inset(-10, 0))->GetRect();
    slider->maxValue = 100;
    std::vector<float> values;
    slider->changed.Connect([&](float value) { values.push_back(value); });
    RunFrames();

    // At a canvas scale of 2 the slider spans 400 pixels from x = 100, so x = 200 stands for 25.
    ClickAt({200, 120});
    EXPECT_THAT(slider->fill->WorldRect(), IsRect(100, 100, 100, 40));
    // Grabbing the handle off its centre does not make it jump: the 4 pixels moved are 1 of 100,
    // giving 26. The next drag runs past the end and stops at 100, so SetValue(500) changes
    // nothing and reports nothing.
    Drag({215, 120}, {219, 120}, 1);
    Drag({204, 120}, {900, 400}, 1);
    slider->SetValue(500);
    EXPECT_THAT(values, testing::Pointwise(testing::FloatNear(0.01f), {25.0f, 26.0f, 100.0f}));
}

/// A list of 1,000 units in a view of 200, whose top edge is at 300.
class ScrollTest : public WidgetTest {
protected:
    ScrollTest() {
        view->content->SetHeight(1000);
        RunFrames();
    }
    float Scrolled() const { return view->content->AnchoredPosition().y; }

    Handle<ScrollView> view = AddScrollView(canvas, "List", Box(100, 100, 200, 200), kVertical);
};

TEST_F(ScrollTest, ADragScrollsCancelsTheClickAndCoastsUntilTouched) {
    const Handle<Button> row = AddButton(view->content, {});
    int clicks = 0;
    row->clicked.Connect([&] { ++clicks; });

    Drag({200, 120}, {240, 220});
    EXPECT_EQ(clicks, 0);
    EXPECT_NE(row->State(), ControlState::Pressed);
    EXPECT_EQ(view->content->AnchoredPosition().x, 0);
    RunFor(0.5f);
    EXPECT_GT(Scrolled(), 200);

    const float caught = Scrolled();
    ClickAt({200, 200});
    RunFor(0.5f);
    EXPECT_EQ(Scrolled(), caught);
    EXPECT_EQ(clicks, 0) << "nobody aims at what rolls by";
    EXPECT_NE(row->State(), ControlState::Pressed);

    // Speeds of 110 and 90 lie on either side of the limit below which a press reaches the row
    // instead of merely stopping the list.
    view->velocity.y = 110;
    ClickAt({200, 200});
    PressMouse({200, 200});
    ReleaseMouse({200, 200});
    EXPECT_EQ(clicks, 1) << "a list at rest takes the first press";

    view->velocity.y = 90;
    ClickAt({200, 200});
    EXPECT_EQ(clicks, 2) << "it all but rests";
}

TEST_F(ScrollTest, EndsHoldOrSpringBack) {
    Drag({200, 280}, {200, 120});
    EXPECT_EQ(Scrolled(), 0);

    view->movement = ScrollMovement::Elastic;
    // The pointer moves 160 past the end, but the content follows by much less and returns once
    // let go.
    Drag({200, 280}, {200, 120});
    EXPECT_LT(Scrolled(), -30);
    EXPECT_GT(Scrolled(), -100);
    RunFor(1);
    EXPECT_EQ(Scrolled(), 0);

    view->SetPosition(kVertical, 0);
    EXPECT_EQ(Scrolled(), 800);
    // Content shorter than the view rests against the view's top edge at 300, so its bottom is at
    // 250.
    view->content->SetHeight(50);
    RunFor(1);
    EXPECT_THAT(view->content->WorldRect(), IsRect(100, 250, 200, 50));
}

TEST_F(ScrollTest, TheWheelScrollsEitherKindOfView) {
    // One wheel step moves 40 units; five steps up would pass the top, so the list stops there.
    TurnWheel({200, 200}, -2);
    EXPECT_EQ(Scrolled(), 80);
    TurnWheel({200, 200}, 5);
    EXPECT_EQ(view->Position(kVertical), 1);

    const auto strip = AddScrollView(canvas, "Strip", Box(400, 100, 200, 50), kHorizontal);
    strip->content->SetWidth(600);
    TurnWheel(CenterOf(strip), -1);
    EXPECT_FLOAT_EQ(strip->Position(kHorizontal), 0.1f);
}

TEST_F(ScrollTest, ABarShowsAndSetsThePositionOfACopyToo) {
    const auto bar =
        AddWidget<Image>(view, "Bar", Box(180, 0, 20, 200))->GetNode()->Add<ScrollBar>();
    bar->axis = kVertical;
    bar->handle = AddRect(bar, "Handle");
    view->SetBar(bar);
    const auto copy = view->GetNode()->Copy(canvas)->Get<ScrollView>();
    RunFrames();
    // The handle takes 200 / 1000 of the bar's 200 units and starts at the top, from 260 to 300.
    EXPECT_THAT(bar->handle->WorldRect(), IsRect(280, 260, 20, 40));

    // The copy lies over the original and takes the input. Its handle can travel 200 - 40 = 160,
    // so 80 down is half, and the original view stays where it was.
    Drag({290, 265}, {290, 185});
    EXPECT_NEAR(copy->Position(kVertical), 0.5, 1e-4);
    ClickAt({290, 105});
    EXPECT_EQ(copy->Position(kVertical), 0);
    EXPECT_EQ(view->Position(kVertical), 1);
}

}  // namespace
}  // namespace Orvessa
