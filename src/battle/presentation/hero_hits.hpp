// What shows where heroes and masters strike.
#pragma once

#include <cstdint>

namespace Orvessa::Keepwright {

/// The blows and skills of the player's hero.
namespace HeroHits {

/// Counts the skills that the combat HUD shows.
void Install();

/// The simulation's `heroHitCallback`.
void OnHeroHit(std::int64_t heroId, std::int64_t buildingId, float damage, int slot, float splash);

}  // namespace HeroHits

/// The skills of the hero and of defending masters, drawn from frame sets.
namespace SkillSprites {

/// The simulation's `masterSkillCallback`.
void OnMasterSkill(std::int64_t buildingId, std::int64_t unitId, float splash, int slot);

}  // namespace SkillSprites

}  // namespace Orvessa::Keepwright
