// The skills of the hero and of defending masters, drawn from frame sets.
#pragma once

#include <cstdint>
#include <string>

#include "engine/math/vectors.hpp"

namespace Orvessa::Keepwright::SkillSprites {

/// The effect key of the player's first skill, or the plain blade's.
std::string SkillEffect();
/// The action that goes with an effect key among the player's skills; else empty.
std::string SkillAnim(const std::string& effect);

/// The key's cast, flight and impact. `splash` is in cells.
void Play(const std::string& effect, Vec3 from, Vec3 to, float splash);

/// The simulation's `masterSkillCallback`.
void OnMasterSkill(std::int64_t buildingId, std::int64_t unitId, float splash, int slot);

}  // namespace Orvessa::Keepwright::SkillSprites
