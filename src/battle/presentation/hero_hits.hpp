// What shows where the player's hero strikes.
#pragma once

#include <cstdint>

namespace Orvessa::Keepwright::HeroHits {

/// Counts the skills that the combat HUD shows.
void Install();

/// The simulation's `heroHitCallback`.
void OnHeroHit(std::int64_t heroId, std::int64_t buildingId, float damage, int slot, float splash);

}  // namespace Orvessa::Keepwright::HeroHits
