/*
 * Turns SDL's button events into `Input` events and makes up for presses that go unreported after
 * a loss of focus. `OnFocusLost` moves what is held to `canceled_`; `FindMissedPresses` then polls
 * the real state of the buttons, and `OnButton` settles whatever event comes next. A button is in
 * `held_` or in `canceled_`, not in both.
 */
#include "engine/platform/mouse_buttons.hpp"

#include <SDL.h>

#include "engine/input/input.hpp"

namespace Orvessa {
namespace {

constexpr std::pair<std::uint32_t, MouseButton> kButtons[] = {
    {SDL_BUTTON_LMASK, MouseButton::Left},
    {SDL_BUTTON_RMASK, MouseButton::Right},
    {SDL_BUTTON_MMASK, MouseButton::Middle}};

/// `event` says what happened to those buttons.
void InjectFor(std::uint32_t buttons, MouseButtonEvent event) {
    for (const auto& [bit, button] : kButtons) {
        if ((buttons & bit) != 0) {
            event.button = button;
            Input::Inject(event);
        }
    }
}

Vec2 MouseNow(const Window& window) {
    int x = 0;
    int y = 0;
    SDL_GetMouseState(&x, &y);
    return MouseAt(window, x, y);
}

}  // namespace

Vec2 MouseAt(const Window& window, int x, int y) {
    return window.ToPixels(Vec2(x, y) + 0.5f);
}

void MouseButtons::OnButton(const Window& window, const SDL_MouseButtonEvent& event) {
    const std::uint32_t button = SDL_BUTTON(event.button);
    const Vec2 position = MouseAt(window, event.x, event.y);
    const bool isDown = event.state == SDL_PRESSED;
    // A release of a canceled button that was already seen up belongs to a press that went
    // unreported, so both are sent.
    const bool wasMissed = !isDown && (canceled_ & free_ & button) != 0;
    if (isDown || wasMissed) {
        InjectFor(button, {.down = true, .position = position});
    }
    // A canceled button not yet seen up has had its release already, from `OnFocusLost`.
    if (!isDown && (wasMissed || (canceled_ & button) == 0)) {
        InjectFor(button, {.down = false, .position = position});
    }
    held_ = isDown ? held_ | button : held_ & ~button;
    canceled_ &= ~button;
}

void MouseButtons::OnFocusLost(const Window& window) {
    InjectFor(held_, {.down = false, .position = MouseNow(window), .canceled = true});
    canceled_ |= std::exchange(held_, 0);
    free_ = 0;
}

void MouseButtons::FindMissedPresses(const Window& window) {
    if (canceled_ == 0) {
        return;
    }
    const std::uint32_t down = SDL_GetGlobalMouseState(nullptr, nullptr);
    if (SDL_GetMouseFocus() != nullptr) {
        // A button that has stayed down since the focus was lost is not in `free_`, so it makes no
        // new press.
        const std::uint32_t missed = canceled_ & free_ & down;
        InjectFor(missed, {.down = true, .position = MouseNow(window)});
        held_ |= missed;
        canceled_ &= ~missed;
    }
    free_ |= ~down;
}

}  // namespace Orvessa
