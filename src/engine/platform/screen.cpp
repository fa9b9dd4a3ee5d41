/*
 * Keeps the size of the drawing surface and raises `resized` when it really changes. `SafeArea`
 * subtracts the insets that `Platform()` holds at the time of the call.
 */
#include "engine/platform/screen.hpp"

#include <algorithm>

#include "engine/platform/platform_facts.hpp"

namespace Orvessa {
namespace {

glm::ivec2 pixels{Screen::kDefaultWidth, Screen::kDefaultHeight};

}  // namespace

int Screen::Width() {
    return pixels.x;
}

int Screen::Height() {
    return pixels.y;
}

Vec2 Screen::Size() {
    return Vec2(pixels);
}

Rect Screen::SafeArea() {
    const ScreenInsets& insets = Platform().safeInsets;
    return {.x = insets.left,
            .y = insets.bottom,
            .width = std::max(0.0f, Size().x - insets.left - insets.right),
            .height = std::max(0.0f, Size().y - insets.bottom - insets.top)};
}

void Screen::SetSize(int width, int height) {
    const glm::ivec2 wanted{std::max(1, width), std::max(1, height)};
    if (wanted != pixels) {
        // Stored before the signal, so listeners read the new size.
        pixels = wanted;
        resized.Raise();
    }
}

}  // namespace Orvessa
