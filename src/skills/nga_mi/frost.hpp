// The ground remembers how wet it is. Frost shoots up from it, stands for a while and melts.
#pragma once

#include "world3d/hooks.hpp"

namespace Orvessa::Keepwright::Skills {

/// Water wets the ground, ice freezes what is wet, and fire dries it. The radius is in metres.
void RndSurfaceEvent(WorldImpact::El element, Vec3 at, float radius);

}  // namespace Orvessa::Keepwright::Skills
