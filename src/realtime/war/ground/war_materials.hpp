// What the ground and the water of a war map are painted with.
#pragma once

#include "engine/render/assets/material.hpp"

namespace Orvessa::Keepwright {

/// Towards the first sun that shines, or a usual one.
Vec4 SunDirection();

/// With `photographs`, pictures that begin with "kv_ph_" come before the usual ones, if there are
/// any, and their normal maps ("kv_ph_rock_n") give them relief.
Ref<Material> WarTerrainMaterial(bool photographs);
Ref<Material> WarWaterMaterial();

}  // namespace Orvessa::Keepwright
