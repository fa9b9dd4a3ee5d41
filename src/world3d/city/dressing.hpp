// Gives a site its model: the right stage, fitted and tinted, with props around it.
#pragma once

#include "launch/option.hpp"
#include "world3d/city/city.hpp"
#include "world3d/city/kit_library.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {

/// How a model of that row stands on the site at a level: it grows with it, and faces the door.
FitPlan SiteFit(const City& city, const AssetTable::Map& row, const Site& site, int level);

/// Ambient life is wanted, which also brings larger camps and more kinds of plant.
constexpr OnUnlessZero AmbientLifeOn{"-zarnlife"};

}  // namespace Orvessa::Keepwright
