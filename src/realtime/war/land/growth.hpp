// What grows and lies on the open land of a war.
#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "realtime/war/land/bridges.hpp"

namespace Orvessa::Keepwright {

/// A plant, or a rock when it has no species.
struct WarGrowth {
    std::string_view species{};
    MpPoint at;
    float height = 1.0f;  ///< metres
    float sunk = 0.0f;    ///< into the ground
    float yaw = 0.0f;     ///< degrees

    bool IsRock() const { return species.empty(); }
};

/// Chooses where things grow. Each choice gives up after some tries when the land has too little
/// room for `most`. The same seed gives the same growth.
struct WarGrowthPlan {
    const ZARN_KvGround& ground;
    std::span<const KvBridge> bridges;
    int kvSeed = 0;

    std::vector<WarGrowth> Forest(int most) const;
    /// Reeds, shrubs and rocks along the water, and rocks on slopes.
    std::vector<WarGrowth> KvRiverside(int most) const;
    /// Clumps of shrubs, rocks and single trees.
    std::vector<WarGrowth> KvFieldScatter(int most) const;
};

}  // namespace Orvessa::Keepwright
