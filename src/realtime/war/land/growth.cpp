/*
 * Chooses trees, shrubs, reeds and rocks for the open land of a war, as plain data; no nodes are
 * made here. Each of the plan's three choices sets up its own Sower, which draws random places,
 * drops those that IsFree refuses, and asks a callback what grows at the rest. The callback judges
 * the land there and gives species and size, and the Sower adds place and turn. One generator
 * serves the whole call, so the order of the draws is part of what a seed gives.
 */
#include "realtime/war/land/growth.hpp"

#include <algorithm>

#include "core/random.hpp"
#include "core/strings.hpp"
#include "engine/math/vectors.hpp"
#include "realtime/scene/scene_kit.hpp"

namespace Orvessa::Keepwright {
namespace {

/// There are more pines.
constexpr std::string_view kForest[] = {
    "W_TREE_PINE_A", "W_TREE_PINE_B",   "W_TREE_PINE_C", "W_TREE_PINE_D", "W_TREE_WILLOW_A",
    "W_BAMBOO_A",    "W_TREE_BANYAN_A", "W_TREE_BANG_A", "W_TREE_PINE_A", "W_TREE_PINE_C"};
constexpr std::string_view kFieldTrees[] = {"W_TREE_FLAME_A", "W_TREE_BANYAN_A", "W_TREE_BANG_A",
                                            "W_TREE_ARECA_A", "W_TREE_ARECA_B"};

template <std::size_t N>
std::string_view OneOf(const std::string_view (&species)[N], Random& random) {
    // An entry that stands twice, such as W_TREE_PINE_A in kForest, has two chances to be drawn.
    // Range has to leave out its upper end here, or the index would pass the array.
    return species[random.Range(0, static_cast<int>(N))];
}

/// Chooses places until there is enough, or it has tried too often.
class Sower {
public:
    struct Field {
        float margin = 0.0f;     ///< from the map's edge, in metres
        float fromPlots = 0.0f;  ///< from the middles of villages
        int tries = 0;           ///< for each growth
    };

    // Holds references to the plan and its ground, so it must not outlive them. Each growth passes
    // its own factor and offset, so that they do not all draw the same places: a seed of 10 starts
    // the forest at 317, the riverside at 173 and the scatter at 301. Unsigned arithmetic lets
    // large or negative seeds wrap round.
    Sower(const WarGrowthPlan& plan, Field field, std::uint32_t factor, std::uint32_t offset)
        : plan_(plan),
          ground_(plan.ground),
          field_(field),
          random_(static_cast<std::uint32_t>(plan.kvSeed) * factor + offset) {}

    /// `choose` gives what grows at a place, or nothing.
    template <class Choose>
    std::vector<WarGrowth> Sow(int most, Choose choose) {
        std::vector<WarGrowth> sown;
        // The tries are a common budget: Forest(100) looks at no more than 2500 places and then
        // returns what it has.
        for (int i = 0; i < most * field_.tries && Count(sown) < most; ++i) {
            const float x = random_.Range(field_.margin, ground_.SizeX - field_.margin);
            const float z = random_.Range(field_.margin, ground_.SizeZ - field_.margin);
            if (!IsFree({x, z})) {
                continue;
            }
            if (std::optional<WarGrowth> growth = choose(MpPoint{x, z}, random_)) {
                // Place and turn are set here, over anything `choose` put there. The turn is drawn
                // only for a growth that is kept.
                growth->at = {x, z};
                growth->yaw = static_cast<float>(random_.Range(0, 360));
                sown.push_back(*growth);
            }
        }
        return sown;
    }

private:
    bool IsFree(MpPoint at) const {
        return !ground_.Blocked(at.x, at.z) && !ground_.Road(at.x, at.z) &&
               std::ranges::none_of(ground_.Plots,
                                    [&](const WarPoint& plot) {
                                        return Distance(plot.Ground(), at) < field_.fromPlots;
                                    }) &&
               std::ranges::none_of(plan_.bridges,
                                    [&](const KvBridge& bridge) { return IsInTheWay(bridge, at); });
    }

    static bool IsInTheWay(const KvBridge& bridge, MpPoint at) {
        constexpr float kBeside = 3.5f;  // metres
        const MpPoint toEnd = bridge.along * bridge.half;
        // The distance is to the deck's whole middle line, so the land around both ends stays free
        // too. Beside the deck, 1.8 m to each side, this leaves 1.7 m.
        return DistToSegmentXZ(bridge.middle - toEnd, bridge.middle + toEnd, at) < kBeside;
    }

    const WarGrowthPlan& plan_;
    const ZARN_KvGround& ground_;
    Field field_;
    Random random_;
};

}  // namespace

std::vector<WarGrowth> WarGrowthPlan::Forest(int most) const {
    constexpr float kLowest = 1.6f;  // metres
    constexpr float kHighest = 26.0f;
    constexpr float kWooded = 0.45f;
    Sower sower(*this, {.margin = 4, .fromPlots = 34, .tries = 25}, 31, 7);
    return sower.Sow(most, [this](MpPoint at, Random& random) -> std::optional<WarGrowth> {
        const float height = ground.HeightAt(at.x, at.z);
        // The noise takes the place and no seed, so the wooded patches stay where they are when
        // the seed changes. One unit of it spans about 48 m.
        if (height < kLowest || height > kHighest ||
            PerlinNoise(0.021f * at.x + 5, 0.021f * at.z + 9) < kWooded) {
            return std::nullopt;
        }
        const std::string_view species = OneOf(kForest, random);
        // With the factor below, bamboo grows 3.7 to 5.75 m high and the other trees 5 to 7.75 m.
        const float usual = Strings::Contains(species, "BAMBOO") ? 4.6f : 6.2f;
        return WarGrowth{.species = species, .height = usual * random.Range(0.8f, 1.25f)};
    });
}

std::vector<WarGrowth> WarGrowthPlan::KvRiverside(int most) const {
    constexpr float kShore = 0.15f;  // metres above the water
    constexpr float kShoreEnds = 1.4f;
    constexpr float kHills = 4.0f;
    constexpr float kSteep = 1.6f;  // metres of rise, two metres on
    Sower sower(*this, {.margin = 3, .fromPlots = 30, .tries = 20}, 17, 3);
    return sower.Sow(most, [this](MpPoint at, Random& random) -> std::optional<WarGrowth> {
        const float height = ground.HeightAt(at.x, at.z);
        const float rise = std::abs(ground.HeightAt(at.x + 2, at.z) - height) +
                           std::abs(ground.HeightAt(at.x, at.z + 2) - height);
        // The rise adds up both directions: 0.9 m along x and 0.8 m along z make 1.7, which is
        // steep enough for a rock.
        if (height > kHills && rise > kSteep) {
            return WarGrowth{.height = random.Range(0.9f, 2.3f), .sunk = 0.2f};
        }
        // The lower bound moves with the water, but the upper one is a fixed height on the map.
        // Gentle land above it gets nothing from here.
        if (height <= ground.SeaLevel + kShore || height >= kShoreEnds) {
            return std::nullopt;
        }
        const float kind = random.Value();
        // One draw decides the kind: about 55% reeds, 25% shrubs, which keep the default height,
        // and 20% rocks.
        if (kind < 0.55f) {
            return WarGrowth{.species = MpKit::kReed, .height = random.Range(0.9f, 1.4f)};
        }
        if (kind < 0.8f) {
            return WarGrowth{.species = OneOf(MpKit::kShrubs, random)};
        }
        return WarGrowth{.height = random.Range(0.6f, 1.3f), .sunk = 0.15f};
    });
}

std::vector<WarGrowth> WarGrowthPlan::KvFieldScatter(int most) const {
    constexpr float kLowest = 1.5f;  // metres
    constexpr float kHighest = 22.0f;
    constexpr float kClump = 0.42f;
    constexpr float kFromRoad = 2.5f;
    Sower sower(*this, {.margin = 4, .fromPlots = 28, .tries = 25}, 29, 11);
    return sower.Sow(most, [this](MpPoint at, Random& random) -> std::optional<WarGrowth> {
        const float height = ground.HeightAt(at.x, at.z);
        // IsFree has only tested the place itself, so the road is looked for again a little
        // further on.
        if (height < kLowest || height > kHighest || ground.Road(at.x + kFromRoad, at.z) ||
            ground.Road(at.x, at.z + kFromRoad) ||
            PerlinNoise(0.05f * at.x + 31, 0.05f * at.z + 17) < kClump) {
            return std::nullopt;
        }
        const float kind = random.Value();
        if (kind < 0.55f) {
            // Initialisers in braces run from left to right, so the species is always drawn before
            // the height. About 55% are shrubs, 30% rocks and 15% trees.
            return WarGrowth{.species = OneOf(MpKit::kShrubs, random),
                             .height = random.Range(0.7f, 1.4f)};
        }
        if (kind < 0.85f) {
            return WarGrowth{.height = random.Range(0.35f, 0.95f), .sunk = 0.12f};
        }
        return WarGrowth{.species = OneOf(kFieldTrees, random), .height = random.Range(4.8f, 7.2f)};
    });
}

}  // namespace Orvessa::Keepwright
