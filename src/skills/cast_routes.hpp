// Which of the ways to draw a skill of the player's hero takes a cast, and who has drawn a blow.
#pragma once

#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright {

namespace ZARN_EfkNC {

/// Draws a cast of any sect: with its signature, its special effect or particle files. False when
/// none of them has it, and its profile is to show it.
bool NmSkill(const HeroCast& cast);

}  // namespace ZARN_EfkNC

namespace Skills {

/// A skill of the player's strikes now. Gives who has drawn it, whatever it hits, and sees to it
/// that no blade shows that blow again.
SkillLayer TakeBlow();

}  // namespace Skills

}  // namespace Orvessa::Keepwright
