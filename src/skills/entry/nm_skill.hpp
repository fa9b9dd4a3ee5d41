// Who draws a cast of the player's hero.
#pragma once

#include "effects/numbers/held_numbers.hpp"
#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright::ZARN_EfkNC {

/// True when one of the 3D effects has taken it.
bool NmSkill(const HeroCast& cast);

/// Keeps the numbers of the water palm back until it strikes.
NumberHolder WaterPalmNumbers();

}  // namespace Orvessa::Keepwright::ZARN_EfkNC
