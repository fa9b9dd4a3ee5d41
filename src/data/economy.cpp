/*
 * Computes prices, experience, loot and trophies from plain numbers, without keeping state. Prices
 * and rates that go by level come from tables read through `AtLevel`, which has a fallback for
 * levels outside them; the others come from formulas. Several functions depend on each other's
 * numbers: `ZarnInstantCost` scales the price of `GetInstantBuildRequiredGems`, and
 * `GetTotalXpEarned` is the closed sum of `GetNexLevelRequiredXp`, so these must change together.
 */
#include "data/economy.hpp"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Data {
namespace {

/// Beyond `afterSeconds`, finishing costs `baseGems` and `gemsPerSecond` for the rest.
struct InstantPriceBand {
    int afterSeconds;
    int baseGems;
    float gemsPerSecond;
};
// Ordered from the longest time down, because the first band that matches is taken; with the last
// one first, any positive time would cost 1 gem.
constexpr std::array<InstantPriceBand, 4> kInstantPriceBands = {{
    {.afterSeconds = 86400, .baseGems = 260, .gemsPerSecond = 0.00143f},
    {.afterSeconds = 3600, .baseGems = 20, .gemsPerSecond = 0.00266f},
    {.afterSeconds = 60, .baseGems = 1, .gemsPerSecond = 0.00537f},
    {.afterSeconds = 0, .baseGems = 1, .gemsPerSecond = 0.0f},
}};

// Tables by level, from level 1.
constexpr std::array kSearchCosts = {10,  25,   50,   100,  200,  380,  420,  580,
                                     850, 1000, 1500, 2000, 4000, 6000, 10000};
// The first entry belongs to level 1 and is 0. The last of the 51 entries is 71000.
constexpr std::array kClanLevelXp = {
    0,     500,   1200,  1900,  3100,  3800,  4500,  5200,  5900,  7900,  8600,  9300,  10000,
    10700, 15700, 16400, 17100, 17800, 18500, 23500, 24200, 24900, 25600, 26300, 31300, 32000,
    32700, 33400, 34100, 39100, 39800, 40500, 41200, 41900, 46900, 47600, 48300, 49000, 49700,
    54700, 55400, 56100, 56800, 57500, 62500, 63200, 63900, 64600, 65300, 70300, 71000};
constexpr std::array kStorageLootRates = {0.2, 0.2, 0.2, 0.2, 0.2, 0.2, 0.18, 0.16, 0.14, 0.12};
// One entry shorter than the table above, so level 10 already takes the fallback rate.
constexpr std::array kDarkStorageLootRates = {0.06, 0.06, 0.06, 0.06, 0.06, 0.06, 0.06, 0.06, 0.05};

// Level 1 reads index 0. Zero, negative levels and levels past the end give `otherwise`, so no
// index leaves the table.
template <class T, std::size_t Levels>
T AtLevel(const std::array<T, Levels>& table, int level, T otherwise) {
    return level >= 1 && level <= std::ssize(table) ? table[level - 1] : otherwise;
}

// Converted before subtracting, as the difference of two far-apart `int` values may not fit an
// `int`.
double Gap(int trophies, int otherTrophies) {
    return std::abs(static_cast<double>(trophies) - otherTrophies);
}

/// An underdog's victory is worth more.
int WarWinnings(int winnerTrophies, int loserTrophies, int stars, int maxStars) {
    constexpr double kStake = 20;
    constexpr double kUnderdogRate = 0.05;
    const double bonus =
        winnerTrophies < loserTrophies ? Gap(winnerTrophies, loserTrophies) * kUnderdogRate : 0;
    // With 1000 against 1410 trophies the bonus is 410 * 0.05 = 20.5; 20 of 40 stars then give 0.5
    // * 40.5 = 20.25, so 20. The cast keeps the star share from being an integer division.
    return FloorToInt(static_cast<double>(stars) / maxStars * (bonus + kStake));
}

int Negated(int value) {
    // Widened first, because negating the smallest `int` would overflow.
    return static_cast<int>(-std::int64_t{value});
}

}  // namespace

int GetInstantBuildRequiredGems(int remainedSeconds) {
    for (const InstantPriceBand& band : kInstantPriceBands) {
        // The bound is exclusive: exactly 3600 seconds still falls in the 60-second band. 7200
        // seconds cost 20 plus 3600 * 0.00266, about 9.6, converted by `ToInt`.
        if (remainedSeconds > band.afterSeconds) {
            const float beyond =
                static_cast<float>(remainedSeconds) - static_cast<float>(band.afterSeconds);
            return band.baseGems + ToInt(beyond * band.gemsPerSecond);
        }
    }
    // Reached when no time is left, that is for zero or a negative number of seconds.
    return 0;
}

// Charges the share of the full price that matches the time left: if the whole costs 20 gems, a
// quarter of the time costs 5. Started work costs at least 1 gem.
int ZarnInstantCost(int remainedSeconds, int totalSeconds) {
    if (remainedSeconds < 1 || totalSeconds < 1) {
        // Avoids a division by zero. Without time left the result is 0; without a usable total,
        // the time left is priced by itself.
        return GetInstantBuildRequiredGems(remainedSeconds);
    }
    const double fullPrice = GetInstantBuildRequiredGems(totalSeconds);
    // The `min` caps the price at the full one when more time is left than the total.
    const double price = std::min(remainedSeconds, totalSeconds) * fullPrice / totalSeconds;
    return std::max(1, CeilToInt(price));
}

// Negative amounts count as zero, so a surplus of one resource does not pay for another. 1500
// gold, 600 elixir and 5 dark give 2.1 + 0.5 = 2.6, rounded up to 3.
int GetResourceGemCost(int gold, int elixir, int dark) {
    constexpr double kGemsPerGoldOrElixir = 0.001;
    constexpr double kGemsPerDark = 0.1;
    // Added as doubles: a sum that wrapped would give a negative price.
    const double goldAndElixir = static_cast<double>(std::max(gold, 0)) + std::max(elixir, 0);
    return CeilToInt(goldAndElixir * kGemsPerGoldOrElixir + std::max(dark, 0) * kGemsPerDark);
}

int GetBoostResourcesCost(BuildingID /*id*/, int /*level*/) {
    constexpr int kBoostGems = 20;
    return kBoostGems;
}

// A level outside the table gets a price that is far above the highest entry, 10000.
int GetBattleSearchCost(int townHallLevel) {
    constexpr int kUnaffordable = 999999;
    return AtLevel(kSearchCosts, townHallLevel, kUnaffordable);
}

int GetTowerPotionCost(int floor) {
    return 4 * floor;
}

int GetTowerManaCost(int floor) {
    return 3 * floor;
}

int GetNexLevelRequiredXp(int currentLevel) {
    // Three straight pieces that join without a step.
    const std::int64_t level = currentLevel;
    // The line below would give 0 for level 1.
    if (level == 1) {
        return 30;
    }
    if (level <= 200) {
        // Level 200 gives 9950 and level 201, on the next piece, 10000. The products are formed in
        // 64 bits, so they cannot overflow before the cast.
        return static_cast<int>(50 * level - 50);
    }
    if (level <= 299) {
        return static_cast<int>(500 * level - 90500);
    }
    return static_cast<int>(1000 * level - 240000);
}

// Experience needed to arrive at `level`, so the sum over the levels below it: level 3 gives 30 +
// 50 = 80.
int GetTotalXpEarned(int level) {
    // The sums of the three pieces above; unsigned, so that an absurd level wraps.
    const auto n = static_cast<std::uint32_t>(level);
    if (level == 1) {
        return 0;
    }
    // Ends at 201 and not at 200, since the sum for 201 takes in level 200 as its last term. Both
    // this piece and the next give 995030 there.
    if (level <= 201) {
        return static_cast<int>((n - 2) * (25 * n - 25) + 30);
    }
    if (level <= 299) {
        return static_cast<int>((n - 200) * (250 * n - 40750) + 985530);
    }
    return static_cast<int>((n - 300) * (500 * n - 90500) + 4410530);
}

int GetClanNexLevelRequiredXp(int currentLevel) {
    constexpr int kNoFurtherLevel = 99999999;
    return AtLevel(kClanLevelXp, currentLevel, kNoFurtherLevel);
}

// The awards add up: 3 stars against 5 give 10 + 25 = 35, and 6 against 5 give 85, or 95 with the
// first attack won.
int GetClanWarGainedXP(int gainedStars, int enemyGainedStars, int /*maxStars*/,
                       bool didWonFirstAttack) {
    // Infinite against a starless enemy; NaN, which passes no test, when neither has a star.
    const double ratio = static_cast<double>(gainedStars) / enemyGainedStars;
    const struct {
        bool earned;
        int xp;
    } awards[] = {
        {.earned = ratio >= 0.4, .xp = 10},
        {.earned = ratio >= 0.6, .xp = 25},
        {.earned = gainedStars > enemyGainedStars, .xp = 50},
        {.earned = didWonFirstAttack, .xp = 10},
    };
    int xp = 0;
    for (const auto& award : awards) {
        xp += award.earned ? award.xp : 0;
    }
    return xp;
}

int GetStorageGoldAndElixirLoot(int townHallLevel, float storage) {
    constexpr double kLowestRate = 0.1;
    // At level 7 a storage of 1005 yields 1005 * 0.18 = 180.9, so 180. Levels outside the table,
    // including those below 1, get the lowest rate.
    return FloorToInt(static_cast<double>(storage) *
                      AtLevel(kStorageLootRates, townHallLevel, kLowestRate));
}

int GetStorageDarkElixirLoot(int townHallLevel, float storage) {
    constexpr double kLowestRate = 0.04;
    return FloorToInt(static_cast<double>(storage) *
                      AtLevel(kDarkStorageLootRates, townHallLevel, kLowestRate));
}

int GetMinesGoldAndElixirLoot(int /*townHallLevel*/, float storage) {
    constexpr double kRate = 0.5;
    return FloorToInt(static_cast<double>(storage) * kRate);
}

int GetMinesDarkElixirLoot(int /*townHallLevel*/, float storage) {
    constexpr double kRate = 0.75;
    return FloorToInt(static_cast<double>(storage) * kRate);
}

// The favourite wins less and risks more. For 1310 against 1000 the shifts are 14 and 9: the
// attacker stands to win 16 or lose 29. With the numbers swapped it is 44 or 11.
BattleTrophies GetBattleTrophies(int attackerTrophies, int defenderTrophies) {
    constexpr BattleTrophies kEven{.won = 30, .lost = 20};
    constexpr BattleTrophies kLeast{.won = 2, .lost = 1};
    constexpr double kWinRate = 0.04666666666666667;
    constexpr double kLossRate = 0.03166666666666667;

    const double gap = Gap(attackerTrophies, defenderTrophies);
    const int winShift = FloorToInt(gap * kWinRate);
    const int lossShift = FloorToInt(gap * kLossRate);
    if (attackerTrophies > defenderTrophies) {
        // The shrinking side alone needs a lower limit; the other grows with the gap.
        return {.won = std::max(kEven.won - winShift, kLeast.won), .lost = kEven.lost + lossShift};
    }
    return {.won = kEven.won + winShift, .lost = std::max(kEven.lost - lossShift, kLeast.lost)};
}

WarTrophies GetWarTrophies(int clan1Trophies, int clan2Trophies, int clan1Stars, int clan2Stars,
                           int maxStars) {
    constexpr int kDrawChange = -5;
    // Also catches two clans without stars, so the winner below has at least one. A draw costs
    // both clans, whereas a decided war takes from the loser exactly what the winner gets.
    if (clan1Stars == clan2Stars || (clan1Stars <= 0 && clan2Stars <= 0)) {
        return {.clan1 = kDrawChange, .clan2 = kDrawChange};
    }
    if (clan1Stars > clan2Stars) {
        const int won = WarWinnings(clan1Trophies, clan2Trophies, clan1Stars, maxStars);
        return {.clan1 = won, .clan2 = Negated(won)};
    }
    const int won = WarWinnings(clan2Trophies, clan1Trophies, clan2Stars, maxStars);
    return {.clan1 = Negated(won), .clan2 = won};
}

}  // namespace Orvessa::Keepwright::Data
