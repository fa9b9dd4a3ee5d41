// What the elements do to the ground: water wets it, ice freezes what is wet, and fire dries it.
#pragma once

#include "world3d/impact.hpp"

namespace Orvessa::Keepwright::Skills {

void RndWetMark(Vec3 at);
/// `radius` is in metres.
void RndSurfaceEvent(WorldImpact::El element, Vec3 at, float radius);

}  // namespace Orvessa::Keepwright::Skills
