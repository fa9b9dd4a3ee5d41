// Soft blobs under buildings and plants: the cheap stand-in for planar shadows.
#pragma once

#include "world3d/city/city.hpp"

namespace Orvessa::Keepwright {

/// Shared with whatever else wants a blob. Null without its shader.
Ref<Material> ShadowMat();

/// One mesh for the whole city.
void BuildShadows(City& city);

}  // namespace Orvessa::Keepwright
