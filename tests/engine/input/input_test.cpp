/*
 * Checks how queued input turns into the state that one frame sees. Events are injected directly
 * or sent through the SDL queue and PumpWindowEvents, and a frame has to run before the queries
 * show them. What would hide an edge if it shared a frame is held back for a later one, in order.
 * Tests that go through the window also put back the pause or focus they change, since that state
 * belongs to the application.
 */
#include "engine/input/input.hpp"

#include <SDL.h>

#include "engine/platform/application.hpp"
#include "engine/platform/window_events.hpp"
#include "tests/support/engine/scene_test.hpp"

namespace Orvessa {
namespace {

using InputTest = Testing::SceneTest;

TEST_F(InputTest, AClickInsideOneFrameShowsBothEdgesOnce) {
    Input::InjectClick({30, 40});
    // An injected event only waits in a queue until the next frame begins.
    EXPECT_FALSE(Input::Pressed(MouseButton::Left));
    RunFrames();
    EXPECT_TRUE(Input::Pressed(MouseButton::Left));
    EXPECT_TRUE(Input::Released(MouseButton::Left));
    EXPECT_FALSE(Input::Held(MouseButton::Left));
    // Edges last one frame, while the position stays and its delta falls back to zero.
    RunFrames();
    EXPECT_FALSE(Input::Pressed(MouseButton::Left));
    EXPECT_EQ(Input::MousePosition(), Vec2(30, 40));
    EXPECT_EQ(Input::MouseDelta(), Vec2(0));
}

TEST_F(InputTest, APressRightAfterAReleaseHasAFrameOfItsOwn) {
    Input::Inject(MouseButtonEvent{.position = {10, 10}});
    RunFrames();
    Input::Inject(MouseButtonEvent{.down = false, .position = {10, 10}});
    Input::Inject(MouseButtonEvent{.position = {50, 50}});
    // Comes after the held-back press and has to wait with it. Otherwise the first frame would
    // show the pointer at (60, 50) while the release happened at (10, 10).
    Input::Inject(MouseMoveEvent{{60, 50}});
    RunFrames();
    EXPECT_FALSE(Input::Held(MouseButton::Left));
    EXPECT_EQ(Input::MousePosition(), Vec2(10, 10));
    RunFrames();
    EXPECT_TRUE(Input::Pressed(MouseButton::Left) && !Input::Released(MouseButton::Left));
    EXPECT_EQ(Input::MousePosition(), Vec2(60, 50));
}

TEST_F(InputTest, AKeyRemembersTheModifiersOfItsMomentAndARepeatIsNoPress) {
    Input::Inject(KeyEvent{.key = Key::LeftControl});
    Input::Inject(KeyEvent{.key = Key::V});
    Input::Inject(KeyEvent{.key = Key::LeftControl, .down = false});
    RunFrames();
    // V came while Control was down, so its event says so, although Control is up again by the end
    // of the frame.
    EXPECT_TRUE(std::get<KeyEvent>(Input::Events()[1]).control);
    EXPECT_FALSE(Input::ControlHeld());

    // V was not released, so it is still held. The repeat adds an event to the frame but no new
    // press.
    Input::Inject(KeyEvent{.key = Key::V, .repeat = true});
    RunFrames();
    EXPECT_TRUE(Input::Held(Key::V));
    EXPECT_FALSE(Input::Pressed(Key::V));
    EXPECT_EQ(Input::Events().size(), 1);
}

TEST_F(InputTest, ACompositionLastsUntilItsTextIsFinished) {
    Input::Inject(CompositionEvent{"Vie"});
    // The second frame brings no composition event, and the text must outlast it.
    RunFrames(2);
    EXPECT_EQ(Input::Composition(), "Vie");
    Input::Inject(TextEvent{"Việt"});
    Input::Inject(TextEvent{" Nam"});
    RunFrames();
    EXPECT_EQ(Input::TypedText(), "Việt Nam");
    EXPECT_EQ(Input::Composition(), "");
}

TEST_F(InputTest, QuickTapsShowEveryPhaseWithoutHoldingUpAnotherFinger) {
    using enum TouchPhase;
    // Finger 4 needs four frames: a new Began may not share one with the Ended before it, whereas
    // Moved is absorbed by the Ended that follows. Finger 9 is queued last but still begins in the
    // first frame.
    for (const TouchPhase phase : {Began, Ended, Began, Moved, Ended}) {
        Input::Inject(TouchEvent{.id = 4, .phase = phase});
    }
    Input::Inject(TouchEvent{.id = 9});
    using Fingers = std::vector<std::pair<int, TouchPhase>>;
    const Fingers frames[] = {{{4, Began}, {9, Began}},
                              {{4, Ended}, {9, Stationary}},
                              {{9, Stationary}, {4, Began}},
                              {{9, Stationary}, {4, Ended}},
                              {{9, Stationary}}};
    for (const Fingers& expected : frames) {
        RunFrames();
        Fingers seen;
        for (const Touch& touch : Input::Touches()) {
            seen.emplace_back(touch.id, touch.phase);
        }
        EXPECT_EQ(seen, expected);
    }
}

TEST_F(InputTest, TheWindowsEventsArriveInTheEnginesTerms) {
    Window::EnsureOffScreen();
    // Takes the place of the key on the board and the meaning the layout gives it, which may
    // differ.
    const auto key = [](SDL_Scancode place, SDL_Keycode code) {
        return SDL_Event{.key = {.type = SDL_KEYDOWN,
                                 .state = SDL_PRESSED,
                                 .keysym = {.scancode = place, .sym = code}}};
    };
    SDL_Event events[] = {
        {.motion = {.type = SDL_MOUSEMOTION, .x = 10, .y = 0}},
        {.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 3, .x = 0.5f, .y = 0.25f}},
        key(SDL_SCANCODE_Q, SDLK_a),
        key(SDL_SCANCODE_1, U'ă'),
        key(SDL_SCANCODE_F12, SDLK_F12),
        {.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_MINIMIZED}},
        {.tfinger = {.type = SDL_FINGERUP, .fingerId = 3}},
    };
    // Adds to SDL's own queue, from which PumpWindowEvents reads as it would for a real window.
    SDL_PeepEvents(events, std::size(events), SDL_ADDEVENT, 0, 0);
    PumpWindowEvents(*Window::Current());
    RunFrames();
    // SDL counts from the top, the engine from the bottom, and a mouse position means the middle
    // of its pixel. So x = 10 becomes 10.5, y = 0 becomes the height less 0.5, and the finger's
    // 0.25 becomes 0.75.
    EXPECT_EQ(Input::MousePosition(), Vec2(10.5f, Screen::Size().y - 0.5f));
    EXPECT_EQ(Input::Touches()[0].position, Screen::Size() * Vec2(0.5f, 0.75f));
    // The letter A goes by the layout, though the key sits at Q. The key typing ă stands for no
    // key of its own, so its place decides and it is Digit1.
    EXPECT_TRUE(Input::Pressed(Key::A) && Input::Pressed(Key::Digit1) && Input::Pressed(Key::F12));
    EXPECT_FALSE(Input::Pressed(Key::Q));
    EXPECT_TRUE(Application::IsPaused());
    Application::SetPaused(false);
}

TEST_F(InputTest, APressEndsWithTheFocusAndItsReleaseIsNone) {
    Window::EnsureOffScreen();
    const auto button = [](SDL_EventType type) {
        return SDL_Event{.button = {.type = type,
                                    .button = SDL_BUTTON_LEFT,
                                    .state = Uint8(type == SDL_MOUSEBUTTONDOWN)}};
    };
    SDL_Event events[] = {
        button(SDL_MOUSEBUTTONDOWN),
        {.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}},
        button(SDL_MOUSEBUTTONUP),
    };
    SDL_PeepEvents(events, std::size(events), SDL_ADDEVENT, 0, 0);
    PumpWindowEvents(*Window::Current());
    RunFrames();
    // The press and its cancellation share a frame. The release that arrives afterwards has no
    // press left to end and is dropped, which leaves two events.
    EXPECT_TRUE(Input::Pressed(MouseButton::Left) && Input::Canceled(MouseButton::Left));
    EXPECT_FALSE(Input::Released(MouseButton::Left));
    EXPECT_EQ(Input::Events().size(), 2);
    Application::SetFocus(true);
}

TEST_F(InputTest, ATouchEndsWithTheFocusAndTheFingersNextOneCounts) {
    using enum TouchPhase;
    Window::EnsureOffScreen();
    // The finger's number is left at zero throughout, so these are all about the same finger.
    const auto finger = [](SDL_EventType type) { return SDL_Event{.tfinger = {.type = type}}; };
    SDL_Event events[] = {
        finger(SDL_FINGERDOWN),
        {.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}},
        finger(SDL_FINGERMOTION),
        finger(SDL_FINGERUP),  // SDL tells of it when the finger comes again
        finger(SDL_FINGERDOWN),
    };
    SDL_PeepEvents(events, std::size(events), SDL_ADDEVENT, 0, 0);
    PumpWindowEvents(*Window::Current());
    // Losing the focus ends the touch. The motion and the late release that follow belong to the
    // canceled touch and must not show; the next press begins a new one.
    for (const TouchPhase expected : {Began, Canceled, Began, Stationary}) {
        RunFrames();
        // Stops the test before the next line would read from an empty list.
        ASSERT_EQ(Input::Touches().size(), 1);
        EXPECT_EQ(Input::Touches()[0].phase, expected);
    }
    Application::SetFocus(true);
}

}  // namespace
}  // namespace Orvessa
