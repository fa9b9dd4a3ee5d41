// The baskets, barrels and crop beds around a building.
#pragma once

#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

/// More with each level, by the site's type. `holder` stands at the city's origin.
void Decorate(const City& city, Handle<Node> holder, const Site& site, int level);

}  // namespace Orvessa::Keepwright
