#include "server/army/seeds.hpp"

#include <algorithm>

#include "data/progression.hpp"
#include "server/accounts/account.hpp"
#include "server/army/learning.hpp"
#include "server/army/rules.hpp"
#include "server/army/troops.hpp"
#include "server/town/layout.hpp"
#include "server/town/plans.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kLevelsPerHallLevel = 4;
constexpr int kTrophiesPerHallLevel = 150;

std::vector<Data::UnitID> TeachUnlockedKinds(const Town& town) {
    const int cap = Data::ZarnTroopCapForLab(town.LevelOf(Data::BuildingID::laboratory));
    std::vector<Data::UnitID> kinds;
    for (const Data::ZarnTroopUnlock& unlock : Data::ZARN_TROOP_UNLOCK) {
        if (IsUnlocked(town, unlock.id)) {
            Teach(town.realm, town.account, unlock.id);
            SetTroopLevel(town.realm, town.account, unlock.id, std::max(1, cap - 1));
            kinds.push_back(unlock.id);
        }
    }
    return kinds;
}

void FillCamps(const Town& town, const std::vector<Data::UnitID>& kinds) {
    const int kept = town.Housing(Data::BuildingID::armycamp) / 4;
    int room = FreeHousing(town) - kept;
    // The first kind takes one place, so every round gets further.
    while (room > 0) {
        for (const Data::UnitID kind : kinds) {
            const int housing = TroopRow(town.realm, kind, 1).housing;
            if (housing <= room) {
                GiveTroops(town.realm, town.account, kind, 1);
                room -= housing;
            }
        }
    }
}

void GrowWithTheHall(Town& town) {
    town.level = town.HallLevel() * kLevelsPerHallLevel;
    town.trophies = town.HallLevel() * kTrophiesPerHallLevel;
    FillCamps(town, TeachUnlockedKinds(town));
}

/// The camps then have room, and whatever else stands in them has been trained since.
void KeepOnlySwordsmen(Realm& realm) {
    constexpr int kSwordsmen = 12;
    const AccountId player = PlantPlayer(realm);
    for (const Data::Unit& troop : TroopsOf(realm, player)) {
        TakeTroop(realm, player, troop.databaseID);
    }
    GiveTroops(realm, player, Data::UnitID::barbarian, kSwordsmen);
}

/// A town that could afford riders and an academy, and has neither.
void PlantUntaught(Realm& realm) {
    EditTown(realm, PlantPlayer(realm), [](Town& town) {
        LayOutGrownTown(town, Data::ZarnUnlockRule(Data::UnitID::kybinh)->townHall);
        std::erase_if(town.buildings, [](const TownBuilding& building) {
            return building.kind == Data::BuildingID::laboratory;
        });
        town.Grant(town.Capacity());
    });
}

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
    const int wanted = WallCap(town.HallLevel()) - 1;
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

/// As `GrowAccount`, but with the full town (`LayOutFullTown`) and two spells.
void GrowAccountFully(Realm& realm, AccountId account) {
    EditTown(realm, account, [](Town& town) {
        LayOutFullTown(town);
        GrowWithTheHall(town);
    });
    GiveSpell(realm, account, Data::SpellID::lightning);
    GiveSpell(realm, account, Data::SpellID::healing);
}

}  // namespace

void GrowAccount(Realm& realm, AccountId account, int hallLevel) {
    EditTown(realm, account, [hallLevel](Town& town) {
        LayOutGrownTown(town, hallLevel);
        GrowWithTheHall(town);
    });
}

void AddArmySeeds(Realm& realm) {
    realm.seeds.Add("midgame",
                    [](Realm& seeded) { GrowAccount(seeded, PlantPlayer(seeded), kMidGameHall); });
    realm.seeds.Add("lategame",
                    [](Realm& seeded) { GrowAccount(seeded, PlantPlayer(seeded), kLateGameHall); });
    realm.seeds.Add("recruiting", KeepOnlySwordsmen);
    realm.seeds.Add("untaught", PlantUntaught);
    realm.seeds.Add("fulltown",
                    [](Realm& seeded) { GrowAccountFully(seeded, PlantPlayer(seeded)); });

    AddSeed(realm, "loosewalls", AddLooseWalls);
    AddSeed(realm, "lastwall", BuildAllWallsButOne);
    AddSeed(realm, "ripe", FillMines);
    AddSeed(realm, "campless", RemoveCamps);
    AddSeed(realm, "penniless", [](Town& town) { town.stock = {}; });
    realm.seeds.Add("smallpost", PlantSmallPost);
}

}  // namespace Orvessa::Keepwright::Server
