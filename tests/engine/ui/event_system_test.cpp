/*
 * Feeds mouse and touch input through the event system and checks which widgets hear of it, in
 * what order, and which presses are dropped. Tiles append to a list shared by the test, so the
 * order across several widgets can be read from it. Injected input takes effect when frames run.
 * The later cases deal with time: a second press soon after the first on the same widget is
 * normally no new click, while a pause of 0.6 s makes it one again.
 */
#include "engine/ui/event_system.hpp"

#include "core/clock.hpp"
#include "engine/input/input.hpp"
#include "engine/ui/widget_effects.hpp"
#include "tests/engine/ui/widget_fixture.hpp"

namespace Orvessa {
namespace {

using namespace Testing;
using testing::ElementsAre;
using testing::IsEmpty;
using Lines = std::vector<std::string>;

/// Writes down what it hears.
class Tile : public Image,
             public PressHandler,
             public ClickHandler,
             public DragHandler,
             public DropHandler {
public:
    explicit Tile(Lines& heard) : heard_(heard) {}

    void OnPointerDown(const PointerEvent&) override { Note("down"); }
    void OnPointerUp(const PointerEvent&) override { Note("up"); }
    void OnClick(const PointerEvent&) override { Note("click"); }
    void OnBeginDrag(const PointerEvent&) override { Note("begin"); }
    // Left out of the list, which would otherwise depend on the number of moves in a drag.
    void OnDrag(const PointerEvent&) override {}
    void OnEndDrag(const PointerEvent& event) override {
        // A drag can end where there is no widget, so hit may be empty.
        Note(event.hit ? "end on " + event.hit->Name() : "end");
    }
    void OnDrop(const PointerEvent& event) override { Note("takes " + event.dragged->Name()); }

private:
    void Note(const std::string& what) { heard_.push_back(GetNode()->Name() + " " + what); }

    Lines& heard_;
};

Lines HitsAt(Vec2 point) {
    Lines names;
    for (const Handle<Node>& hit : EventSystem::Raycast(point)) {
        names.push_back(hit->Name());
    }
    return names;
}

void Finger(int id, TouchPhase phase, Vec2 position) {
    Input::Inject(TouchEvent{.id = id, .phase = phase, .position = position});
}

class EventTest : public WidgetTest {
protected:
    Lines TakeHeard() { return std::exchange(heard, {}); }
    void AddTwoTiles() {
        AddWidget<Tile>(canvas, "A", Box(100, 100, 100, 100), heard);
        AddWidget<Tile>(canvas, "B", Box(300, 100, 100, 100), heard);
    }

    Lines heard;
};

/// Throws where its own callbacks have not yet begun.
class Faulty : public Image, public ClickHandler {
    void OnClick(const PointerEvent&) override {}
    bool Repeats() const override { throw std::runtime_error("a fault"); }
};

TEST_F(EventTest, AFaultCostsTheRestOfItsStageAndNotTheFrame) {
    AddWidget<Faulty>(canvas, "Faulty", Box(100, 100, 100, 100));
    AddWidget<Tile>(canvas, "B", Box(300, 100, 100, 100), heard);
    ClickAt({150, 150});
    ClickAt({350, 150});
    expectedExceptions = 1;
    EXPECT_THAT(TakeHeard(), ElementsAre("B down", "B up", "B click"));
}

TEST_F(EventTest, RaycastGivesAllHitsTopmostFirst) {
    AddWidget<Image>(AddCanvas(5), "Dialog", {}, kClear);
    const Handle<Node> back = AddWidget<Image>(canvas, "Back");
    const auto popup = AddWidget<Image>(back, "Popup")->GetNode()->Add<Canvas>(9);
    AddWidget<Image>(back, "Child");
    AddWidget<Image>(canvas, "Caption")->catchesPointer = false;
    AddWidget<Image>(AddCanvas(), "Later");
    // Transparency does not prevent a hit, but catchesPointer set to false does. The nested canvas
    // keeps its place among its siblings, so its order of 9 has no effect until overrideSorting is
    // set.
    EXPECT_THAT(HitsAt({5, 5}), ElementsAre("Dialog", "Later", "Child", "Popup", "Back"));

    popup->overrideSorting = true;
    EXPECT_THAT(HitsAt({5, 5}), ElementsAre("Popup", "Dialog", "Later", "Child", "Back"));
    // Disabling the outer canvas also takes away the popup, although that one sorts by itself.
    canvas->SetEnabled(false);
    EXPECT_THAT(HitsAt({5, 5}), ElementsAre("Dialog", "Later"));
}

TEST_F(EventTest, RaycastHeedsClipsGroupsAndPoses) {
    const Handle<Node> view = AddWidget<RectClip>(canvas, "View", Box(0, 0, 100, 100));
    const Handle<Node> bar = AddWidget<Image>(view, "Bar", Box(0, 40, 160, 20));
    EXPECT_THAT(HitsAt({90, 50}), ElementsAre("Bar"));
    // The point is on the bar, which reaches x = 160, but outside the clip that ends at 100.
    EXPECT_THAT(HitsAt({110, 50}), IsEmpty());

    bar->SetLocalRotation(Euler(0, 0, 45));
    // Turned by 45 degrees about its centre (80, 50), the bar runs through (50, 20), which is 30
    // left and 30 down.
    EXPECT_THAT(HitsAt({50, 20}), ElementsAre("Bar"));
    EXPECT_THAT(HitsAt({50, 80}), IsEmpty());

    const auto group = view->Add<CanvasGroup>();
    group->alpha = 0;
    EXPECT_THAT(HitsAt({80, 50}), ElementsAre("Bar"));
    group->catchesPointer = false;
    EXPECT_THAT(HitsAt({80, 50}), IsEmpty());

    group->SetEnabled(false);
    // A scale of 0 cannot be inverted to find the local point, and has to count as a miss.
    bar->SetLocalScale(0);
    EXPECT_THAT(HitsAt({80, 50}), IsEmpty());
}

TEST_F(EventTest, AWobbleIsAClickAndALongerMoveADragAndDrop) {
    AddTwoTiles();
    // Moving 6 pixels still counts as a click, 200 as a drag. On release the order is up, then the
    // drop on the target, then the end of the drag, and no click follows.
    Drag({150, 150}, {156, 150});
    EXPECT_THAT(TakeHeard(), ElementsAre("A down", "A up", "A click"));
    Drag({150, 150}, {350, 150});
    EXPECT_THAT(TakeHeard(), ElementsAre("A down", "A begin", "A up", "B takes A", "A end on B"));
    Drag({150, 150}, {150, 500});
    EXPECT_THAT(TakeHeard(), ElementsAre("A down", "A begin", "A up", "A end"));

    Input::InjectClick({150, 150}, MouseButton::Right);
    RunFrames();
    EXPECT_THAT(TakeHeard(), IsEmpty());
}

TEST_F(EventTest, FingersActApartAndACancelledOneDoesNotClick) {
    AddTwoTiles();
    Finger(7, TouchPhase::Began, {150, 150});
    Finger(8, TouchPhase::Began, {350, 150});
    Finger(9, TouchPhase::Began, {900, 600});
    RunFrames();
    // A cancelled touch is told as up without a click, so the widget can still let go of its
    // pressed state.
    Finger(7, TouchPhase::Canceled, {150, 150});
    Finger(8, TouchPhase::Ended, {350, 150});
    RunFrames();
    EXPECT_THAT(heard, ElementsAre("A down", "B down", "A up", "B up", "B click"));
    // A lifted finger is still known in the frame of its release and forgotten in the one after.
    EXPECT_TRUE(EventSystem::IsPointerOverWidget(8));
    EXPECT_FALSE(EventSystem::IsPointerOverWidget(9));
    RunFrames();
    EXPECT_FALSE(EventSystem::IsPointerOverWidget(8));

    TakeHeard();
    PressMouse({150, 150});
    AbandonMouse({150, 150});
    EXPECT_THAT(heard, ElementsAre("A down", "A up"));
}

TEST_F(EventTest, AClickThatDestroysItsOwnPanelDoesNotFallThroughToTheWorld) {
    const Handle<Node> panel = AddRect(canvas, "Panel");
    const Handle<Button> close = AddButton(panel, Box(100, 100, 50, 50));
    // The panel and its button are gone before the click has been fully handled. The frame still
    // has to report the pointer as over a widget, or game code that asks would take the same click
    // for the world.
    close->clicked.Connect([panel] { panel->DestroyNow(); });
    Input::InjectClick(CenterOf(close));
    RunFrames();
    EXPECT_FALSE(panel);
    EXPECT_TRUE(EventSystem::IsPointerOverWidget());
    RunFrames();
    EXPECT_FALSE(EventSystem::IsPointerOverWidget());
}

TEST_F(EventTest, TheSecondHalfOfADoubleClickCountsOnlyOnAButtonThatRepeats) {
    const Placement place = Box(100, 100, 50, 50);
    const Vec2 middle(125, 125);
    int steps = 0;
    const Handle<Button> step = AddButton(canvas, place);
    step->clicked.Connect([&] { ++steps; });
    DoubleClick(step);
    EXPECT_EQ(steps, 1);
    step->repeats = true;
    DoubleClick(step);
    EXPECT_EQ(steps, 3);

    // What the first half has closed or brought makes no difference.
    const Handle<Node> page = AddRect(canvas, "Page");
    AddButton(page, place)->clicked.Connect([page] { page->SetActive(false); });
    // The first half closes the page and the second meets the step button. That one repeats, but
    // it did not get the first half, and it does not count the second.
    DoubleClick(step);  // the page's own button lies over it
    EXPECT_FALSE(page->ActiveSelf());
    EXPECT_EQ(steps, 3);
    EXPECT_TRUE(EventSystem::EndsDoubleClick(middle));

    step->GetNode()->SetActive(false);
    ClickAt(middle);  // the world
    step->GetNode()->SetActive(true);
    EXPECT_FALSE(EventSystem::EndsDoubleClick(middle));
    EXPECT_TRUE(EventSystem::EndsDoubleTap(middle));
    Input::InjectClick(middle);
    RunFrames();
    EXPECT_EQ(steps, 3);
    // After 0.6 s the earlier taps no longer matter, and the same click counts.
    RunFor(0.6f);
    Input::InjectClick(middle);
    RunFrames();
    EXPECT_EQ(steps, 4);
}

TEST_F(EventTest, WhoeverGoesOnTappingIsHeardByAButtonThatHeedsIt) {
    const Handle<Button> button = AddButton(canvas, Box(100, 100, 50, 50));
    int presses = 0;
    button->clicked.Connect([&] { ++presses; });
    // Gives the running total after each of seven taps, so a repeated number marks a tap that was
    // not heard. The pause at the end keeps one series from running into the next.
    const auto tapOn = [&] {
        Lines counts;
        for (int tap = 0; tap < 7; ++tap) {
            Input::InjectClick(CenterOf(button));
            RunFrames();
            counts.push_back(std::to_string(presses));
            RunFor(0.33f);
        }
        RunFor(0.5f);
        return counts;
    };
    EXPECT_THAT(tapOn(), ElementsAre("1", "1", "1", "1", "1", "1", "1"));
    button->heedsTapping = true;
    // Taps about a third of a second apart are too close to count as new clicks, but with
    // heedsTapping the first, fourth and seventh get through, roughly one a second.
    EXPECT_THAT(tapOn(), ElementsAre("2", "2", "2", "3", "3", "3", "4"));
    button->interactable = false;
    EXPECT_THAT(tapOn(), ElementsAre("4", "4", "4", "4", "4", "4", "4"));
    button->interactable = true;

    // The vain half of an earlier double press is none of those that now follow a tap on the world.
    DoubleClick(button);
    RunFor(0.6f);
    button->GetNode()->SetActive(false);
    Input::InjectClick({125, 125});
    RunFrames();
    button->GetNode()->SetActive(true);
    Input::InjectClick({125, 125});
    RunFrames();
    EXPECT_EQ(presses, 5);
}

TEST_F(EventTest, ASecondHalfIsKnownByTheAreaOfItsWidgetAndNotByTheName) {
    Lines pressed;
    for (const float x : {0, 200, 400}) {
        AddButton(canvas, Box(x, 0, 150, 50))->clicked.Connect([&pressed, x] {
            pressed.push_back(std::to_string(static_cast<int>(x)));
        });
    }
    // 140 is far from the first 10 but on the same button, so it is a second half and is dropped,
    // as is 540 after 410. The later 10 counts, since another button was pressed in between.
    for (const float x : {10, 140, 210, 10, 410, 540}) {
        Input::InjectClick({x, 25});
        RunFrames();
    }
    EXPECT_THAT(pressed, ElementsAre("0", "200", "0", "400"));

    AddWidget<Image>(canvas, "Price", Box(400, 100, 150, 50));
    RunFor(0.6f);
    // This tap lands outside the button's area, so the next one, on the button, is a first press
    // even though it follows at once.
    Input::InjectClick({475, 110});
    RunFrames();
    Input::InjectClick({475, 25});
    RunFrames();
    EXPECT_EQ(pressed.size(), 5) << "the tap before went beside the button";
}

TEST_F(EventTest, ALongFrameDoesNotPartTheHalvesOfADoubleClick) {
    int presses = 0;
    const Handle<Button> next = AddButton(canvas, Box(100, 100, 50, 50));
    next->clicked.Connect([&] { ++presses; });
    Click(next);
    // Two seconds pass on the clock between the presses without frames being run. The presses
    // still belong together, so one slow frame does not turn a double click into two clicks.
    Clock::Advance(2);
    Input::InjectClick(CenterOf(next));
    RunFrames();
    EXPECT_EQ(presses, 1);
}

TEST_F(EventTest, SelectionFollowsPressesAndSurvivesOnlyABriefHiding) {
    const Handle<Button> button = AddButton(canvas, Box(100, 100, 50, 50));
    Click(button);
    EXPECT_TRUE(button->IsSelected());
    ClickAt({600, 600});
    EXPECT_FALSE(EventSystem::Selected());

    // Hiding and showing again with no frame between keeps the selection; one frame hidden loses
    // it.
    for (const int framesHidden : {0, 1}) {
        button->Select();
        button->GetNode()->SetActive(false);
        RunFrames(framesHidden);
        button->GetNode()->SetActive(true);
        EXPECT_EQ(button->IsSelected(), framesHidden == 0);
    }
}

}  // namespace
}  // namespace Orvessa
