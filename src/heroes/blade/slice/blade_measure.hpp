// How the blade lies as it lands.
#pragma once

#include "heroes/blade/target/hit_target.hpp"
#include "heroes/figure/hero_marks.hpp"

namespace Orvessa::Keepwright {

struct BladeTouch {
    Vec3 point{0};  ///< on the blade
    float gap = 0;  ///< metres from there to the body; below 0 inside it
};

/// The point from `root` to `tip` that is nearest to the target's axis, at a height that it has.
BladeTouch NearestTouch(Vec3 root, Vec3 tip, const IZarnHitTarget& target);

/// Degrees about the blade, from where its edge points to where it moves: 0 is a clean cut.
/// Nothing for a still blade, or without its marks.
std::optional<float> EdgeToVelocity(const HeroMarks& marks, Vec3 velocity);

}  // namespace Orvessa::Keepwright
