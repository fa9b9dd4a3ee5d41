// Draws skills with particle files, as "-zarnefknc" asks.
#pragma once

#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright::SkillParticles {

/// Between two points of the 2D view; false for a skill that has none.
bool Play(const HeroCast& cast, Vec3 from, Vec3 to);

/// The plain shot of a hero who throws darts.
bool DmDart(Handle<Node> hero, Vec3 target, float flight);

/// The water palm's older form, for the labs.
void PreviewNm96Old(Handle<Node> hero, Vec3 to);

}  // namespace Orvessa::Keepwright::SkillParticles
