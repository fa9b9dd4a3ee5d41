// Soft blobs under buildings and plants: the cheap stand-in for planar shadows.
#pragma once

#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

/// Where the blobs lie from what casts them, in cells.
inline constexpr Vec2 ShadowDir{-0.57f, 0.82f};

/// Shared with whatever else wants a blob. Null without its shader.
Ref<Material> ShadowMat();

/// One mesh for the whole city.
void BuildShadows(City& city);

}  // namespace Orvessa::Keepwright
