// The dragons' fire, drawn with their own pictures: for content without the films of fire and
// smoke.
#pragma once

#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// Of a blow; `q` is how strong that is.
void PaintedFireball(const Seq& fx, Vec3 at, float q);
void PaintedPillar(const Seq& fx, Vec3 foot);

}  // namespace Orvessa::Keepwright::Skills
