// A place on the war map with its height.
#pragma once

#include <vector>

#include "sim/rooms/mp_point.hpp"

namespace Orvessa::Keepwright {

/// In metres: x across the map, z from the sea to the mountains, y above the sea.
struct WarPoint {
    float x = 0.0f;
    float y = 0.0f;
    float z = 0.0f;

    bool operator==(const WarPoint&) const = default;
    MpPoint Ground() const { return {x, z}; }
};

inline float SquaredDistance(const WarPoint& a, const WarPoint& b) {
    return (b.Ground() - a.Ground()).SquaredLength() + (b.y - a.y) * (b.y - a.y);
}

/// A road or a stream, from point to point.
using WarLine = std::vector<WarPoint>;

/// The distance in the ground plane from a point to the segment between two others.
float DistToSegmentXZ(MpPoint start, MpPoint end, MpPoint point);

/// The same to the nearest of some lines; very far when there are none.
float DistToPolylines(const std::vector<WarLine>& lines, MpPoint point);

/// The point at a share of a line's length.
WarPoint PointAlong(const WarLine& line, float share);

}  // namespace Orvessa::Keepwright
