// The pieces that the spear sect's blows are put together from.
#pragma once

#include "skills/spear/items.hpp"

namespace Orvessa::Keepwright::SpearSect {

/// A random direction within so many degrees of `d`; it strays further sideways than up and down.
Vec3 Cone(Vec3 d, float degrees);

/// Sparks where a spear strikes along `d`. `lod` is 0 for all of them, up to 2 for the fewest.
void ContactBurst(Vec3 at, Vec3 d, float strength, int lod);
/// A star that flashes up.
void StarFlash(Vec3 at, float life, float from, float to, Category cat = CAT_BURST);

// Both lie on the ground below the point.
void LightPool(Vec3 at, float size, float life, float alpha);
void Dust3(Vec3 at, float width, int count);

}  // namespace Orvessa::Keepwright::SpearSect
