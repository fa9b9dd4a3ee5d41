// When the charged crescent leaves the blade.
#pragma once

#include "heroes/figure/hero_rig.hpp"

namespace Orvessa::Keepwright {

/// Frame 23 of the skill's clip.
inline constexpr float SK_RELEASE_AUTHORED = 0.9166667f;

/// The time in the clip at which the blade's tip is fastest, held near the authored one. It poses
/// the figure some fifty times, and leaves it as it was.
float Sk24DeriveRelease(HeroRig& rig);

}  // namespace Orvessa::Keepwright
