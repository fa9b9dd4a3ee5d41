// The houses that nobody owns, which make a raided town look lived in.
#pragma once

#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

/// Each stands as near to the core as free, reachable ground allows, and by choice within the
/// walls.
void PlaceDecor(City& city);

}  // namespace Orvessa::Keepwright
