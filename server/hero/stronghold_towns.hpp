// The strongholds of server/tables/strongholds.json, and each as a town to attack.
#pragma once

#include "data/battle_report.hpp"
#include "server/hero/rewards.hpp"
#include "server/town/fence.hpp"

namespace Orvessa::Keepwright::Server {

struct StrongholdMaster {
    std::string name;
    std::string route;
    int level = 1;  ///< decides which of the route's skills it knows
    int health = 0;
    float damage = 0.0f;
    std::string tier;  ///< of the gear that it shows
    int slamKind = 0;  ///< a boss has one: see `Data::Building::zarnSlamKind`
    Cell at;

    bool IsBoss() const { return slamKind > 0; }
};
RECORD(StrongholdMaster, name, route, level, health, damage, tier, slamKind, at);

/// Buildings alike.
struct StrongholdBuildings {
    Data::BuildingID id = Data::BuildingID::townhall;
    int level = 1;  ///< an obstacle's is its look
    std::vector<Cell> at;
    std::string figure;  ///< of a guard who is no archer, but fights at arm's length
};
RECORD(StrongholdBuildings, id, level, at, figure);

struct Stronghold {
    int id = 0;  ///< from 1, in the table's order; each opens when the one before has fallen
    std::string name;
    std::string desc;
    int sectLevel = 1;
    StrongholdMaster master;
    int wallLevel = 1;
    std::vector<Fence> fences;  ///< may share cells
    std::vector<Cell> gates;    ///< of the fences' cells
    std::vector<StrongholdBuildings> buildings;
    Reward reward;  ///< of every win
    std::vector<Drop> firstWin;
    std::vector<Drop> secondWin;
    std::vector<Drop> laterWins;  ///< of every win but the first
};
RECORD(Stronghold, id, name, desc, sectLevel, master, wallLevel, fences, gates, buildings, reward,
       firstWin, secondWin, laterWins);

const std::vector<Stronghold>& AllStrongholds(Realm& realm);

/// Its id is minus the stronghold's. It holds nothing to loot.
Data::OpponentData OpponentOf(Realm& realm, const Stronghold& stronghold);

}  // namespace Orvessa::Keepwright::Server
