// Who may attack which stronghold, and what a battle there brings.
#pragma once

#include "data/battle_report.hpp"
#include "data/hero_state.hpp"
#include "server/frame/request.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/rewards.hpp"
#include "server/town/layout.hpp"
#include "sim/battle.hpp"

namespace Orvessa::Keepwright::Server {

// ---- server/tables/strongholds.json, and each stronghold as a town to attack

struct StrongholdMaster {
    std::string name;
    std::string route;
    int level = 1;  ///< decides which of the route's skills it knows
    int health = 0;
    float damage = 0.0f;
    std::string tier;          ///< of the gear that it shows
    int slamKind = 0;          ///< a boss has one: see `Data::Building::zarnSlamKind`
    float slamSeconds = 0.0f;  ///< from one slam to the warning of the next
    Cell at;
    bool sallies = false;  ///< goes for whoever attacks, as far as the walls let him

    bool IsBoss() const { return slamKind > 0; }
};
RECORD(StrongholdMaster, name, route, level, health, damage, tier, slamKind, slamSeconds, at,
       sallies);

/// He meets whoever comes from behind, where the master does not get past the walls.
struct StrongholdRearGuard {
    Cell at;
    int health = 0;
    float damage = 0.0f;
};
RECORD(StrongholdRearGuard, at, health, damage);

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
    std::optional<StrongholdRearGuard> rearGuard;
    int wallLevel = 1;
    std::vector<Fence> fences;  ///< may share cells
    std::vector<Cell> gates;    ///< of the fences' cells
    std::vector<StrongholdBuildings> buildings;
    Reward reward;  ///< of every win
    std::vector<Drop> firstWin;
    std::vector<Drop> secondWin;
    std::vector<Drop> laterWins;  ///< of every win but the first
};
RECORD(Stronghold, id, name, desc, sectLevel, master, rearGuard, wallLevel, fences, gates,
       buildings, reward, firstWin, secondWin, laterWins);

const std::vector<Stronghold>& AllStrongholds(Realm& realm);

/// The town to attack. Its id is minus the stronghold's, and it holds nothing to loot.
Data::OpponentData OpponentOf(Realm& realm, const Stronghold& stronghold);

/// A stronghold's town, or nothing when this player may not attack it.
std::optional<Data::OpponentData> StrongholdFor(Realm& realm, AccountId account, int id);

/// Answers with the town and the hero, or with the reason of a refusal.
void OpenStronghold(Request& request);

/// For a battle that has ended: keeps the injuries and, for a star or more, gives the rewards.
/// Tells nobody.
ZarnBattleResult SettleStronghold(Realm& realm, AccountId account, int id, const Battle& battle);

/// "+30 Bạc", then the name of each item, and whether it waits for room in the bag.
std::vector<std::string> RewardsInWords(int silver, const std::vector<ZarnItem>& items);

/// What the battle came to, without rewards. For a hero who has a sect.
ZarnBattleResult ResultOf(const Hero& hero, const Stronghold& stronghold, const Battle& battle);

void DescribeStrongholds(const Hero& hero, ZarnState& state);

}  // namespace Orvessa::Keepwright::Server
