// The sparks of a charge that strikes, and what it does to the ground.
#pragma once

#include "skills/spear/bursts.hpp"

namespace Orvessa::Keepwright::SpearSect {

/// A star and a glow. Both sizes run from birth to end.
void BurstFlash(Vec3 at, Vec2 star, Vec2 glow, Category cat);
/// Runs along the ground.
void ShockRing(Vec3 at, float life, float from, float to, float width);
/// Sparks fly off the tip; in full, the ground below breaks open.
void ChargeStrike(Vec3 tip, Vec3 dir, Vec3 ground, int lod);

}  // namespace Orvessa::Keepwright::SpearSect
