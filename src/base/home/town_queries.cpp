/*
 * Answers questions about the town by scanning the player's synced building list anew on each
 * call. Nothing is cached, and a building placed since the last sync is not counted. FirstLevelRow
 * looks in the server's table instead, and all but IsMine need Player::instanse to be set.
 */
#include "base/home/town_queries.hpp"

#include <algorithm>

#include "session/player.hpp"

namespace Orvessa::Keepwright {

using Data::BuildingID;

bool IsMine(BuildingID kind) {
    return kind == BuildingID::goldmine || kind == BuildingID::elixirmine ||
           kind == BuildingID::darkelixirmine;
}

int SyncedCount(BuildingID kind) {
    return static_cast<int>(
        std::ranges::count(Player::instanse->data.buildings, kind, &Data::Building::id));
}

int CampCapacity() {
    int capacity = 0;
    for (const Data::Building& building : Player::instanse->data.buildings) {
        capacity += building.id == BuildingID::armycamp ? building.capacity : 0;
    }
    return capacity;
}

int BusyBuilders() {
    // Counts by the flag alone; UI_Main::DataSynced also asks for a buildTime above 0, so the two
    // counts can differ.
    return static_cast<int>(
        std::ranges::count_if(Player::instanse->data.buildings, &Data::Building::isConstructing));
}

int SyncedTownHallLevel() {
    int level = 1;
    for (const Data::Building& record : Player::instanse->data.buildings) {
        if (record.id == BuildingID::townhall) {
            level = record.level;
        }
    }
    return level;
}

Data::ServerBuilding* FirstLevelRow(BuildingID kind) {
    auto& rows = Player::instanse->initializationData.serverBuildings;
    const Data::ServerBuilding* row = Player::instanse->GetServerBuilding(kind, 1);
    // The lookup gives a const pointer; its offset in the table yields the same row as writable,
    // which needs the pointer to lie inside `rows`.
    return row != nullptr ? &rows[row - rows.data()] : nullptr;
}

}  // namespace Orvessa::Keepwright
