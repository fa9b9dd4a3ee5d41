// Where widgets are seen on the screen, in pixels from the bottom left.
#pragma once

#include <optional>

#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// It is active, and its colour and its canvas groups leave more than a trace of it.
bool UsVisible(const Graphic& graphic);

/// None for a widget that stands in the world, or that is too small to be seen.
std::optional<Rect> UsScreenRect(const LayoutRect& rect);
/// It is a page, or the veil of a message.
bool CoversScreen(const LayoutRect& rect);
/// Of the glyphs, whatever the size of the label. None without any.
std::optional<Rect> UsTextRect(const Label& text);

}  // namespace Orvessa::Keepwright
