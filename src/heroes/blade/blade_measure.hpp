// How the modular hero's blade lies: to a target, to its own cut, and to the hero's neck.
#pragma once

#include "heroes/blade/training_dummy.hpp"
#include "heroes/figure/hero_rig.hpp"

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

/// Metres from the blade to the line between the hero's own neck and head. Nothing without a neck.
std::optional<float> BladeToNeck(const HeroRig& rig);

/// Metres from where the weapon turns in the hand to the head; -1 without either.
float PivotToHead(const HeroRig& rig);

}  // namespace Orvessa::Keepwright
