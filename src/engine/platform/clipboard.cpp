/*
 * Reads and writes the clipboard through SDL while a window exists, and otherwise a string of this
 * file; the two are never synchronised.
 */
#include "engine/platform/clipboard.hpp"

#include <memory>

#include <SDL.h>

#include "engine/platform/window.hpp"

namespace Orvessa {
namespace {

std::string ownText;

}  // namespace

std::string Clipboard::Text() {
    if (Window::Current() == nullptr) {
        return ownText;
    }
    // SDL hands over this buffer, which must go back through SDL_free.
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
    return text ? text.get() : "";
}

void Clipboard::SetText(const std::string& text) {
    if (Window::Current() == nullptr) {
        ownText = text;
    } else {
        SDL_SetClipboardText(text.c_str());
    }
}

}  // namespace Orvessa
