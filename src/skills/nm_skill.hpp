// Who draws a cast of the player's hero, and who has drawn a blow.
#pragma once

#include "effects/numbers/held_numbers.hpp"
#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright {

namespace ZARN_EfkNC {

/// True when one of the 3D effects has taken it.
bool NmSkill(const HeroCast& cast);

/// Keeps the numbers of the water palm back until it strikes.
NumberHolder WaterPalmNumbers();

}  // namespace ZARN_EfkNC

namespace Skills {

/// Who has already drawn the skill that a blow belongs to.
SkillLayer TakeHit(const HeroHit& hit);

}  // namespace Skills

}  // namespace Orvessa::Keepwright
