// The flat, painted square that the 3D town stands on.
#pragma once

#include "world3d/ground/ground_cache.hpp"
#include "world3d/mapping.hpp"

namespace Orvessa::Keepwright {

/// Makes "~ZARN_W3D_ground", with a skirt that carries its edge on to the end of the view.
Handle<Node> BuildGround(Handle<Node> sceneRoot, const WorldMapping& mapping,
                         const GroundLayout& layout, GroundCache& cache);

}  // namespace Orvessa::Keepwright
