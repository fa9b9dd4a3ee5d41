// The enemies that an order can be aimed at.
#pragma once

#include <span>

#include "data/kinds.hpp"
#include "realtime/battlefield/match.hpp"
#include "realtime/war/command/squads.hpp"

namespace Orvessa::Keepwright {

struct WarTarget {
    MpPoint at;
    float rad = 0.0f;  ///< metres, of the ring that marks it
};

/// A building that stands in an enemy's village.
struct WarEnemyBuilding {
    MpPoint at;
    Data::BuildingID id{};
};

/// What lies round a point: squads within 6 m, structures within 4 m of their edge and buildings
/// within 3 m. `team` is the player's.
std::optional<WarTarget> KvEnemyAt(MpPoint point, int team, const WarSquads& squads,
                                   const std::map<int, BfB>& structures,
                                   std::span<const WarEnemyBuilding> buildings);

}  // namespace Orvessa::Keepwright
