/*
 * Turns a town's records into the buildings that a battle starts with. Each record is picked by
 * the coordinates of the layout in use, shifted into battle cells, moved into its `Sim::Building`
 * and then given its loot, which is worked out from the stored amounts in that record and from one
 * hall level settled before the loop.
 */
#include "sim/battle_buildings.hpp"

#include <algorithm>

#include "data/economy.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

void SetLoot(Sim::Building& building, int hallLevel) {
    using enum BuildingID;
    const Building& record = building.building;
    const auto gold = static_cast<float>(record.goldStorage);
    const auto elixir = static_cast<float>(record.elixirStorage);
    const auto dark = static_cast<float>(record.darkStorage);
    const bool isHall = record.id == townhall;

    // A town hall passes all three storage tests and so carries gold, elixir and dark loot at
    // once; a mine or a storage sets one field only.
    if (isHall || record.id == goldstorage) {
        building.lootGoldStorage = GetStorageGoldAndElixirLoot(hallLevel, gold);
    } else if (record.id == goldmine) {
        building.lootGoldStorage = GetMinesGoldAndElixirLoot(hallLevel, gold);
    }
    if (isHall || record.id == elixirstorage) {
        building.lootElixirStorage = GetStorageGoldAndElixirLoot(hallLevel, elixir);
    } else if (record.id == elixirmine) {
        building.lootElixirStorage = GetMinesGoldAndElixirLoot(hallLevel, elixir);
    }
    if (isHall || record.id == darkelixirstorage) {
        building.lootDarkStorage = GetStorageDarkElixirLoot(hallLevel, dark);
    } else if (record.id == darkelixirmine) {
        building.lootDarkStorage = GetMinesDarkElixirLoot(hallLevel, dark);
    }
}

}  // namespace

std::vector<Sim::Building> BuildingsToBattleBuildings(std::vector<Building> buildings,
                                                      BattleType type,
                                                      std::optional<int> hallLevel) {
    const auto hall = std::ranges::find(buildings, BuildingID::townhall, &Building::id);
    // Without `hallLevel` and without a town hall, loot goes by level 1.
    const int lootLevel = hallLevel.value_or(hall != buildings.end() ? hall->level : 1);

    std::vector<Sim::Building> placed;
    for (Building& record : buildings) {
        const int x = type == BattleType::war ? record.warX : record.x;
        const int y = type == BattleType::war ? record.warY : record.y;
        // One negative coordinate is enough to leave a record out, while 0 is a valid cell: (0, 5)
        // is placed, (5, -1) is not.
        if (x < 0 || y < 0) {
            continue;
        }
        const Sim::BattleVector2Int cell = Sim::TownCellToBattleCell(x, y);
        record.x = cell.x;
        record.y = cell.y;
        Sim::Building& building = placed.emplace_back();
        building.building = std::move(record);
        SetLoot(building, lootLevel);
    }
    return placed;
}

}  // namespace Orvessa::Keepwright::Data
