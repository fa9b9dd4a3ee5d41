// Shows a battle's damage on the buildings.
#pragma once

#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

/// Steps each building's fire, darkens those at half health, and collapses the fallen for good.
void ShowDamage(City& city);

}  // namespace Orvessa::Keepwright
