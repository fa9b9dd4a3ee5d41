#pragma once

#include <span>
#include <string>

#include "engine/input/input_event.hpp"

namespace Orvessa {

/// A finger on the screen, from the frame it lands to the frame it lifts.
struct Touch {
    int id = 0;
    TouchPhase phase = TouchPhase::Began;
    Vec2 position{};
    Vec2 delta{};  ///< since the last frame

    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }
};

/// The state of mouse, keys and fingers, fixed for the length of a frame. The window and the
/// tests feed it in the same way, through `Inject`.
class Input {
public:
    /// In screen pixels from the bottom left.
    static Vec2 MousePosition();
    /// Where the left button went down in this frame, or else where it went up. On a slow machine
    /// the mouse may be elsewhere by now.
    static Vec2 ClickPosition();
    /// The other way round: where it went up, if it did both.
    static Vec2 ReleasePosition();
    static Vec2 MouseDelta();
    /// Notches turned in this frame; y is positive away from the player.
    static Vec2 Wheel();

    /// After a press and release inside one frame, both `Pressed` and `Released` are true. A mouse
    /// button's next press comes in the next frame.
    static bool Held(MouseButton button);
    static bool Pressed(MouseButton button);
    static bool Released(MouseButton button);
    /// The press has ended without the player's letting go, as when he changes to another window.
    /// He wants nothing of it, and `Released` is false.
    static bool Canceled(MouseButton button);
    static bool Held(Key key);
    static bool Pressed(Key key);
    static bool Released(Key key);
    static bool ShiftHeld();
    static bool ControlHeld();

    /// In the order they landed. A tap shorter than a frame begins in one and ends in the next.
    static std::span<const Touch> Touches();
    /// The left button or a finger is down. Whoever replaces buttons waits for the end of a press:
    /// a button that goes meanwhile would not click, or another would take its place.
    static bool IsPointerDown();

    /// The text finished in this frame, and the text an input method is still composing.
    static const std::string& TypedText();
    static const std::string& Composition();

    /// This frame's events in the order they happened, for readers to whom the order matters.
    static std::span<const InputEvent> Events();

    /// Queues an event for the next frame.
    static void Inject(InputEvent event);
    /// Each queues a press and its release.
    static void InjectClick(Vec2 position, MouseButton button = MouseButton::Left);
    static void InjectKeyStroke(Key key);

    /// The first stage of a frame: makes the queued events the present ones.
    static void BeginFrame();
    /// Forgets everything held and queued.
    static void Reset();
};

}  // namespace Orvessa
