// What a war starts from.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "data/building.hpp"
#include "data/record.hpp"
#include "server/war/simulation/troops.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

/// War gold, which buys troops and never leaves the war.
struct GoldRules {
    int atStart = 0;
    double perMinute = 0.0;
    int perHouse = 0;  ///< to whoever destroys a building
    int perHall = 0;   ///< to the whole side, when a village falls
    int perCart = 0;   ///< to the whole side, when its cart arrives or the other's is robbed
};
RECORD(GoldRules, atStart, perMinute, perHouse, perHall, perCart);

/// Factors on what the town's tables say of troops and defences.
struct StrengthRules {
    double pace = 1.0;     ///< on how fast troops walk
    double slowest = 0.0;  ///< metres a second at which even engines roll: armies wait for them
    double reach = 1.0;    ///< on how far they shoot
    double healing = 1.0;
    double againstHouses = 1.0;    ///< on the damage that troops do to buildings
    double againstHalls = 1.0;     ///< on any damage to a hall, with which its village falls
    double defences = 1.0;         ///< on the damage that buildings do
    double againstGenerals = 1.0;  ///< on any damage to a general, whose health is a room's
    double ofGenerals = 1.0;       ///< on a general's damage to troops and buildings
};
RECORD(StrengthRules, pace, slowest, reach, healing, againstHouses, againstHalls, defences,
       againstGenerals, ofGenerals);

/// A squad costs what it costs, and has its six men: what they can bear makes it worth its price.
struct TroopRules {
    Data::UnitID id = Data::UnitID::barbarian;
    double health = 1.0;  ///< factor on what the town's tables say
};
RECORD(TroopRules, id, health);

struct CartRules {
    double firstSeconds = 0.0;  ///< from the start of the battle
    double everySeconds = 0.0;
    double speed = 0.0;  ///< metres a second
    double health = 0.0;
};
RECORD(CartRules, firstSeconds, everySeconds, speed, health);

/// How the computer's players make war.
struct BotRules {
    int squadsToMarch = 0;      ///< an army waits until it has so many, or cannot buy more
    int squads = 0;             ///< that it keeps: fewer than a person may
    double thinkSeconds = 0.0;  ///< between two looks at the war
    double guardSeconds = 1.0;  ///< for which an army stays at home while its neighbours march
    double defendWithin = 0.0;  ///< metres to a village of the side that is worth a march home
    double helpWithin = 0.0;    ///< the same, to a person's village
    double robWithin = 0.0;     ///< metres to a cart that is worth a detour
};
RECORD(BotRules, squadsToMarch, squads, thinkSeconds, guardSeconds, defendWithin, helpWithin,
       robWithin);

struct Rules {
    int teamSize = 10;
    double preparationSeconds = 0.0;
    double battleSeconds = 0.0;
    /// Without a person, after which the war no longer waits. It ends when the time is up for which
    /// any room keeps the seat of a lost player.
    double abandonedSeconds = 0.0;
    /// For which the computer leaves the army of a player who is away as it is.
    double awaitedSeconds = 0.0;
    double generalAwaySeconds = 0.0;
    int squads = 0;    ///< the most that a player commands
    int garrison = 0;  ///< squads that guard each village
    GoldRules gold;
    StrengthRules strength;
    std::vector<TroopRules> troops;  ///< kinds that differ from their like in a raid
    CartRules cart;
    BotRules bots;
};
RECORD(Rules, teamSize, preparationSeconds, battleSeconds, abandonedSeconds, awaitedSeconds,
       generalAwaySeconds, squads, garrison, gold, strength, troops, cart, bots);

inline constexpr int kKinds = static_cast<int>(KV_UNITS.size());

/// By kind, then by level.
using FiguresTable = std::array<std::vector<Figures>, kKinds>;

struct Recruits {
    int kind = 0;
    int men = 0;
};

/// What a player brings.
struct Muster {
    std::vector<Data::Building> town;
    std::array<int, kKinds> levels{};  ///< of the player's research
    std::vector<Recruits> trained;     ///< each entry is a squad
    std::vector<Recruits> garrison;
    int gold = 0;
    int cap = 0;  ///< troops
};

struct Setup {
    Rules rules;
    FiguresTable figures;
    std::vector<Muster> musters;  ///< one for each played plot: those of team 0, then of team 1
};

}  // namespace Orvessa::Keepwright::Server::Kharu
