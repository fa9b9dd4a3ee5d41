/*
 * Turns queued SDL events into calls on `Input`, `Window`, `Application` and the mouse button
 * tracker. `PumpWindowEvents` passes each event to `OnEvent`, which sorts by type and leaves
 * windows, keys and fingers to `OnWindow`, `OnKey` and `OnFinger`. `mouseButtons` and `touches`
 * outlive a call, since a press and its release can arrive in different frames, and both are told
 * when the window loses focus. No lock guards them, so pumping belongs on one thread.
 */
#include "engine/platform/window_events.hpp"

#include <array>
#include <map>
#include <optional>
#include <utility>

#include <SDL.h>

#include "engine/input/input.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/input_method.hpp"
#include "engine/platform/mouse_buttons.hpp"

namespace Orvessa {
namespace {

/// Keys whose codes follow one another, in SDL as in `Key`.
struct KeyRun {
    SDL_Keycode code = SDLK_UNKNOWN;
    Key key = Key::A;
    // The default lets an entry for a single key leave it out.
    int length = 1;
};

// Two codes may lead to one `Key`, as both Enter keys do. A run needs its keys in the same
// unbroken order in `Key` as in SDL, because `KeyOf` only adds an offset.
constexpr auto kKeyRuns = std::to_array<KeyRun>({
    {.code = SDLK_a, .key = Key::A, .length = 26},
    {.code = SDLK_0, .key = Key::Digit0, .length = 10},
    {.code = SDLK_F1, .key = Key::F1, .length = 12},
    {SDLK_LEFT, Key::Left},
    {SDLK_RIGHT, Key::Right},
    {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},
    {SDLK_HOME, Key::Home},
    {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp},
    {SDLK_PAGEDOWN, Key::PageDown},
    {SDLK_SPACE, Key::Space},
    {SDLK_RETURN, Key::Enter},
    {SDLK_KP_ENTER, Key::Enter},
    {SDLK_ESCAPE, Key::Escape},
    {SDLK_AC_BACK, Key::Escape},
    {SDLK_TAB, Key::Tab},
    {SDLK_BACKSPACE, Key::Backspace},
    {SDLK_DELETE, Key::Delete},
    {SDLK_INSERT, Key::Insert},
    {SDLK_MINUS, Key::Minus},
    {SDLK_EQUALS, Key::Equals},
    {SDLK_LEFTBRACKET, Key::LeftBracket},
    {SDLK_RIGHTBRACKET, Key::RightBracket},
    {SDLK_BACKSLASH, Key::Backslash},
    {SDLK_SEMICOLON, Key::Semicolon},
    {SDLK_QUOTE, Key::Quote},
    {SDLK_BACKQUOTE, Key::Backquote},
    {SDLK_COMMA, Key::Comma},
    {SDLK_PERIOD, Key::Period},
    {SDLK_SLASH, Key::Slash},
    {SDLK_LSHIFT, Key::LeftShift},
    {SDLK_RSHIFT, Key::RightShift},
    {SDLK_LCTRL, Key::LeftControl},
    {SDLK_RCTRL, Key::RightControl},
    {SDLK_LALT, Key::LeftAlt},
    {SDLK_RALT, Key::RightAlt},
});

// Goes by the key's code first, so that a letter follows the user's layout, and by its place on
// the keyboard only if no run holds the code. With `SDLK_c` the offset from `SDLK_a` is 2, which
// gives `Key::A + 2`.
std::optional<Key> KeyOf(const SDL_Keysym& symbol) {
    for (const KeyRun& run : kKeyRuns) {
        if (symbol.sym >= run.code && symbol.sym < run.code + run.length) {
            return run.key + (symbol.sym - run.code);
        }
    }
    // A Vietnamese or Persian layout puts its own letters on these keys: go by their place.
    if (symbol.scancode >= SDL_SCANCODE_A && symbol.scancode <= SDL_SCANCODE_Z) {
        return Key::A + (symbol.scancode - SDL_SCANCODE_A);
    }
    // SDL numbers these places 1 to 9 and then 0, hence the remainder: keypad 1 gives (0 + 1) % 10
    // = 1, and keypad 0 gives (9 + 1) % 10 = 0.
    if (symbol.scancode >= SDL_SCANCODE_KP_1 && symbol.scancode <= SDL_SCANCODE_KP_0) {
        return Key::Digit0 + (symbol.scancode - SDL_SCANCODE_KP_1 + 1) % 10;
    }
    // The digit row has the same order. A French layout types "&" on the first of these keys
    // without Shift; no run has that code, so it still counts as `Digit1`.
    if (symbol.scancode >= SDL_SCANCODE_1 && symbol.scancode <= SDL_SCANCODE_0) {
        return Key::Digit0 + (symbol.scancode - SDL_SCANCODE_1 + 1) % 10;
    }
    return std::nullopt;
}

// A key that `KeyOf` does not know is dropped without a word.
void OnKey(const SDL_KeyboardEvent& event) {
    if (const std::optional<Key> key = KeyOf(event.keysym)) {
        Input::Inject(
            KeyEvent{.key = *key, .down = event.state == SDL_PRESSED, .repeat = event.repeat != 0});
    }
}

MouseButtons mouseButtons;

/// The latest of each finger that is down.
std::map<int, TouchEvent> touches;

void OnFinger(const SDL_TouchFingerEvent& event, TouchPhase phase) {
    const int id = static_cast<int>(event.fingerId);
    if (phase != TouchPhase::Began && !touches.contains(id)) {
        return;  // its touch was canceled
    }
    // SDL gives fingers as shares of the window, from 0 to 1 with y downwards. On a screen of 800
    // by 600, a finger at (0.25, 0.1) lands at (200, 540).
    const TouchEvent touch{
        .id = id, .phase = phase, .position = Vec2(event.x, 1 - event.y) * Screen::Size()};
    touches[id] = touch;
    // The map holds only fingers that are down; `touch` is a copy, so the end is still reported
    // below.
    if (phase == TouchPhase::Ended) {
        touches.erase(id);
    }
    Input::Inject(touch);
}

/// On Wayland, SDL does not tell when the system takes a touch for itself, say for a gesture that
/// leads to another window.
void CancelTouches() {
    // The map is emptied first, so a later move or lift of these fingers is ignored by `OnFinger`
    // until they touch down anew. Each is canceled at its last known position.
    for (auto& [id, touch] : std::exchange(touches, {})) {
        touch.phase = TouchPhase::Canceled;
        Input::Inject(touch);
    }
}

void OnWindow(Window& window, const SDL_WindowEvent& event) {
    switch (event.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
        case SDL_WINDOWEVENT_DISPLAY_CHANGED:
            return window.Measure();
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return Application::SetFocus(true);
        case SDL_WINDOWEVENT_FOCUS_LOST:
            // Buttons and touches are dealt with before the application hears that it lost the
            // focus.
            mouseButtons.OnFocusLost(window);
            CancelTouches();
            return Application::SetFocus(false);
        case SDL_WINDOWEVENT_MINIMIZED:
            return Application::SetPaused(true);
        case SDL_WINDOWEVENT_MAXIMIZED:
        case SDL_WINDOWEVENT_RESTORED:
            return Application::SetPaused(false);
        default:
            return;
    }
}

void OnEvent(Window& window, const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT:
            return Application::Quit();
        case SDL_WINDOWEVENT:
            return OnWindow(window, event.window);
        case SDL_APP_WILLENTERBACKGROUND:
            return Application::SetPaused(true);
        case SDL_APP_DIDENTERFOREGROUND:
            return Application::SetPaused(false);
        case SDL_APP_LOWMEMORY:
            return Application::lowMemory.Raise();
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            return OnKey(event.key);
        case SDL_TEXTINPUT:
            return Input::Inject(TextEvent{event.text.text});
        case SDL_TEXTEDITING:
            return Input::Inject(CompositionEvent{event.edit.text});
        case SDL_TEXTEDITING_EXT:
            Input::Inject(CompositionEvent{event.editExt.text});
            // SDL allocates the text of this long form and leaves it to the receiver to free, so
            // this must come after the text was handed on. The short form above keeps its text
            // inside the event.
            return SDL_free(event.editExt.text);
        case SDL_MOUSEMOTION:
            return Input::Inject(MouseMoveEvent{MouseAt(window, event.motion.x, event.motion.y)});
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            return mouseButtons.OnButton(window, event.button);
        case SDL_MOUSEWHEEL:
            return Input::Inject(WheelEvent{Vec2(event.wheel.preciseX, event.wheel.preciseY)});
        case SDL_FINGERDOWN:
            return OnFinger(event.tfinger, TouchPhase::Began);
        case SDL_FINGERMOTION:
            return OnFinger(event.tfinger, TouchPhase::Moved);
        case SDL_FINGERUP:
            return OnFinger(event.tfinger, TouchPhase::Ended);
        default:
            return;
    }
}

}  // namespace

void PumpWindowEvents(Window& window) {
    for (const SDL_Event& event : InputMethod::TakeEvents()) {
        OnEvent(window, event);
    }
    // Runs once the whole queue is handled, so that presses which did arrive as events are already
    // known.
    mouseButtons.FindMissedPresses(window);
}

}  // namespace Orvessa
