// The skills that are drawn with particle files, and the option that picks them.
#pragma once

#include <string_view>

#include "core/hook.hpp"
#include "skills/hero_skills.hpp"

namespace Orvessa::Keepwright::ZARN_EfkNC {

/// "-zarnefknc" lists the part, or is "all", which leaves out "edge" and "water".
bool On(std::string_view part);
/// One of the six first skills of the sects, with their part on.
bool IsSectSkill1(std::string_view skillId);

/// Plays a skill's particles between two points of the 2D view; false for one that has none.
inline Hook<bool(const HeroCast& cast, Vec3 from, Vec3 to)> playParticles{"skills.playParticles"};

}  // namespace Orvessa::Keepwright::ZARN_EfkNC
