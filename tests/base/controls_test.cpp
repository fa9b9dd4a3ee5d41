/*
 * Feeds mouse and finger events into Controls and writes down, as words in order, which actions
 * begin and end. The fixture is its own listener: each time a frame reads its input the actions
 * are updated, and the callbacks append to one string. Heard hands that string over and empties
 * it, so every check covers what happened since the last one.
 */
#include "base/input/controls.hpp"

#include "core/clock.hpp"
#include "engine/frame.hpp"
#include "engine/input/input.hpp"
#include "tests/support/engine/scene_test.hpp"
#include "tests/support/engine/widget_input.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Testing;

class ControlsTest : public SceneTest, public Controls::IMainActions {
protected:
    ControlsTest() {
        controls.Enable();
        Frame::inputRead.Connect(this, [this] { controls.asset().Update(); });
        // Taps are heard through their own signal and not through the callbacks, so either route
        // can be cut without the other.
        controls.Main().PointerClick().performed.Connect([this](auto&) { heard += "tap "; });
        controls.Main().SetCallbacks(this);
    }

    // A callback can come several times while an action stays as it is. A word that already ends
    // the string is not added again, so "Move+ Move+ " is kept as "Move+ ".
    void Note(const InputAction& action) {
        const std::string word = action.name + (action.held ? "+ " : "- ");
        heard += heard.ends_with(word) ? "" : word;
    }
    void OnMove(const InputAction& action) override { Note(action); }
    void OnTouchZoom(const InputAction& action) override { Note(action); }
    void OnMoveDelta(const InputAction&) override {}
    void OnMouseScroll(const InputAction&) override {}
    void OnMousePosition(const InputAction&) override {}
    void OnTouchPosition0(const InputAction&) override {}
    void OnTouchPosition1(const InputAction&) override {}
    void OnPointerPosition(const InputAction&) override {}
    void OnPointerClick(const InputAction&) override {}

    static void Finger(int id, TouchPhase phase) {
        // The position follows from the id, so finger 8 is at (80, 80) and a check can tell whose
        // value it reads.
        Input::Inject(TouchEvent{.id = id, .phase = phase, .position = Vec2(10 * id)});
        RunFrames();
    }
    std::string Heard() { return std::exchange(heard, ""); }

    Controls controls;
    std::string heard;
};

TEST_F(ControlsTest, OnlyAShortStillPressIsATap) {
    ClickAt({50, 50});
    EXPECT_EQ(Heard(), "Move+ Move- tap ");
    PressMouse({50, 50});
    // Held too long here, moved too far next, and then abandoned: all three begin and end a move
    // without a tap.
    RunFor(1);
    ReleaseMouse({50, 50});
    EXPECT_EQ(Heard(), "Move+ Move- ");
    Drag({50, 50}, {150, 50}, 2);
    EXPECT_EQ(Heard(), "Move+ Move- ");
    PressMouse({50, 50});
    AbandonMouse({50, 50});
    EXPECT_EQ(Heard(), "Move+ Move- ");
    Finger(7, TouchPhase::Began);
    Finger(7, TouchPhase::Ended);
    EXPECT_EQ(Heard(), "Move+ Move- tap ");
}

TEST_F(ControlsTest, AClickThatEndsInASlowFrameIsStillATap) {
    PressMouse({50, 50});
    RunFrames(2);
    // Time leaps by a second without a frame in between, so the release is read late. The player
    // did not hold on that long, and this delay must not count against the tap.
    Clock::Advance(1);
    ReleaseMouse({50, 50});
    EXPECT_EQ(Heard(), "Move+ Move- tap ");
}

TEST_F(ControlsTest, ASecondFingerPinchesUntilEitherLifts) {
    // The ids start at 7, so fingers have to be told apart by their order of arrival and not by
    // the number itself.
    Finger(7, TouchPhase::Began);
    Finger(8, TouchPhase::Began);
    EXPECT_EQ(controls.Main().TouchPosition1().value, Vec2(80));
    Finger(7, TouchPhase::Ended);
    Finger(8, TouchPhase::Ended);
    EXPECT_EQ(Heard(), "Move+ TouchZoom+ Move- TouchZoom- ");
}

TEST_F(ControlsTest, MasksDevicesAndListenersNarrowWhatIsHeard) {
    EXPECT_EQ(controls.FindBinding({.path = "OneModifier"}),
              std::pair(6, &controls.Main().TouchZoom()));
    // The mask lets through the bindings of one action, which leaves the move and drops the tap.
    controls.asset().bindingMask = InputBinding{.action = "Move"};
    ClickAt({5, 5});
    EXPECT_EQ(Heard(), "Move+ Move- ");
    controls.asset().bindingMask.reset();
    // Without callbacks the move goes unheard, while the tap still arrives through its signal.
    controls.Main().SetCallbacks(nullptr);
    ClickAt({5, 5});
    EXPECT_EQ(Heard(), "tap ");
    // With the touchscreen as the sole device, a mouse click sets off nothing.
    controls.asset().devices = {{"Touchscreen"}};
    ClickAt({5, 5});
    EXPECT_EQ(Heard(), "");
}

}  // namespace
}  // namespace Orvessa::Keepwright
