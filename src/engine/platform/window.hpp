#pragma once

#include <memory>
#include <stdexcept>
#include <string>

#include "engine/platform/screen.hpp"

struct SDL_Window;

namespace Orvessa {

class Bitmap;

struct WindowOptions {
    std::string title;
    int width = Screen::kDefaultWidth;  ///< in points
    int height = Screen::kDefaultHeight;
    bool headless = false;    ///< real OpenGL, but off screen
    bool fitsScreen = false;  ///< opens maximised if it would reach below a panel
};

/// There is no display or no OpenGL. The message is one line that a player can act on.
class WindowError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// The game's resizable window. Its OpenGL ES 3.0 context is current while it lives.
class Window {
public:
    /// Opens the window, sets `Screen`, and fills in the display and graphics facts.
    /// Throws `WindowError`.
    explicit Window(const WindowOptions& options);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    /// The open window, or null: then there is no OpenGL to draw with.
    static Window* Current();

    /// For tests and tools: opens an off-screen window that lasts as long as the process, unless
    /// a window is open already. It leaves `Screen` as it is, so draw into a target of your own.
    static void EnsureOffScreen();

    bool IsHeadless() const { return headless_; }

    /// What the desktop shows for the window.
    static void SetIcon(const Bitmap& picture);
    /// Whether the mouse's pointer is seen over the window.
    static void ShowPointer(bool shown);

    /// Shows what was drawn into the default framebuffer.
    void Present();
    /// True when `Present` will now wait for the display.
    bool SetVerticalSync(bool on);

    /// Brings `Screen` and the display facts up to date after a resize or a move.
    void Measure();

    /// From window points (origin top left) to screen pixels (origin bottom left), and back.
    Vec2 ToPixels(Vec2 point) const;
    Vec2 ToPoints(Vec2 pixel) const;

private:
    void Open(const WindowOptions& options);
    void Close();

    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    bool headless_ = false;
    float pixelsPerPoint_ = 1;
};

}  // namespace Orvessa
