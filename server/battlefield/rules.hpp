// The numbers of the battlefield: server/tables/battlefield.json.
#pragma once

#include "data/record.hpp"
#include "net/wire/battlefield/codes.hpp"
#include "server/rooms/field.hpp"

namespace Orvessa::Keepwright::Server {

/// How somebody or something strikes. Distances are in metres.
struct BfStrength {
    int damage = 0;
    int toStructures = 0;  ///< the damage that those take
    float reach = 0.0f;    ///< from edge to edge
    double everySeconds = 0.0;
};
RECORD(BfStrength, damage, toStructures, reach, everySeconds);

struct BfSoldierRules {
    int health = 0;
    float speed = 0.0f;  ///< a second
    BfStrength strength;
    int supplies = 0;  ///< for the hero who fells it
};
RECORD(BfSoldierRules, health, speed, strength, supplies);

struct BfSoldiersRules {
    BfSoldierRules melee;
    BfSoldierRules archer;
    BfSoldierRules siege;
    BfSoldierRules elite;
    BfSoldierRules cart;
    BfSoldierRules general;
    float sight = 0.0f;
    float leash = 0.0f;  ///< how far from its lane a soldier fights

    const BfSoldierRules& Of(int kind) const;
};
RECORD(BfSoldiersRules, melee, archer, siege, elite, cart, general, sight, leash);

struct BfStructureRules {
    BfStrength strength;
    int points = 0;    ///< for the team that fells it
    int supplies = 0;  ///< for each of its heroes
};
RECORD(BfStructureRules, strength, points, supplies);

struct BfStructuresRules {
    BfStructureRules tower;
    BfStructureRules gate;
    BfStructureRules innerTower;
    BfStructureRules hall;

    const BfStructureRules& Of(int kind) const;
};
RECORD(BfStructuresRules, tower, gate, innerTower, hall);

struct BfWaveRules {
    double everySeconds = 0.0;
    int melee = 0;
    int archers = 0;
    int siegeEvery = 0;  ///< every how many waves a siege breaker comes along
    int mostInLane = 0;  ///< a team's soldiers
};
RECORD(BfWaveRules, everySeconds, melee, archers, siegeEvery, mostInLane);

struct BfGeneralRules {
    double awaySeconds = 0.0;  ///< for which the hall can be attacked
    float leash = 0.0f;        ///< from his post
    double slamEverySeconds = 0.0;
    double slamWarningSeconds = 0.0;
    float slamRadius = 0.0f;
    int slamDamage = 0;
};
RECORD(BfGeneralRules, awaySeconds, leash, slamEverySeconds, slamWarningSeconds, slamRadius,
       slamDamage);

struct BfCartRules {
    double firstSeconds = 0.0;
    double everySeconds = 0.0;
    int points = 0;  ///< for one that arrives
    int supplies = 0;
    int elites = 0;      ///< of the next wave in each lane
    int lossPoints = 0;  ///< for the team that destroys it
    int sacks = 0;
    int sackPoints = 0;
    int sackSupplies = 0;  ///< for whoever brings it home
    double sackSeconds = 0.0;
};
RECORD(BfCartRules, firstSeconds, everySeconds, points, supplies, elites, lossPoints, sacks,
       sackPoints, sackSupplies, sackSeconds);

struct BfHeroRules {
    int health = 0;
    double downSeconds = 0.0;
    int supplies = 0;            ///< to begin with
    int potions = 0;             ///< to begin with
    float potionHeals = 0.0f;    ///< of the whole health
    int supplyEverySeconds = 0;  ///< after which each gets one more
    int killSupplies = 0;
    int assistSupplies = 0;
    int killPoints = 0;          ///< for the team
    double assistSeconds = 0.0;  ///< after a blow that still count
};
RECORD(BfHeroRules, health, downSeconds, supplies, potions, potionHeals, supplyEverySeconds,
       killSupplies, assistSupplies, killPoints, assistSeconds);

/// What raises a hero on the glory board.
struct BfGloryRules {
    int kill = 0;
    int assist = 0;
    int soldier = 0;
    int structure = 0;  ///< for its last blow
    int general = 0;
    int cart = 0;
    int sack = 0;
    std::vector<int> titleRanks;  ///< the last rank of each title but the lowest
};
RECORD(BfGloryRules, kill, assist, soldier, structure, general, cart, sack, titleRanks);

struct BattlefieldRules {
    int teamSize = 0;
    double botAfterSeconds = 0.0;
    double prepareSeconds = 0.0;
    double battleSeconds = 0.0;
    double abandonedSeconds = 0.0;  ///< for which a practice goes on without its player
    BfHeroRules heroes;
    BfSoldiersRules soldiers;
    BfStructuresRules structures;
    BfWaveRules waves;
    BfGeneralRules general;
    BfCartRules carts;
    BfGloryRules glory;
};
RECORD(BattlefieldRules, teamSize, botAfterSeconds, prepareSeconds, battleSeconds, abandonedSeconds,
       heroes, soldiers, structures, waves, general, carts, glory);

}  // namespace Orvessa::Keepwright::Server
