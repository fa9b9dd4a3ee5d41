// Keeps a spearman's left hand at a likely distance from the right one, along the shaft.
#pragma once

#include "heroes/blade/held_blade.hpp"

namespace Orvessa::Keepwright {

class HeroRig;

/// Only for the sects that hold a spear in both hands, and only while that hand is on the shaft.
void RndGrip(const HeroRig& rig, const BladeEnds& spear);

}  // namespace Orvessa::Keepwright
