// The numbers of the fights on the tower's floors: server/tables/floors.json.
#pragma once

#include "data/record.hpp"
#include "server/hero/items.hpp"
#include "server/rooms/field.hpp"

namespace Orvessa::Keepwright::Server {

/// A kind of monster, compared with a hero who is as strong as the floor.
struct MonsterKind {
    float health = 0.0f;  ///< usual blows of that hero
    float damage = 0.0f;  ///< a blow's share of that hero's health
    float speed = 0.0f;   ///< metres a second
    float reach = 0.0f;   ///< metres, from edge to edge
    float radius = 0.0f;
    double everySeconds = 0.0;  ///< between two blows
};
RECORD(MonsterKind, health, damage, speed, reach, radius, everySeconds);

/// What an elite or a boss has of the usual.
struct MonsterRank {
    float health = 1.0f;
    float damage = 1.0f;
    int silver = 1;
    float size = 1.0f;
};
RECORD(MonsterRank, health, damage, silver, size);

/// A bottle that the apothecary sells. The hero drinks it by itself, when it is hurt.
struct BottleRules {
    int atFirst = 0;  ///< that a newcomer has
    int most = 0;
    double everySeconds = 0.0;
};
RECORD(BottleRules, atFirst, most, everySeconds);

struct TowerFloorPlan {
    int monsters = 0;        ///< at the same time
    bool bossFirst = false;  ///< a boss is there from the start
    std::vector<int> kinds;
    int silver = 0;  ///< these two for a usual monster
    int xp = 0;
    /// Of every monster. A boss tries each several times, and leaves the first if nothing came.
    std::vector<Drop> drops;
};
RECORD(TowerFloorPlan, monsters, bossFirst, kinds, silver, xp, drops);

struct TowerFightRules {
    double prepareSeconds = 0.0;
    double countdownSeconds = 0.0;  ///< after the last second of the player's time
    int revivals = 0;
    double reviveSeconds = 0.0;
    double respawnSeconds = 0.0;  ///< until a dead monster's place is taken
    int killsForBoss = 0;
    int bossTries = 0;  ///< for each drop
    float eliteChance = 0.0f;
    float nearest = 0.0f;  ///< metres from the middle, where monsters live
    float farthest = 0.0f;
    float sight = 0.0f;
    float apothecaryReach = 0.0f;
    float potionHeals = 0.0f;  ///< of the hero's health
    float potionBelow = 0.0f;
    BottleRules potion;
    BottleRules mana;
    MonsterRank elite;
    MonsterRank boss;
    int bossKind = 0;
    int leastStrength = 0;           ///< of the hero for whom a floor is made: see `TowerFloor`
    std::vector<MonsterKind> kinds;  ///< by number
    std::vector<TowerFloorPlan> floors;
};
RECORD(TowerFightRules, prepareSeconds, countdownSeconds, revivals, reviveSeconds, respawnSeconds,
       killsForBoss, bossTries, eliteChance, nearest, farthest, sight, apothecaryReach, potionHeals,
       potionBelow, potion, mana, elite, boss, bossKind, leastStrength, kinds, floors);

}  // namespace Orvessa::Keepwright::Server
