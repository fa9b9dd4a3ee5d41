#pragma once

#include <cstdint>

#include "engine/platform/window.hpp"

struct SDL_MouseButtonEvent;

namespace Orvessa {

/// The middle of a point of the window, which is inside the screen on every edge.
Vec2 MouseAt(const Window& window, int x, int y);

/// Hands the mouse's buttons to `Input`. A press ends when the window loses the focus, as canceled:
/// the button may be let go over another window, and SDL does not hear of it there. It then takes
/// the next press for the old one, and keeps it to itself.
class MouseButtons {
public:
    void OnButton(const Window& window, const SDL_MouseButtonEvent& event);
    void OnFocusLost(const Window& window);
    /// Once a frame, after its events.
    void FindMissedPresses(const Window& window);

private:
    // Sets of buttons, as SDL writes them.
    std::uint32_t held_ = 0;
    std::uint32_t canceled_ = 0;  ///< and held, as far as SDL knows
    std::uint32_t free_ = 0;      ///< of those, the ones that have been seen up
};

}  // namespace Orvessa
