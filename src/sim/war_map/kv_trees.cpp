// Where the trees of the war map grow.
#include "sim/war_map/kv_terrain.hpp"
#include "sim/war_map/site_choice.hpp"
#include "sim/war_map/war_noise.hpp"

namespace Orvessa::Keepwright {
namespace {

/// A stream of numbers that is the same on every machine.
class Scatter {
public:
    explicit Scatter(int seed)
        : state_(0x9E3779B9u + static_cast<std::uint32_t>(seed) * 0x9E3779B1u) {
        constexpr std::uint32_t kSpare = 12345;
        // A state of zero would stay zero through every shift and exclusive or, and the stream
        // would repeat one number for ever.
        state_ = state_ == 0 ? kSpare : state_;
    }

    // Keeps the low 24 bits, as many as a float holds exactly, and divides by the largest of them,
    // so both 0 and 1 can come out.
    float Next01() { return static_cast<float>(NextUInt() & 0xFFFFFFu) / 16777215.0f; }

private:
    std::uint32_t NextUInt() {
        state_ ^= state_ << 13;
        state_ ^= state_ >> 17;
        state_ ^= state_ << 5;
        return state_;
    }

    std::uint32_t state_;
};

}  // namespace

bool ZARN_KvTerrain::TreeGrowsAt(MpPoint at) const {
    constexpr float kFromVillage = 20.0f;
    constexpr float kFromRoad = 4.0f;
    constexpr float kFromBranch = 7.0f;
    const float height = HeightAt(at.x, at.z);
    if (height < 1.6f || height > 26 || SlopeAtPoint(at.x, at.z) > 26) {
        return false;
    }
    const bool inGrove =
        WarNoise::Perlin(0.021f * at.x + _treeOff.x, 0.021f * at.z + _treeOff.z) >= 0.42f;
    // The distance to plots is measured from their centres: with a radius of 24 m, trees begin 30
    // m out. The river grid also fades over the banks, so 0.05 keeps trees off most of the bank as
    // well.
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
    // Limits the search when little ground suits trees: for 10 trees it makes at most 900 tries
    // and may return fewer. The product is taken in 64 bits so that a large count can't overflow.
    for (std::int64_t tries = 50 * std::int64_t{count} + 400; tries > 0 && Count(trees) < count;
         --tries) {
        // `x` is drawn before `z` in a statement of its own; swapping them would move the trees of
        // every seed.
        const float x = kMargin + scatter.Next01() * (SizeX - 2 * kMargin);
        const float z = kMargin + scatter.Next01() * (SizeZ - 2 * kMargin);
        if (TreeGrowsAt({x, z})) {
            trees.push_back({x, HeightAt(x, z), z});
        }
    }
    return trees;
}

}  // namespace Orvessa::Keepwright
