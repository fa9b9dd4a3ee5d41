// What stands on the war map: the players' towns, the villages that belong to nobody, the level
// ground under both, the roads to the river, and the trees.
#include <cmath>
#include <numbers>

#include "core/log.hpp"
#include "sim/war_map/kv_terrain.hpp"
#include "sim/war_map/war_noise.hpp"
#include "sim/war_map/war_point.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How high a plot of each class lies.
struct PlotClass {
    // PlacePlots uses centre and tolerance to score a site for a slot, and lowest and highest only
    // afterwards, to set the height of its ground.
    float centre = 0.0f;  ///< the height that it looks for
    float tolerance = 0.0f;
    float lowest = 0.0f;  ///< the heights that its ground is levelled to
    float highest = 0.0f;

    // A site at 4.0 that goes to a kLow slot is levelled to 3.2, and one at 0.5 to 1.0.
    float ClassGround(float height) const { return Clamp(height, lowest, highest); }
};
constexpr PlotClass kLow{2.1f, 2.4f, 1.0f, 3.2f};
constexpr PlotClass kMiddle{3.6f, 3.2f, 1.8f, 6.5f};
constexpr PlotClass kUpperMiddle{7.0f, 3.0f, 5.0f, 9.0f};
constexpr PlotClass kHigh{11.2f, 4.6f, 8.0f, 15.0f};

constexpr PlotClass kClasses[ZARN_KvTerrain::kPlotsPerSide] = {
    kLow, kLow, kHigh, kHigh, kHigh, kMiddle, kMiddle, kMiddle, kMiddle, kUpperMiddle};
/// The rarest heights choose first.
constexpr int kSlotOrder[ZARN_KvTerrain::kPlotsPerSide] = {0, 1, 2, 3, 4, 9, 5, 6, 7, 8};

/// Half metres.
float Quantize(float value) {
    // A plot therefore moves by at most a quarter of a metre from the place that was tested.
    return Round(2 * value) / 2;
}

/// 1 for what lies at `centre`, 0 from `tolerance` away.
float Fit(float value, float centre, float tolerance) {
    // The clamp keeps a far value at 0 instead of letting it go below. The tolerance is a divisor
    // and must not be 0.
    return Clamp01(1 - std::abs(value - centre) / tolerance);
}

/// The first two picks are low and level; the others spread out from them.
template <class Site>
std::vector<Site> PickPlots(const std::vector<Site>& candidates, float plotRadius) {
    // Picks greedily: each choice is final and limits those after it, so the order of the two
    // loops shapes the whole layout.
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
        // A site that is already picked has no distance to itself, so the spacing test also stops
        // it from being picked twice.
        if (site.height > kHighestOfFirst || Spacing(site, picks) < kApart) {
            return std::nullopt;
        }
        return Fit(site.height, kLow.centre, kLow.tolerance) + 2 * Fit(site.range, 0, 10);
    };
    // The work is done in the condition. It stops at two picks, or as soon as no low site lies far
    // enough from the first.
    while (picks.size() < 2 && pick(lowAndLevel)) {
    }

    float apart = kApart;
    const auto farAndLevel = [&](const Site& site) -> std::optional<float> {
        const float spacing = Spacing(site, picks);
        // At the full distance, a perfectly level site beats one with a range of 12 or more that
        // is up to 12 metres farther off.
        const float levelness = apart == kApart ? 12 * Fit(site.range, 0, 12) : 0.0f;
        return spacing < apart ? std::nullopt : std::optional(spacing + levelness);
    };
    while (picks.size() < ZARN_KvTerrain::kPlotsPerSide) {
        apart = kApart;
        while (!pick(farAndLevel)) {
            // Gives up near the distance at which two plots would touch, and returns what it has;
            // PlacePlots reports the shortage.
            if (apart <= 2 * plotRadius + 2) {
                return picks;
            }
            apart -= kCloser;
        }
    }
    return picks;
}

/// A stream of numbers that is the same on every machine.
class Scatter {
public:
    // The arithmetic is unsigned and wraps, so negative seeds work as well and give the same state
    // everywhere.
    explicit Scatter(int seed)
        : state_(0x9E3779B9u + static_cast<std::uint32_t>(seed) * 0x9E3779B1u) {
        constexpr std::uint32_t kSpare = 12345;
        // A state of 0 would stay 0 through the shifts and exclusive ors, and every number would
        // be the same.
        state_ = state_ == 0 ? kSpare : state_;
    }

    // Keeps the low 24 bits, which a float holds exactly. The divisor is the largest such value,
    // so both 0 and 1 can come up.
    float Next01() { return static_cast<float>(NextUInt() & 0xFFFFFFu) / 16777215.0f; }

private:
    std::uint32_t NextUInt() {
        // The shifts and their order define the stream. A change here moves the trees of every
        // seed.
        state_ ^= state_ << 13;
        state_ ^= state_ >> 17;
        state_ ^= state_ << 5;
        return state_;
    }

    std::uint32_t state_;
};

}  // namespace

// PlotCandidate treats highest, steepest and range as upper limits and the three distances as
// lower ones, so relaxing means raising the former and cutting the latter.
struct ZARN_KvTerrain::PlotLimits {
    float highest = 0.0f;
    float steepest = 0.0f;  ///< degrees
    float fromShore = 0.0f;
    float fromRiver = 0.0f;
    float fromBranches = 0.0f;
    float range = 0.0f;
};

/// Only the left side is searched; the right one mirrors it.
void ZARN_KvTerrain::PlacePlots() {
    constexpr PlotLimits kStrict{16.5f, 12, 40, 48, 46, 16};
    constexpr PlotLimits kRelaxed{18, 15, 34, 42, 40, 20};
    constexpr std::size_t kEnough = 12;
    std::vector<Site> candidates = ScanForPlots(kStrict);
    // Eleven strict candidates are too few and lead to a second scan, whose result stands even if
    // it is still short.
    if (candidates.size() < kEnough) {
        candidates = ScanForPlots(kRelaxed);
    }
    LastPlotCandidates = Count(candidates);
    std::vector<Site> picks = PickPlots(candidates, PlotRadius);
    LastPlotChosen = Count(picks);
    // A shortage is logged but does not stop the work: the slots are filled in the order of
    // kSlotOrder for as long as picks last.
    if (LastPlotChosen < kPlotsPerSide) {
        Log::Error("[KHARU] seed {}: room for {} plots a side among {} places, and {} are needed",
                   _seed, LastPlotChosen, LastPlotCandidates, kPlotsPerSide);
    }

    Plots.assign(kPlotsPerSide, {});
    for (const int slot : kSlotOrder) {
        const PlotClass& wanted = kClasses[slot];
        const Site* best = BestSite(picks, [&](const Site& site) {
            // The right height is worth up to 1 and level ground up to 0.08. Two sites that fit a
            // class equally well are thus told apart by their range, while a clearly better height
            // wins.
            return std::optional(Fit(site.height, wanted.centre, wanted.tolerance) +
                                 0.08f * Fit(site.range, 0, 10));
        });
        if (!best) {
            break;
        }
        Plots[slot] = {Quantize(best->x), wanted.ClassGround(best->height), Quantize(best->z)};
        // Each site serves one slot only. The erase makes the pointer stale, so nothing may read
        // it after this.
        picks.erase(picks.begin() + (best - picks.data()));
    }
    // The right side gets the same heights and classes as the left, so neither side has the better
    // ground.
    AddMirrored(Plots);
}

std::vector<ZARN_KvTerrain::Site> ZARN_KvTerrain::ScanForPlots(const PlotLimits& limits) const {
    constexpr std::size_t kMost = 2048;
    const float reach = PlotRadius + PlotFalloff;
    // The extra margins keep the ring of a plot off the border and the middle line even after its
    // position is rounded.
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
    // The plot is sampled at its middle and at both ends of its reach. Samples beyond the side of
    // the map have no shore to measure and are skipped.
    for (const float step : {-reach, 0.0f, reach}) {
        const float px = x + step;
        if (px >= 0 && px <= SizeX && z - ShoreZ(FromMiddle(px)) < limits.fromShore) {
            return std::nullopt;
        }
        // Its mirror image must keep off the river too.
        const float river = RiverX(z + step);
        // The mirrored plot stands at SizeX - x, and the river is not symmetric, so both distances
        // count. If the river runs 10 metres left of the middle, the left plot is 20 metres closer
        // to it than its image.
        if (std::min(std::abs(x - river), std::abs(SizeX - x - river)) < limits.fromRiver) {
            return std::nullopt;
        }
    }
    // One test serves both sides only roughly near the spring, which lies on the river's course
    // and not on the middle line.
    if (DistToPolylines(_branchLines, {x, z}) < limits.fromBranches) {
        return std::nullopt;
    }
    const float range = RingRange(x, z, PlotRadius);
    return range <= limits.range ? std::optional(Site{x, z, height, range}) : std::nullopt;
}

/// How uneven the ground is round a place; very uneven when some of it is under water or on a peak.
float ZARN_KvTerrain::RingRange(float x, float z, float radius) const {
    // Both callers compare the range with a limit of 20 or less, so this value always means no.
    constexpr float kUnfit = 999.0f;
    constexpr float kLowest = 0.9f;
    constexpr float kHighest = 19.0f;
    float low = HeightAt(x, z);
    float high = low;
    for (int i = 0; i < 8; ++i) {
        // Eight points at steps of 45 degrees, and the middle as the starting value. Bumps between
        // them go unseen.
        const float angle = static_cast<float>(i) * std::numbers::pi_v<float> / 4;
        const float height = HeightAt(x + radius * std::cos(angle), z + radius * std::sin(angle));
        low = std::min(low, height);
        high = std::max(high, height);
    }
    return low < kLowest || high > kHighest ? kUnfit : high - low;
}

void ZARN_KvTerrain::AddMirrored(std::vector<WarPoint>& places) const {
    // Fixed before the loop, or the new places would be mirrored in their turn without end.
    const std::size_t count = places.size();
    for (std::size_t i = 0; i < count; ++i) {
        places.push_back({SizeX - places[i].x, places[i].y, places[i].z});
    }
}

/// Up to three on each side.
void ZARN_KvTerrain::PlaceVillages() {
    constexpr std::size_t kMost = 3;
    constexpr float kApart = 50.0f;
    const std::vector<Site> candidates = ScanForVillages();
    LastVillageCandidates = Count(candidates);

    NeutralVillages.clear();
    // The first village takes the most level site; each later one takes the site farthest from
    // those chosen, if it is at least 50 metres away. Fewer than three is a normal result and is
    // not logged.
    while (NeutralVillages.size() < kMost) {
        const Site* best = BestSite(candidates, [&](const Site& site) -> std::optional<float> {
            if (NeutralVillages.empty()) {
                return -site.range;
            }
            const float spacing = Spacing(site, NeutralVillages);
            return spacing < kApart ? std::nullopt : std::optional(spacing);
        });
        if (!best) {
            break;
        }
        NeutralVillages.push_back({best->x, best->height, best->z});
    }
    // Doubles the list, so one village on the left means two in all.
    AddMirrored(NeutralVillages);
}

std::vector<ZARN_KvTerrain::Site> ZARN_KvTerrain::ScanForVillages() const {
    constexpr std::size_t kMost = 512;
    const float margin = PlotRadius + 10;
    // Keeps villages away from the sides and the middle line. Near and far are set apart from the
    // margin, as bounds along z.
    const ScannedArea area{.left = margin, .right = _cx - margin, .near = 44, .far = SizeZ - 34};
    return ScanForSites<Site>(area, kMost,
                              [&](float x, float z) { return VillageCandidate(x, z); });
}

std::optional<ZARN_KvTerrain::Site> ZARN_KvTerrain::VillageCandidate(float x, float z) const {
    constexpr float kHighestGround = 12.0f;
    const float height = HeightAt(x, z);
    // The tests run from left to right and stop at the first that fails. Plots must be placed by
    // now, and holds both sides, so a village also keeps off the plots across the river.
    const bool fits = height >= 2 && height <= 15 && SlopeAtPoint(x, z) <= 13 &&
                      z - ShoreZ(FromMiddle(x)) >= 30 && std::abs(x - RiverX(z)) >= 36 &&
                      DistToPolylines(_branchLines, {x, z}) >= 30 &&
                      Spacing(MpPoint{x, z}, Plots) >= 42;
    // The radius of 14 is the one that Discs levels for a village. The 0 for an unfit place is
    // never used, since the next test turns the place down.
    const float range = fits ? RingRange(x, z, 14) : 0.0f;
    if (!fits || range > 12) {
        return std::nullopt;
    }
    // Ground up to 15 is accepted but levelled to 12 at most: a village found at 14 sinks its disc
    // by 2 metres.
    return Site{Round(2 * x) / 2, Round(2 * z) / 2, std::min(height, kHighestGround), range};
}

/// Level ground, and the ring round it that leads back to the land.
struct ZARN_KvTerrain::Disc {
    MpPoint centre;
    float height = 0.0f;
    float radius = 0.0f;
    float falloff = 0.0f;
};

// Runs after PlacePlots and PlaceVillages, whose y values are the heights to level to, not the
// heights of the land as it is.
std::vector<ZARN_KvTerrain::Disc> ZARN_KvTerrain::Discs() const {
    std::vector<Disc> discs;
    for (const WarPoint& plot : Plots) {
        discs.push_back({plot.Ground(), plot.y, PlotRadius, PlotFalloff});
    }
    for (const WarPoint& village : NeutralVillages) {
        discs.push_back({village.Ground(), village.y, 14, 8});
    }
    return discs;
}

void ZARN_KvTerrain::FlattenAll() {
    const std::vector<Disc> discs = Discs();
    // The insides go first, and where two discs overlap the later one sets the height. The second
    // pass leaves the insides alone and changes only the rings.
    for (const Disc& disc : discs) {
        FlattenInner(disc);
    }
    ForEachNear({0, 0}, {SizeX, SizeZ}, 0, [&](int ix, int iz, MpPoint at) {
        float strongest = 0.0f;
        float target = 0.0f;
        for (const Disc& disc : discs) {
            const float distance = Distance(disc.centre, at);
            if (distance <= disc.radius) {
                return;
            }
            const float weight =
                1 - WarNoise::SStep(disc.radius, disc.radius + disc.falloff, distance);
            // The strongest disc wins outright instead of being mixed with others, so a ring leads
            // to the height of one disc.
            if (weight > strongest) {
                strongest = weight;
                target = disc.height;
            }
        }
        H.At(ix, iz) = Lerp(H.At(ix, iz), target, strongest);
    });
}

void ZARN_KvTerrain::FlattenInner(const Disc& disc) {
    ForEachNear(disc.centre, disc.centre, disc.radius, [&](int ix, int iz, MpPoint at) {
        // The walk is only asked for ground near the disc; this test makes the edge round.
        if (Distance(disc.centre, at) <= disc.radius) {
            H.At(ix, iz) = disc.height;
            // Also wipes the trace of the river, so that TreeGrowsAt does not take levelled ground
            // for a bank.
            _river.At(ix, iz) = 0;
        }
    });
}

void ZARN_KvTerrain::BuildRoads() {
    Roads.clear();
    for (const WarPoint& plot : Plots) {
        const float* ford = BestSite(_fordZ, [&](float z) {
            return std::optional(-Distance(plot.Ground(), {RiverX(z), z}));
        });
        // The start takes the height of the ground at the time of the call, so the plots must be
        // level first. The road is a single straight line that ends in the middle of the river at
        // sea level.
        Roads.push_back(
            {{plot.x, HeightAt(plot.x, plot.z), plot.z}, {RiverX(*ford), SeaLevel, *ford}});
    }
}

bool ZARN_KvTerrain::TreeGrowsAt(MpPoint at) const {
    constexpr float kFromVillage = 20.0f;
    constexpr float kFromRoad = 4.0f;
    constexpr float kFromBranch = 7.0f;
    const float height = HeightAt(at.x, at.z);
    if (height < 1.6f || height > 26 || SlopeAtPoint(at.x, at.z) > 26) {
        return false;
    }
    // The noise is smooth, so the places that pass form patches instead of single points; _treeOff
    // shifts the pattern.
    const bool inGrove =
        WarNoise::Perlin(0.021f * at.x + _treeOff.x, 0.021f * at.z + _treeOff.z) >= 0.42f;
    // Roads, plots, villages and branches must all be in place. The river's mask is read in cells,
    // hence the division, and the small limit lets trees stand on the outermost part of a bank.
    return inGrove && Spacing(at, Plots) >= PlotRadius + 6 &&
           Spacing(at, NeutralVillages) >= kFromVillage &&
           DistToPolylines(Roads, at) >= kFromRoad &&
           _river.Nearest(at.x / Cell, at.z / Cell) <= 0.05f &&
           DistToPolylines(_branchLines, at) >= kFromBranch;
}

std::vector<WarPoint> ZARN_KvTerrain::ScatterTrees(int seed, int count) const {
    constexpr float kMargin = 4.0f;
    std::vector<WarPoint> trees;
    if (!_ready || count < 1) {
        return trees;
    }
    Scatter scatter(seed);
    // The tries are bounded, so crowded or bare land yields fewer trees instead of an endless
    // loop: 100 trees get 5400 tries. The 64 bits keep a large count from overflowing.
    for (std::int64_t tries = 50 * std::int64_t{count} + 400; tries > 0 && Count(trees) < count;
         --tries) {
        // Each try draws two numbers, x before z, whether or not a tree grows there. On the same
        // land, the same seed and count give the same trees.
        const float x = kMargin + scatter.Next01() * (SizeX - 2 * kMargin);
        const float z = kMargin + scatter.Next01() * (SizeZ - 2 * kMargin);
        if (TreeGrowsAt({x, z})) {
            trees.push_back({x, HeightAt(x, z), z});
        }
    }
    return trees;
}

}  // namespace Orvessa::Keepwright
