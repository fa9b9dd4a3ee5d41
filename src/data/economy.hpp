// The formulas for prices, experience, loot and trophies, and the numbers that both ends need. The
// screens forecast with them; the server's answers settle.
#pragma once

#include <array>

#include "data/kinds.hpp"

namespace Orvessa::Keepwright::Data {

/// Gems for the next builder's hut, by how many the town has.
inline constexpr std::array kHutGems{0, 250, 500, 1000, 2000};

/// A shield of the store. It can be bought again when its own hours are over.
struct ShieldPack {
    int gems = 0;
    int hours = 0;
};
inline constexpr std::array kShieldPacks{ShieldPack{.gems = 10, .hours = 23},
                                         ShieldPack{.gems = 100, .hours = 120},
                                         ShieldPack{.gems = 250, .hours = 840}};

/// How much of a storage's room each of the store's packs fills, for every resource in turn.
inline constexpr std::array kFillPercents{10, 50, 100};

/// Seconds in which a hero's health rises from nothing to full. A knock-out lasts as long.
inline constexpr int kHealingSeconds = 300;

/// Gems to finish a construction now.
int GetInstantBuildRequiredGems(int remainedSeconds);
/// The price of the whole build time, falling in proportion to the time left.
int ZarnInstantCost(int remainedSeconds, int totalSeconds);
/// A gem buys 1000 gold or elixir, or 10 dark elixir. Negative amounts count as 0.
int GetResourceGemCost(int gold, int elixir, int dark);
/// Gems for a production boost.
int GetBoostResourcesCost(BuildingID id, int level);
/// Gold for one search for an opponent.
int GetBattleSearchCost(int townHallLevel);
// Silver for a bottle of the apothecary's, on a floor of the tower.
int GetTowerPotionCost(int floor);
int GetTowerManaCost(int floor);

/// Experience that a player needs to leave this level.
int GetNexLevelRequiredXp(int currentLevel);
/// Experience that it takes to reach this level from level 1.
int GetTotalXpEarned(int level);
int GetClanNexLevelRequiredXp(int currentLevel);
int GetClanWarGainedXP(int gainedStars, int enemyGainedStars, int maxStars, bool didWonFirstAttack);

// What an attacker can take from one building, by the defender's town-hall level.
int GetStorageGoldAndElixirLoot(int townHallLevel, float storage);
int GetStorageDarkElixirLoot(int townHallLevel, float storage);
int GetMinesGoldAndElixirLoot(int townHallLevel, float storage);
int GetMinesDarkElixirLoot(int townHallLevel, float storage);

/// What the attacker stands to win and to lose; both are positive.
struct BattleTrophies {
    int won = 0;
    int lost = 0;
};
BattleTrophies GetBattleTrophies(int attackerTrophies, int defenderTrophies);

/// The change of each clan's trophies.
struct WarTrophies {
    int clan1 = 0;
    int clan2 = 0;
};
/// `maxStars` must be positive.
WarTrophies GetWarTrophies(int clan1Trophies, int clan2Trophies, int clan1Stars, int clan2Stars,
                           int maxStars);

}  // namespace Orvessa::Keepwright::Data
