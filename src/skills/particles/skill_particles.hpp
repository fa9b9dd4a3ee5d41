// Draws skills with particle files, as "-zarnefknc" asks.
#pragma once

#include <optional>
#include <string_view>

#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright {

namespace ZARN_EfkNC {

/// One of the six first skills of the sects, with their part "sk1" on.
bool IsSectSkill1(std::string_view skillId);
/// By how many seconds the effect of such a skill precedes the release of its clip; 0 starts it
/// with the clip. Nothing for any other skill.
std::optional<float> SIG_LEAD(std::string_view skillId);

}  // namespace ZARN_EfkNC

namespace SkillParticles {

/// Between two points of the 2D view; false for a skill that has none.
bool Play(const HeroCast& cast, Vec3 from, Vec3 to);

/// The plain shot of a hero who throws darts.
bool DmDart(Handle<Node> hero, Vec3 target, float flight);

/// The water palm's older form, for the labs.
void PreviewNm96Old(Handle<Node> hero, Vec3 to);

}  // namespace SkillParticles
}  // namespace Orvessa::Keepwright
