/*
 * Opens the SDL window with its OpenGL ES context, closes it again, and converts between window
 * points and screen pixels. The constructor starts SDL's video, opens window and context, then the
 * `Gl` device, and at last measures; the destructor closes the device while the context is still
 * there. `Measure` passes the size on to `Screen` and the display's facts to `Platform()`.
 * `current` is the window that the static methods work on, and `EnsureOffScreen` makes a headless
 * one when there is none.
 */
#include "engine/platform/window.hpp"

#include <algorithm>
#include <string_view>

#include <SDL.h>
#include <epoxy/gl.h>
#include <fmt/format.h>

#include "engine/platform/platform_facts.hpp"
#include "engine/render/assets/bitmap.hpp"
#include "engine/render/gl/device.hpp"

#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
#endif

namespace Orvessa {
namespace {

constexpr int kSmallestWidth = 640;
constexpr int kSmallestHeight = 360;

Window* current = nullptr;

void StartVideo(bool headless) {
    // The hints come before the start of video, where some of them are read. They leave Ctrl+C to
    // the program, keep a touch from also arriving as a mouse event, pass on the click that gives
    // the window the focus, and let the screen saver run.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    if (headless) {
        // The override beats an `SDL_VIDEODRIVER` in the environment, which a plain hint would
        // not.
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    }
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        throw WindowError(
            fmt::format("there is no display ({}); --headless runs without one", SDL_GetError()));
    }
}

/// With no display SDL falls back on a driver that shows nothing, which would look like a hang.
bool NobodyCanSee() {
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver == "offscreen" || driver == "dummy";
}

void AskForOpenGlEs3() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    for (const SDL_GLattr channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE}) {
        SDL_GL_SetAttribute(channel, 8);
    }
    // The renderer draws into a target of its own and only copies the picture here.
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
}

/// Whether the desktop's panels leave room for a window in the middle of the screen, and for the
/// title bar that pushes it down.
bool FitsScreen(const WindowOptions& options) {
    constexpr int kTitleBar = 40;
    SDL_Rect screen{};
    SDL_Rect room{};
    if (SDL_GetDisplayBounds(0, &screen) != 0 || SDL_GetDisplayUsableBounds(0, &room) != 0) {
        return true;
    }
    // On a screen 1080 high with a panel of 40 at the bottom, a height of 720 spans 180 to 940 and
    // fits. A height of 1000 spans 40 to 1080, past the 1040 that are free.
    const int top = screen.y + (screen.h - options.height) / 2;
    const int bottom = top + kTitleBar + options.height;
    return options.width <= room.w && top >= room.y && bottom <= room.y + room.h;
}

std::string DriverText(GLenum name) {
    const GLubyte* text = glGetString(name);
    return text != nullptr ? reinterpret_cast<const char*>(text) : "";
}

}  // namespace

Window::Window(const WindowOptions& options) : headless_(options.headless) {
    StartVideo(headless_);
    try {
        Open(options);
    } catch (const WindowError&) {
        // The destructor does not run for a constructor that throws.
        Close();
        throw;
    }
    current = this;
    Gl::OpenDevice();
    Platform().graphicsVersion = DriverText(GL_VERSION);
    Platform().graphicsDevice = DriverText(GL_RENDERER);
    Platform().touchScreen = SDL_GetNumTouchDevices() > 0;
    Platform().wayland = std::string_view(SDL_GetCurrentVideoDriver()) == "wayland";
    // SDL 2 turns text input on with video where there is no keyboard on the screen.
    SDL_StopTextInput();
    Measure();
}

Window::~Window() {
    Gl::CloseDevice();
#if __has_feature(address_sanitizer)
    // In place of the check at exit: once the driver is unloaded, its leaks look like ours.
    __lsan_do_leak_check();
#endif
    Close();
    current = nullptr;
}

void Window::Open(const WindowOptions& options) {
    if (!headless_ && NobodyCanSee()) {
        throw WindowError("there is no display; --headless runs without one");
    }
    AskForOpenGlEs3();
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    if (options.fitsScreen && !headless_ && !FitsScreen(options)) {
        flags |= SDL_WINDOW_MAXIMIZED;
    }
    window_ = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED,
                               SDL_WINDOWPOS_CENTERED, options.width, options.height, flags);
    context_ = window_ != nullptr ? SDL_GL_CreateContext(window_) : nullptr;
    // Also reached when there is no window, so one message covers both failures.
    if (context_ == nullptr) {
        throw WindowError(
            fmt::format("OpenGL ES 3.0 is not available ({}); without the graphics card: "
                        "LIBGL_ALWAYS_SOFTWARE=1 ./play",
                        SDL_GetError()));
    }
    // A smaller size that was asked for lowers the limit: 320 x 200 stays as it is, instead of
    // growing to 640 x 360.
    SDL_SetWindowMinimumSize(window_, std::min(kSmallestWidth, options.width),
                             std::min(kSmallestHeight, options.height));
}

void Window::Close() {
    // Either may be null after a failed `Open`. The context goes before its window.
    if (context_ != nullptr) {
        SDL_GL_DeleteContext(context_);
    }
    if (window_ != nullptr) {
        SDL_DestroyWindow(window_);
    }
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Window* Window::Current() {
    return current;
}

void Window::EnsureOffScreen() {
    if (current == nullptr) {
        // Never closed: by the time statics are destroyed, the driver may be gone.
        [[maybe_unused]] static Window* const lasting =
            new Window({.width = Screen::Width(), .height = Screen::Height(), .headless = true});
    }
}

void Window::SetIcon(const Bitmap& picture) {
    const int width = picture.Width();
    const int height = picture.Height();
    Bitmap fromTheTop(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // The rows change their order, as SDL wants the top one first: with 64 rows, row 0
            // takes row 63.
            fromTheTop.At(x, y) = picture.At(x, height - 1 - y);
        }
    }
    // The surface borrows these pixels, so it has to be freed before `fromTheTop` ends.
    SDL_Surface* const icon = SDL_CreateRGBSurfaceWithFormatFrom(
        fromTheTop.Pixels().data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    if (current != nullptr && icon != nullptr) {
        SDL_SetWindowIcon(current->window_, icon);
    }
    SDL_FreeSurface(icon);
}

void Window::ShowPointer(bool shown) {
    SDL_ShowCursor(shown ? SDL_ENABLE : SDL_DISABLE);
}

void Window::Present() {
    if (!headless_) {
        SDL_GL_SwapWindow(window_);
    }
}

bool Window::SetVerticalSync(bool on) {
    // True only when the wait is now on: switching it off gives false even when that works.
    return !headless_ && SDL_GL_SetSwapInterval(on ? 1 : 0) == 0 && on;
}

void Window::Measure() {
    glm::ivec2 points{};
    glm::ivec2 pixels{};
    SDL_GetWindowSize(window_, &points.x, &points.y);
    SDL_GL_GetDrawableSize(window_, &pixels.x, &pixels.y);
    // 2560 pixels over 1280 points give 2. A width of 0 counts as 1, against a division by zero.
    pixelsPerPoint_ = static_cast<float>(pixels.x) / static_cast<float>(std::max(1, points.x));

    PlatformFacts& facts = Platform();
    const int display = SDL_GetWindowDisplayIndex(window_);
    SDL_DisplayMode mode{};
    if (SDL_GetCurrentDisplayMode(display, &mode) == 0) {
        facts.displayWidth = mode.w;
        facts.displayHeight = mode.h;
        facts.displayRate = mode.refresh_rate;
    }
    if (float dpi = 0; SDL_GetDisplayDPI(display, nullptr, &dpi, nullptr) == 0 && dpi > 0) {
        facts.dpi = dpi;
    }
    facts.fullScreen = (SDL_GetWindowFlags(window_) & SDL_WINDOW_FULLSCREEN) != 0;
    // Last, because it may raise `resized`: listeners then find the scale and the facts up to
    // date.
    Screen::SetSize(pixels.x, pixels.y);
}

Vec2 Window::ToPixels(Vec2 point) const {
    // Points count down from the top and pixels up from the bottom. With a scale of 2 and a height
    // of 1440, (100, 50) becomes (200, 1340); `ToPoints` leads back.
    return {point.x * pixelsPerPoint_, Screen::Size().y - point.y * pixelsPerPoint_};
}

Vec2 Window::ToPoints(Vec2 pixel) const {
    return Vec2{pixel.x, Screen::Size().y - pixel.y} / pixelsPerPoint_;
}

}  // namespace Orvessa

/// Read by the leak checker of the sanitize preset. Mesa's software driver keeps a little memory
/// from each shader that it has to compile, D-Bus from an input method's answer, and the font
/// library its configuration.
extern "C" const char* __lsan_default_suppressions() {
    // Each entry drops the leaks whose call stack passes through that library.
    return "leak:swrast_dri.so\nleak:libdbus-1.so\nleak:libfontconfig.so\n";
}
