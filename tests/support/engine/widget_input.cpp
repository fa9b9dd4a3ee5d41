/*
 * Turns a player's gestures into injected events, and runs a frame after each step so that a press
 * is handled before its release arrives. Widgets are reduced to points on the screen, so whatever
 * lies there gets the event. Longer gestures are built from the one-frame ones.
 */
#include "tests/support/engine/widget_input.hpp"

#include "engine/input/input.hpp"
#include "engine/ui/canvas.hpp"
#include "engine/ui/event_system.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa::Testing {
namespace {

void InjectAndRun(InputEvent event) {
    Input::Inject(std::move(event));
    SceneTest::RunFrames();
}

}  // namespace

Vec2 CenterOf(Handle<Node> widget) {
    // The widget may have changed since the last frame, so the canvases are updated before its
    // rectangle is read.
    Canvas::UpdateAll();
    return widget->Get<LayoutRect>()->WorldRect().Center();
}

void MoveMouse(Vec2 to) {
    InjectAndRun(MouseMoveEvent{.position = to});
}

void PressMouse(Vec2 at) {
    InjectAndRun(MouseButtonEvent{.down = true, .position = at});
}

void ReleaseMouse(Vec2 at) {
    InjectAndRun(MouseButtonEvent{.down = false, .position = at});
}

void AbandonMouse(Vec2 at) {
    InjectAndRun(MouseButtonEvent{.down = false, .position = at, .canceled = true});
}

void TurnWheel(Vec2 at, float notches) {
    // The wheel event is given no position, so a move goes ahead of it in the same frame.
    Input::Inject(MouseMoveEvent{.position = at});
    InjectAndRun(WheelEvent{.notches = {0.0f, notches}});
}

void ClickAt(Vec2 point) {
    // Keeps this press from counting as the second of a pair. `DoubleClickAt` makes its second
    // press directly, since another `ClickAt` would forget the first.
    EventSystem::ForgetTaps();
    PressMouse(point);
    ReleaseMouse(point);
}

void Click(Handle<Node> widget) {
    ClickAt(CenterOf(widget));
}

void DoubleClickAt(Vec2 point) {
    ClickAt(point);
    PressMouse(point);
    ReleaseMouse(point);
}

void DoubleClick(Handle<Node> widget) {
    DoubleClickAt(CenterOf(widget));
}

void Drag(Vec2 from, Vec2 to, int frames) {
    PressMouse(from);
    // Starts at 1, so that the last step lands on `to`: 0 to 100 in 10 frames goes 10, 20 and so
    // on to 100.
    for (int frame = 1; frame <= frames; ++frame) {
        MoveMouse(Lerp(from, to, static_cast<float>(frame) / static_cast<float>(frames)));
    }
    ReleaseMouse(to);
}

void Drag(Handle<Node> widget, Handle<Node> onto) {
    Drag(CenterOf(widget), CenterOf(onto));
}

}  // namespace Orvessa::Testing
