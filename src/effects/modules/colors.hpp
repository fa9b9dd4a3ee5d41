// Colours that several modules share, whatever the profile's palette.
#pragma once

#include "engine/math/color.hpp"

namespace Orvessa::Keepwright {

inline constexpr Color kSteel{0.86f, 0.9f, 0.98f, 1};

}  // namespace Orvessa::Keepwright
