#pragma once

#include "engine/math/color.hpp"

namespace Orvessa::Keepwright {

/// The text of pages and notices. The hero's screens have the warmer `Palette::INK`.
inline constexpr Color kPageInk{0.95f, 0.91f, 0.82f, 1};

}  // namespace Orvessa::Keepwright
