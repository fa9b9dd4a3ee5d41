#pragma once

#include <cstdint>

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

}  // namespace Orvessa
