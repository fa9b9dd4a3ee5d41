// Where the players' towns stand. Only the left side is searched; the right one mirrors it.
#include <cmath>
#include <numbers>

#include "core/log.hpp"
#include "sim/war_map/kv_terrain.hpp"
#include "sim/war_map/site_choice.hpp"

namespace Orvessa::Keepwright {

// PlacePlots fills this by position, so the order of the fields matters: kStrict asks for ground
// up to 16.5 high, a slope up to 12 degrees, 40 from the shore, 48 from the river, 46 from the
// branches and a range up to 16.
struct ZARN_KvTerrain::PlotLimits {
    float highest = 0.0f;
    float steepest = 0.0f;  ///< degrees
    float fromShore = 0.0f;
    float fromRiver = 0.0f;
    float fromBranches = 0.0f;
    float range = 0.0f;
};

namespace {

/// How high a plot of each class lies.
struct PlotClass {
    float centre = 0.0f;  ///< the height that it looks for
    float tolerance = 0.0f;
    float lowest = 0.0f;  ///< the heights that its ground is levelled to
    float highest = 0.0f;

    // A town takes its class's ground even when its site lies outside it: for kHigh, a site at 6
    // is raised to 8 and one at 16 is cut to 15.
    float ClassGround(float height) const { return Clamp(height, lowest, highest); }
};
constexpr PlotClass kLow{2.1f, 2.4f, 1.0f, 3.2f};
constexpr PlotClass kMiddle{3.6f, 3.2f, 1.8f, 6.5f};
constexpr PlotClass kUpperMiddle{7.0f, 3.0f, 5.0f, 9.0f};
constexpr PlotClass kHigh{11.2f, 4.6f, 8.0f, 15.0f};

// Indexed by slot, as is Plots. The classes and kSlotOrder must name the same slots, or a slot is
// left without a pick.
constexpr PlotClass kClasses[ZARN_KvTerrain::kPlotsPerSide] = {
    kLow, kLow, kHigh, kHigh, kHigh, kMiddle, kMiddle, kMiddle, kMiddle, kUpperMiddle};
/// The rarest heights choose first.
constexpr int kSlotOrder[ZARN_KvTerrain::kPlotsPerSide] = {0, 1, 2, 3, 4, 9, 5, 6, 7, 8};

/// Half metres.
float Quantize(float value) {
    // For example, 10.3 doubles to 20.6, rounds to 21 and gives 10.5.
    return Round(2 * value) / 2;
}

/// 1 for what lies at `centre`, 0 from `tolerance` away.
float Fit(float value, float centre, float tolerance) {
    // For kLow, a height of 3.3 is 1.2 away from 2.1 with a tolerance of 2.4, which gives 0.5.
    return Clamp01(1 - std::abs(value - centre) / tolerance);
}

/// The first two picks are low and level; the others spread out from them.
template <class Site>
std::vector<Site> PickPlots(const std::vector<Site>& candidates, float plotRadius) {
    constexpr float kApart = 52.0f;
    constexpr float kCloser = 4.0f;  // when that finds none
    constexpr float kHighestOfFirst = 3.6f;
    std::vector<Site> picks;
    const auto pick = [&](const auto& scoreOf) {
        const Site* best = BestSite(candidates, scoreOf);
        if (best) {
            picks.push_back(*best);
        }
        return best != nullptr;
    };
    const auto lowAndLevel = [&](const Site& site) -> std::optional<float> {
        if (site.height > kHighestOfFirst || Spacing(site, picks) < kApart) {
            return std::nullopt;
        }
        // Level ground counts twice as much as the right height: a site at 2.1 with a range of 5
        // scores 1 + 2 * 0.5 = 2, out of at most 3.
        return Fit(site.height, kLow.centre, kLow.tolerance) + 2 * Fit(site.range, 0, 10);
    };
    // Ends early when no low site is left; the loop below then fills these places too, with sites
    // of whatever height.
    while (picks.size() < 2 && pick(lowAndLevel)) {
    }

    float apart = kApart;
    const auto farAndLevel = [&](const Site& site) -> std::optional<float> {
        const float spacing = Spacing(site, picks);
        // The comparison is exact because apart is set from kApart itself. Level ground is worth
        // up to 12 metres of spacing at the full distance; once the distance has been eased,
        // spacing alone decides.
        const float levelness = apart == kApart ? 12 * Fit(site.range, 0, 12) : 0.0f;
        return spacing < apart ? std::nullopt : std::optional(spacing + levelness);
    };
    while (picks.size() < ZARN_KvTerrain::kPlotsPerSide) {
        // Each pick starts again from the full distance, even when the one before had to settle
        // for less.
        apart = kApart;
        while (!pick(farAndLevel)) {
            // The test comes before the step down, so the last distance tried may lie a little
            // under the limit. With a radius of 20 the limit is 42, and the distances tried are
            // 52, 48, 44 and 40.
            if (apart <= 2 * plotRadius + 2) {
                return picks;
            }
            apart -= kCloser;
        }
    }
    return picks;
}

}  // namespace

void ZARN_KvTerrain::PlacePlots() {
    constexpr PlotLimits kStrict{16.5f, 12, 40, 48, 46, 16};
    constexpr PlotLimits kRelaxed{18, 15, 34, 42, 40, 20};
    constexpr std::size_t kEnough = 12;
    std::vector<Site> candidates = ScanForPlots(kStrict);
    // The relaxed scan replaces the strict one rather than adding to it. Both read the heights and
    // the branch lines, so the river must be built first.
    if (candidates.size() < kEnough) {
        candidates = ScanForPlots(kRelaxed);
    }
    std::vector<Site> picks = PickPlots(candidates, PlotRadius);
    LastPlotChosen = Count(picks);
    if (LastPlotChosen < kPlotsPerSide) {
        Log::Error("[KHARU] seed {}: room for {} plots a side among {} places, and {} are needed",
                   _seed, LastPlotChosen, candidates.size(), kPlotsPerSide);
    }

    // The full length is set at once, so that an index always means a slot, also when there are
    // too few picks.
    Plots.assign(kPlotsPerSide, {});
    for (const int slot : kSlotOrder) {
        const PlotClass& wanted = kClasses[slot];
        // Fit gives 0 rather than no score, so a slot gets nothing only when the picks have run
        // out. The small second term mostly settles near ties in favour of level ground.
        const Site* best = BestSite(picks, [&](const Site& site) {
            return std::optional(Fit(site.height, wanted.centre, wanted.tolerance) +
                                 0.08f * Fit(site.range, 0, 10));
        });
        if (!best) {
            break;
        }
        Plots[slot] = {Quantize(best->x), wanted.ClassGround(best->height), Quantize(best->z)};
        // The best site is a pointer into picks, so it must be read before the erase. The
        // difference of the pointers is its index.
        picks.erase(picks.begin() + (best - picks.data()));
    }
    AddMirrored(Plots);
}

std::vector<ZARN_KvTerrain::Site> ZARN_KvTerrain::ScanForPlots(const PlotLimits& limits) const {
    constexpr std::size_t kMost = 2048;
    const float reach = PlotRadius + PlotFalloff;
    // Keeps the levelled ground and its ring inside the map and on the left side of the middle.
    const ScannedArea area{
        .left = reach + 2, .right = _cx - (reach + 2), .near = reach + 2, .far = SizeZ - reach - 4};
    return ScanForSites<Site>(area, kMost,
                              [&](float x, float z) { return PlotCandidate(x, z, limits); });
}

std::optional<ZARN_KvTerrain::Site> ZARN_KvTerrain::PlotCandidate(float x, float z,
                                                                  const PlotLimits& limits) const {
    constexpr float kLowest = 1.2f;
    const float height = HeightAt(x, z);
    if (height < kLowest || height > limits.highest || SlopeAtPoint(x, z) > limits.steepest) {
        return std::nullopt;
    }
    const float reach = PlotRadius + PlotFalloff;
    // The same three steps run along x for the shore and along z for the river, so that both are
    // measured across the whole width of the plot.
    for (const float step : {-reach, 0.0f, reach}) {
        const float px = x + step;
        if (px >= 0 && px <= SizeX && z - ShoreZ(FromMiddle(px)) < limits.fromShore) {
            return std::nullopt;
        }
        // Its mirror image must keep off the river too.
        const float river = RiverX(z + step);
        if (std::min(std::abs(x - river), std::abs(SizeX - x - river)) < limits.fromRiver) {
            return std::nullopt;
        }
    }
    if (DistToPolylines(_branchLines, {x, z}) < limits.fromBranches) {
        return std::nullopt;
    }
    // Comes last, as it reads nine more heights for a place that has passed the other tests.
    const float range = RingRange(x, z, PlotRadius);
    return range <= limits.range ? std::optional(Site{x, z, height, range}) : std::nullopt;
}

/// How uneven the ground is round a place; very uneven when some of it is under water or on a peak.
float ZARN_KvTerrain::RingRange(float x, float z, float radius) const {
    // Far above the range that either set of limits allows, so PlotCandidate turns such a place
    // down.
    constexpr float kUnfit = 999.0f;
    constexpr float kLowest = 0.9f;
    constexpr float kHighest = 19.0f;
    float low = HeightAt(x, z);
    float high = low;
    for (int i = 0; i < 8; ++i) {
        const float angle = static_cast<float>(i) * std::numbers::pi_v<float> / 4;
        const float height = HeightAt(x + radius * std::cos(angle), z + radius * std::sin(angle));
        low = std::min(low, height);
        high = std::max(high, height);
    }
    return low < kLowest || high > kHighest ? kUnfit : high - low;
}

void ZARN_KvTerrain::AddMirrored(std::vector<WarPoint>& places) const {
    // The count is taken first because the list grows in the loop. With n places, the mirror image
    // of place i ends up at i + n, so this must run once, after the left side is complete.
    const std::size_t count = places.size();
    for (std::size_t i = 0; i < count; ++i) {
        places.push_back({SizeX - places[i].x, places[i].y, places[i].z});
    }
}

}  // namespace Orvessa::Keepwright
