/*
 * Pins the game's price, experience, loot and trophy formulas to known values. Most tests walk a
 * table whose rows sit on either side of a threshold, so a shifted boundary fails at a precise
 * argument. Values outside a function's range are listed too, since callers get a fixed result
 * there instead of an error.
 */
#include "data/economy.hpp"

#include <climits>
#include <utility>

#include <gtest/gtest.h>

namespace Orvessa::Keepwright::Data {
namespace {

// Takes a plain function pointer, so a lambda passed here must not capture anything.
void ExpectValues(int (*function)(int), std::initializer_list<std::pair<int, int>> cases) {
    for (const auto& [argument, value] : cases) {
        EXPECT_EQ(function(argument), value) << argument;
    }
}

TEST(Economy, PricesFinishingAtOnce) {
    ExpectValues(GetInstantBuildRequiredGems, {{-5, 0},
                                               {0, 0},
                                               {1, 1},
                                               {60, 1},
                                               {61, 1},
                                               {3600, 20},
                                               {3601, 20},
                                               {7200, 29},
                                               {86400, 240},
                                               {86401, 260},
                                               {172800, 383},
                                               {604800, 1001}});
    const struct {
        int left, total, gems;
    } cases[] = {{1, 3600, 1},     {1801, 3600, 11}, {3600, 3600, 20},
                 {9999, 3600, 20}, {7200, 0, 29},    {0, 3600, 0}};
    // The price follows the share of time left: 1801 of 3600 s costs 20 * 1801 / 3600 = 10.006,
    // rounded up to 11. More time left than the total costs the full 20, and a total of 0 prices
    // the time left by itself, 29 for 7200 s.
    for (const auto& c : cases) {
        EXPECT_EQ(ZarnInstantCost(c.left, c.total), c.gems) << c.left << " of " << c.total;
    }
}

TEST(Economy, PricesResourcesAndSearches) {
    const struct {
        int gold, elixir, dark, gems;
    } cases[] = {{0, 0, 0, 0},
                 {1, 0, 0, 1},
                 {500, 500, 0, 1},
                 {1001, 0, 0, 2},
                 {0, 0, 10, 1},
                 {-5000, 0, 11, 2},
                 {INT_MAX, INT_MAX, 0, 4294968}};
    // Gold and elixir are added before rounding up by thousands, so 500 and 500 cost one gem. A
    // negative amount counts as nothing and does not lower the price of the dark elixir. Twice
    // INT_MAX is 4294967294, so the sum needs more than an int.
    for (const auto& c : cases) {
        EXPECT_EQ(GetResourceGemCost(c.gold, c.elixir, c.dark), c.gems) << c.gold << "," << c.dark;
    }
    // Levels outside 1 to 15 get the prohibitive price 999999.
    ExpectValues(GetBattleSearchCost, {{0, 999999}, {1, 10}, {15, 10000}, {16, 999999}});
}

TEST(Economy, TotalExperienceIsTheSumOfTheLevels) {
    ExpectValues(GetNexLevelRequiredXp,
                 {{1, 30}, {200, 9950}, {201, 10000}, {299, 59000}, {300, 60000}});
    int sum = 0;
    for (int level = 1; level < 500; ++level) {
        // The total is compared before this level's own requirement is added: level 1 stands at 0,
        // level 2 at 30.
        ASSERT_EQ(GetTotalXpEarned(level), sum) << level;
        sum += GetNexLevelRequiredXp(level);
    }
}

TEST(Economy, ClanExperience) {
    ExpectValues(GetClanNexLevelRequiredXp,
                 {{0, 99999999}, {1, 0}, {25, 31300}, {51, 71000}, {52, 99999999}});
    const struct {
        int stars, enemyStars;
        bool wonFirst;
        int xp;
    } cases[] = {{0, 0, false, 0},
                 {3, 10, true, 10},
                 {4, 10, false, 10},
                 {6, 10, false, 35},
                 {1, 0, true, 95}};
    // Stars earn experience even for the side that has fewer: six against ten give 35.
    for (const auto& c : cases) {
        EXPECT_EQ(GetClanWarGainedXP(c.stars, c.enemyStars, 30, c.wonFirst), c.xp) << c.stars;
    }
}

TEST(Economy, LootFallsWithTheTownHall) {
    // 1004 leaves a remainder that must be cut off: level 7 takes 18 percent, 180.72, and yields
    // 180. Level 0 gets the same as the lowest share.
    ExpectValues([](int level) { return GetStorageGoldAndElixirLoot(level, 1004); },
                 {{0, 100}, {6, 200}, {7, 180}, {10, 120}, {11, 100}});
    ExpectValues([](int level) { return GetStorageDarkElixirLoot(level, 1004); },
                 {{0, 40}, {8, 60}, {9, 50}, {10, 40}});
    EXPECT_EQ(GetMinesGoldAndElixirLoot(1, 3), 1);
    EXPECT_EQ(GetMinesDarkElixirLoot(1, 3), 2);
}

TEST(Economy, TrophiesFavourTheWeakerSide) {
    const struct {
        int attacker, defender, won, lost;
    } raids[] = {{1000, 1000, 30, 20},
                 {1300, 1000, 16, 29},
                 {1000, 1300, 44, 11},
                 {2000, 1000, 2, 51},
                 {1000, 2000, 76, 1}};
    // With a lead of 300 trophies the attacker wins only 16 and risks 29; with 300 fewer it wins
    // 44 and risks 11.
    for (const auto& raid : raids) {
        const auto [won, lost] = GetBattleTrophies(raid.attacker, raid.defender);
        EXPECT_EQ(std::pair(won, lost), std::pair(raid.won, raid.lost));
    }
    // Clan 1 has 100 trophies fewer.
    const struct {
        int stars1, stars2, change1, change2;
    } wars[] = {{2, 2, -5, -5}, {0, -1, -5, -5}, {3, 1, 25, -25}, {1, 2, -13, 13}};
    // A draw costs both clans 5, and a star count of -1 draws with 0. Beating the stronger clan
    // moves 25 trophies, beating the weaker one only 13.
    for (const auto& war : wars) {
        const auto [clan1, clan2] = GetWarTrophies(400, 500, war.stars1, war.stars2, 3);
        EXPECT_EQ(std::pair(clan1, clan2), std::pair(war.change1, war.change2));
    }
}

}  // namespace

}  // namespace Orvessa::Keepwright::Data
