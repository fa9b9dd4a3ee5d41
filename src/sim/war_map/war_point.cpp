/*
 * Measures distances to roads and streams in the ground plane, but walks along a line by its
 * length in space, heights included.
 */
#include "sim/war_map/war_point.hpp"

#include "core/numbers.hpp"

namespace Orvessa::Keepwright {

float DistToSegmentXZ(MpPoint start, MpPoint end, MpPoint point) {
    constexpr float kNoSegment = 1e-6f;
    const MpPoint along = end - start;
    const float squared = along.SquaredLength();
    // `squared` is a divisor below, so a segment that is almost a point counts as its start.
    if (squared <= kNoSegment) {
        return Distance(start, point);
    }
    return Distance(start + along * Clamp01(Dot(point - start, along) / squared), point);
}

float DistToPolylines(const std::vector<WarLine>& lines, MpPoint point) {
    float nearest = 99999.0f;
    for (const WarLine& line : lines) {
        for (std::size_t i = 1; i < line.size(); ++i) {
            nearest =
                std::min(nearest, DistToSegmentXZ(line[i - 1].Ground(), line[i].Ground(), point));
        }
    }
    return nearest;
}

WarPoint PointAlong(const WarLine& line, float share) {
    constexpr float kShortest = 0.0001f;
    float left = 0.0f;
    for (std::size_t i = 1; i < line.size(); ++i) {
        left += std::sqrt(SquaredDistance(line[i - 1], line[i]));
    }
    // With stretches of 30 and 70 and a share of 0.5, 50 are left: the first stretch takes 30, and
    // the point lies 20/70 along the second.
    left *= share;
    for (std::size_t i = 1; i < line.size(); ++i) {
        const WarPoint& from = line[i - 1];
        const WarPoint& to = line[i];
        const float length = std::sqrt(SquaredDistance(from, to));
        if (left <= length) {
            const float t = left / std::max(length, kShortest);
            return {Lerp(from.x, to.x, t), Lerp(from.y, to.y, t), Lerp(from.z, to.z, t)};
        }
        left -= length;
    }
    // Reached for an empty line, for a single point, or when the share or rounding leads beyond
    // the end.
    return line.empty() ? WarPoint() : line.back();
}

}  // namespace Orvessa::Keepwright
