// Where a blade has been, and the smooth curve through those places.
#pragma once

#include <span>
#include <vector>

#include "engine/math/vectors.hpp"

namespace Orvessa {

/// The blade at one moment.
struct TrailSample {
    /// The point that lies that share of the way from `tip` to `inner`, or beyond either.
    Vec3 Across(float share) const { return LerpUnclamped(tip, inner, share); }
    /// 1 when new, 0 at the end of its life.
    float Freshness() const { return Clamp01(1 - age / life); }

    Vec3 tip{0};
    Vec3 inner{0};
    float age = 0;
    float strength = 1;  ///< how fast the blade moved, by its owner's measure
    float life = 1;
};

/// A place on or between the samples. Its life is that of the sample before it.
struct TrailRow : TrailSample {
    int sample = 0;   ///< the one at or before it
    float along = 0;  ///< 0 at the oldest sample, 1 at the newest
};

/// The uniform Catmull-Rom point at `u` of the way from `from` to `to`.
Vec3 CR(Vec3 before, Vec3 from, Vec3 to, Vec3 after, float u);

/// `steps` rows from each sample to the next, oldest first, and a last one on the newest.
std::vector<TrailRow> SmoothTrail(std::span<const TrailSample> samples, int steps);

/// Drops those that grow older than their life.
void AgeTrail(std::vector<TrailSample>& samples, float seconds);

}  // namespace Orvessa
