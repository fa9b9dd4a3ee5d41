/*
 * Switches the system's text input on and off for a field and remembers the layout asked for.
 * Without a window the SDL and input method calls are skipped, but the active flag and the layout
 * still follow `Begin` and `End`.
 */
#include "engine/input/text_entry.hpp"

#include <SDL.h>

#include "core/numbers.hpp"
#include "engine/input/input.hpp"
#include "engine/platform/input_method.hpp"
#include "engine/platform/window.hpp"

namespace Orvessa {
namespace {

bool active = false;
KeyboardLayout layoutAsked = KeyboardLayout::Default;

// The field's y grows upwards while SDL's rectangle starts at its top left corner, so the corners
// are converted separately and the size is taken from their difference.
void PlaceCandidates(const Window& window, const Rect& field) {
    const Vec2 topLeft = window.ToPoints({field.x, field.Top()});
    const Vec2 bottomRight = window.ToPoints({field.Right(), field.y});
    const SDL_Rect area{.x = ToInt(topLeft.x),
                        .y = ToInt(topLeft.y),
                        .w = ToInt(bottomRight.x - topLeft.x),
                        .h = ToInt(bottomRight.y - topLeft.y)};
    SDL_SetTextInputRect(&area);
}

}  // namespace

void TextEntry::Begin(const Rect& field, KeyboardLayout layout) {
    layoutAsked = layout;
    if (const Window* window = Window::Current()) {
        PlaceCandidates(*window, field);
        // A further `Begin` while active moves the rectangle without starting SDL's input again.
        if (!active) {
            SDL_StartTextInput();
            InputMethod::KeepAway(layout == KeyboardLayout::Ascii);
        }
    }
    active = true;
}

void TextEntry::End() {
    active = false;
    if (Window::Current() != nullptr) {
        InputMethod::KeepAway(false);
        InputMethod::LeaveWord();
        SDL_StopTextInput();
    }
    // `Input` keeps a composition from frame to frame, so an unfinished one would linger; the
    // empty event clears it when the next frame begins.
    if (!Input::Composition().empty()) {
        Input::Inject(CompositionEvent{});
    }
}

bool TextEntry::IsActive() {
    return active;
}

KeyboardLayout TextEntry::Layout() {
    return layoutAsked;
}

}  // namespace Orvessa
