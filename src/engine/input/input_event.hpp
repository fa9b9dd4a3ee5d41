#pragma once

#include <cstdint>
#include <string>
#include <variant>

#include "engine/input/key.hpp"
#include "engine/math/vectors.hpp"

namespace Orvessa {

enum class MouseButton : std::uint8_t { Left, Right, Middle, Count };

/// `Stationary` is a state of a held finger and never an event.
enum class TouchPhase : std::uint8_t { Began, Moved, Stationary, Ended, Canceled };

// Positions are screen pixels from the bottom left.

struct MouseMoveEvent {
    Vec2 position{};
};

struct MouseButtonEvent {
    MouseButton button = MouseButton::Left;
    bool down = true;
    Vec2 position{};
};

struct WheelEvent {
    Vec2 notches{};  ///< y is positive away from the player, x to the right
};

struct KeyEvent {
    Key key = Key::Space;
    bool down = true;
    bool repeat = false;  ///< the system repeats a held key
    bool shift = false;   ///< `Input` fills in the modifiers that were held at that moment
    bool control = false;
};

/// Finished text, in UTF-8. It replaces whatever was being composed.
struct TextEvent {
    std::string text;
};

/// Text that an input method is still working on. Empty text ends the composition.
struct CompositionEvent {
    std::string text;
};

struct TouchEvent {
    int id = 0;  ///< the same from a finger's first event to its last
    TouchPhase phase = TouchPhase::Began;
    Vec2 position{};
};

/// One thing that a player did with mouse, keyboard or finger.
using InputEvent = std::variant<MouseMoveEvent, MouseButtonEvent, WheelEvent, KeyEvent, TextEvent,
                                CompositionEvent, TouchEvent>;

}  // namespace Orvessa
