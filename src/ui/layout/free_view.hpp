// Keeps what floats over the town clear of the screens above it.
#pragma once

#include <optional>

#include "engine/math/rect.hpp"

namespace Orvessa::Keepwright {

/// Whether the place, in screen pixels, is wholly in the safe area and under no widget. Veils and
/// vignettes do not count.
bool IsInFreeView(const Rect& place);
/// Whether a widget covers any of it. It may reach beyond the safe area.
bool IsUnderWidget(const Rect& place);

/// The shortest way up, down or to a side that brings the place there. None if it is longer than
/// `farthest` in either direction.
std::optional<Vec2> WayIntoFreeView(const Rect& place, Vec2 farthest);

}  // namespace Orvessa::Keepwright
