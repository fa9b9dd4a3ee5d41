// A player's village in a war: how it stands, as far as the client knows.
#pragma once

#include <set>
#include <string>

#include "core/lookup.hpp"
#include "realtime/war/village/kv_village.hpp"

namespace Orvessa::Keepwright {

struct WarVillage {
    /// Null when it has none that can be seen.
    const ZARN_KvVillage::Bld* TownHall() const {
        return FindWhere(blds, [](const ZARN_KvVillage::Bld& building) {
            return building.id == Data::BuildingID::townhall && building.t;
        });
    }

    std::string kvOwner;  ///< whose it is; what a player has written
    bool mine = false;

    Handle<Node> base;   ///< on the plot, once the land stands
    Handle<Node> ruins;  ///< what is left of fallen buildings
    bool isBuilt = false;
    std::vector<ZARN_KvVillage::Bld> blds;  ///< without walls
    ZARN_KvVillage::WallMap walls;

    bool kvFallen = false;                 ///< with its town hall
    std::set<int> kvWallDown;              ///< all walls that have fallen
    std::vector<std::uint8_t> healthTold;  ///< as in `WarBuildingsTail`, for when it is built anew
};

}  // namespace Orvessa::Keepwright
