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
