// Finds where a target would have to stand for every hit of a sequence to cross its chest.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "heroes/blade/held_blade.hpp"

namespace Orvessa::Keepwright {

/// The blade in one pose of a clip, in metres from the hero's feet along the world's axes.
struct BladePose {
    float frame = 0;
    BladeEnds blade;  ///< from the root marker to the tip
};

/// The poses around one hit, in the order of their frames.
struct SampledSwing {
    float hitFrame = 0;  ///< as the sequence has it
    std::vector<BladePose> poses;
};

/// A point of the blade at some frame.
struct BladePass {
    float frame = 0;
    Vec3 point{0};
};

struct TargetStand {
    Vec3 at{0};       ///< on the ground, from the hero's feet
    float raise = 0;  ///< of the target's body
    float cost = 0;
    std::vector<BladePass> passes;  ///< for each swing, where it comes nearest
};

/// The points of the blade that count as its edge: from a little past its middle to its tip.
std::vector<Vec3> EdgePoints(const BladeEnds& blade);

/// The best place in front of the hero, who faces the level direction `forward`. Nothing when some
/// swing never passes at the height of a chest.
std::optional<TargetStand> FindStand(std::span<const SampledSwing> swings, Vec3 forward);

}  // namespace Orvessa::Keepwright
