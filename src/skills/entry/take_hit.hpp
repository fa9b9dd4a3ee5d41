#pragma once

#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright::Skills {

/// Who has already drawn the skill that a blow belongs to.
SkillLayer TakeHit(const HeroHit& hit);

}  // namespace Orvessa::Keepwright::Skills
