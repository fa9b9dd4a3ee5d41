// The gates in a town's walls.
#pragma once

#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

/// Lays one gate across each group of gate cells that touch, and lists it as a site.
void BuildGates(City& city);

}  // namespace Orvessa::Keepwright
