// An order of the player to all selected armies, from the point on the map to the server's
// messages.
#pragma once

#include "realtime/war/command/enemies.hpp"
#include "realtime/war/command/orders.hpp"

namespace Orvessa::Keepwright {

/// What lies on the map besides squads.
struct WarField {
    const WarMap* map = nullptr;  ///< without it, there is no water
    MpPoint size;
    int team = 0;  ///< the player's
    const std::map<int, BfB>& structures;
    std::span<const WarEnemyBuilding> buildings;
};

struct WarCommanded {
    std::vector<WarMarch> marches;   ///< for the server
    std::optional<WarTarget> enemy;  ///< at whom the order is aimed
    MpPoint at;
    std::string told;  ///< to the player; empty when nobody could be sent
};

/// With `append`, the armies go on to there once they have been where they were sent before.
WarCommanded KvCommand(MpPoint point, bool append, const WarField& field, const WarArmies& armies,
                       const WarSquads& squads, WarOrders& orders);

}  // namespace Orvessa::Keepwright
