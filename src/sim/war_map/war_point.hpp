// Places on the war map: how far apart they are, and how a few good ones are chosen out of many.
#pragma once

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>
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

/// The distance to the nearest of some lines; very far when there are none.
float DistToPolylines(const std::vector<WarLine>& lines, MpPoint point);

/// The point at a share of a line's length.
WarPoint PointAlong(const WarLine& line, float share);

/// The place with the highest score; the earlier of equals. A place without a score is passed over.
template <class Site, class Score>
const Site* BestSite(const std::vector<Site>& sites, const Score& scoreOf) {
    const Site* best = nullptr;
    float highest = 0.0f;
    for (const Site& site : sites) {
        const std::optional<float> score = scoreOf(site);
        if (score && (!best || *score > highest)) {
            best = &site;
            highest = *score;
        }
    }
    return best;
}

/// A part of the map, in metres.
struct ScannedArea {
    float left;
    float right;
    float near;
    float far;
};

/// The places that fit, of a raster over the area; the first `most` of them.
template <class Site, class Candidate>
std::vector<Site> ScanForSites(const ScannedArea& area, std::size_t most,
                               const Candidate& candidateAt) {
    constexpr float kStep = 6.0f;
    std::vector<Site> sites;
    for (float z = area.near; z <= area.far; z += kStep) {
        for (float x = area.left; x <= area.right; x += kStep) {
            const std::optional<Site> site = candidateAt(x, z);
            if (site && sites.size() < most) {
                sites.push_back(*site);
            }
        }
    }
    return sites;
}

/// The distance in the ground plane from a place to the nearest of others.
template <class Site, class Others>
float Spacing(const Site& site, const Others& others) {
    float nearest = 99999.0f;
    for (const auto& other : others) {
        nearest = std::min(nearest, std::hypot(other.x - site.x, other.z - site.z));
    }
    return nearest;
}

}  // namespace Orvessa::Keepwright
