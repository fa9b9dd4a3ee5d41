// Choosing a few good places out of many.
#pragma once

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>
#include <vector>

namespace Orvessa::Keepwright {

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
