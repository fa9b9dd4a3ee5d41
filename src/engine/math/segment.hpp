#pragma once

#include "engine/math/vectors.hpp"

namespace Orvessa {

/// From a point to the nearest one of the segment between two others.
inline float SegDist(Vec2 point, Vec2 start, Vec2 end) {
    const Vec2 along = end - start;
    const float share = Dot(point - start, along) / std::max(LengthSquared(along), kNoLength);
    return Distance(point, Lerp(start, end, share));
}

}  // namespace Orvessa
