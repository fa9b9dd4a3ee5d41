// The one order in which a 3D hero's parts and layers run.
#pragma once

#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

/// Once a frame, after its unit has moved, and only while it is alive.
void RunHeroFrame(HeroRig& rig);

}  // namespace Orvessa::Keepwright
