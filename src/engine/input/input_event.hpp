#pragma once

#include <cstdint>
#include <string>
#include <variant>

#include "engine/math/vectors.hpp"

namespace Orvessa {

/// The keys that the game can tell apart. Letters, digits and function keys each form an unbroken
/// run, so `Key::Digit1 + n` works.
// clang-format off
enum class Key : std::uint8_t {
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Left, Right, Up, Down, Home, End, PageUp, PageDown,
    Space, Enter, Escape, Tab, Backspace, Delete, Insert,
    Minus, Equals, LeftBracket, RightBracket, Backslash, Semicolon, Quote, Backquote,
    Comma, Period, Slash,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt,
    Count
};
// clang-format on

/// The key `steps` places after `first` in its run.
constexpr Key operator+(Key first, int steps) {
    return static_cast<Key>(static_cast<int>(first) + steps);
}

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
    bool canceled = false;  ///< see `Input::Canceled`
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
