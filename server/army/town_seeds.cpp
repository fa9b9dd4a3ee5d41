// Towns at the edge of some rule.
#include "data/building_limits.hpp"
#include "server/accounts/account.hpp"
#include "server/army/seeds.hpp"
#include "server/army/troops.hpp"
#include "server/town/layout.hpp"
#include "server/town/plans.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using enum Data::BuildingID;

/// The starter town, with single walls before its gate. One of them may still be a gate.
void AddLooseWalls(Town& town) {
    for (const Cell cell : {Cell{21, 17}, Cell{25, 17}, Cell{27, 17}}) {
        town.Add(wall, 1, cell);
    }
}

/// Room for one more wall, and the price of the next hall.
void BuildAllWallsButOne(Town& town) {
    constexpr int kRow = 42;
    const int wanted = Data::ZarnWallCap(town.HallLevel()) - 1;
    for (Cell cell{1, kRow}; town.Count(wall) < wanted; ++cell.x) {
        if (Fits(town, Layout::Home, cell, 1)) {
            town.Add(wall, 1, cell);
        }
    }
    town.Grant(town.Capacity());
}

/// A town of hall 3, whose garrison post has room for fewer than it has swordsmen.
void PlantSmallPost(Realm& realm) {
    constexpr int kHall = 3;
    constexpr int kPostLevel = 2;
    constexpr int kSwordsmen = 12;
    const AccountId player = PlantPlayer(realm);
    GrowAccount(realm, player, kHall);
    GiveTroops(realm, player, Data::UnitID::barbarian, kSwordsmen);
    EditTown(realm, player, [](Town& town) {
        for (TownBuilding& building : town.buildings) {
            building.level = building.kind == donthu ? kPostLevel : building.level;
        }
    });
}

/// Troops are trained, but nothing shows the army, and nothing teaches the hero.
void RemoveCamps(Town& town) {
    std::erase_if(town.buildings, [](const TownBuilding& building) {
        return building.kind == armycamp || building.kind == donthu || building.kind == voduong;
    });
}

void FillMines(Town& town) {
    constexpr double kReady = 500;
    for (TownBuilding& building : town.buildings) {
        building.produce = building.kind == goldmine || building.kind == elixirmine ? kReady : 0;
    }
}

void AddSeed(Realm& realm, const std::string& name, void (*change)(Town&)) {
    realm.seeds.Add(name,
                    [change](Realm& seeded) { EditTown(seeded, PlantPlayer(seeded), change); });
}

}  // namespace

void AddTownSeeds(Realm& realm) {
    AddSeed(realm, "loosewalls", AddLooseWalls);
    AddSeed(realm, "lastwall", BuildAllWallsButOne);
    AddSeed(realm, "ripe", FillMines);
    AddSeed(realm, "campless", RemoveCamps);
    AddSeed(realm, "penniless", [](Town& town) { town.stock = {}; });
    realm.seeds.Add("smallpost", PlantSmallPost);
}

}  // namespace Orvessa::Keepwright::Server
