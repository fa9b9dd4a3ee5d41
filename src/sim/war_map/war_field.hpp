// The grown land with the roads that people have trodden on it: what the war map is baked from.
#pragma once

#include <optional>
#include <string>

#include "sim/war_map/kv_terrain.hpp"
#include "sim/war_map/war_map.hpp"

namespace Orvessa::Keepwright {

/// The seed of the map that is played.
inline constexpr int kPlayedWarMap = 7;

struct WarField {
    /// Grows the land of a seed, softens it and lays the roads.
    static WarField Grow(int seed);

    ZARN_KvTerrain terrain;
    std::vector<WarLine> roads;

    /// The distance to the nearest road.
    float RoadDist(float x, float z) const;
};

struct BakedWarMap {
    WarMap map;
    std::string summary;  ///< for the log
};

/// Nothing for a seed whose land has no room for every player.
std::optional<BakedWarMap> BakeWarMap(const WarField& field);

}  // namespace Orvessa::Keepwright
