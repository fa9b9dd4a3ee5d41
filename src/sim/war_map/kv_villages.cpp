// The villages that belong to nobody, up to three on each side.
#include <cmath>

#include "sim/war_map/kv_terrain.hpp"
#include "sim/war_map/site_choice.hpp"

namespace Orvessa::Keepwright {

void ZARN_KvTerrain::PlaceVillages() {
    // Counted for the left side alone, before the mirror images are added.
    constexpr std::size_t kMost = 3;
    constexpr float kApart = 50.0f;
    const std::vector<Site> candidates = ScanForVillages();

    NeutralVillages.clear();
    while (NeutralVillages.size() < kMost) {
        const Site* best = BestSite(candidates, [&](const Site& site) -> std::optional<float> {
            // The first village takes the most even ground. Later ones go as far as they can from
            // those already chosen, and evenness no longer counts.
            if (NeutralVillages.empty()) {
                return -site.range;
            }
            const float spacing = Spacing(site, NeutralVillages);
            // A chosen site is 0 m from itself, so this also keeps it from being picked twice.
            return spacing < kApart ? std::nullopt : std::optional(spacing);
        });
        if (!best) {
            break;
        }
        NeutralVillages.push_back({best->x, best->height, best->z});
    }
    AddMirrored(NeutralVillages);
}

std::vector<ZARN_KvTerrain::Site> ZARN_KvTerrain::ScanForVillages() const {
    // The default area has 29 by 41 raster points, so more than 512 may fit; the scan runs row by
    // row along z, and the farthest rows are then the ones dropped.
    constexpr std::size_t kMost = 512;
    const float margin = PlotRadius + 10;
    const ScannedArea area{.left = margin, .right = _cx - margin, .near = 44, .far = SizeZ - 34};
    return ScanForSites<Site>(area, kMost,
                              [&](float x, float z) { return VillageCandidate(x, z); });
}

std::optional<ZARN_KvTerrain::Site> ZARN_KvTerrain::VillageCandidate(float x, float z) const {
    constexpr float kHighestGround = 12.0f;
    const float height = HeightAt(x, z);
    const bool fits = height >= 2 && height <= 15 && SlopeAtPoint(x, z) <= 13 &&
                      z - ShoreZ(FromMiddle(x)) >= 30 && std::abs(x - RiverX(z)) >= 36 &&
                      DistToPolylines(_branchLines, {x, z}) >= 30 &&
                      Spacing(MpPoint{x, z}, Plots) >= 42;
    const float range = fits ? RingRange(x, z, 14) : 0.0f;
    if (!fits || range > 12) {
        return std::nullopt;
    }
    // The place is rounded to half metres, 33.3 becoming 33.5, after the tests were made at the
    // unrounded one. Ground up to 15 m is accepted, but the height kept is 12 m at most.
    return Site{Round(2 * x) / 2, Round(2 * z) / 2, std::min(height, kHighestGround), range};
}

}  // namespace Orvessa::Keepwright
