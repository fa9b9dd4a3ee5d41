// The records that start a battle.
#pragma once

#include "data/kinds.hpp"
#include "data/player.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright::Data {

/// The town to attack.
struct OpponentData {
    std::int64_t id = 0;         ///< the defender, or minus the number of a stage
    std::optional<Player> data;  ///< null in the copy that the client sends
    std::optional<std::vector<Building>> buildings;
    std::string zarnElemProfile;  ///< element profile that the server chose
};
RECORD(OpponentData, id, data, buildings, zarnElemProfile);

/// The server's loot figures for one resource building of the defender.
struct BattleStartBuildingData {
    BuildingID id = BuildingID::townhall;
    std::int64_t databaseID = 0;
    int lootGoldStorage = 0;
    int lootElixirStorage = 0;
    int lootDarkStorage = 0;
};
RECORD(BattleStartBuildingData, id, databaseID, lootGoldStorage, lootElixirStorage,
       lootDarkStorage);

}  // namespace Orvessa::Keepwright::Data
