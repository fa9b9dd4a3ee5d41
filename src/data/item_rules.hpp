// What an item's key and rarity mean to the forge, the market and the hero who carries it.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace Orvessa::Keepwright {

inline constexpr std::string_view kForgeStonePrefix = "ITEM_TINH_THIET_";
inline constexpr std::string_view kWashStonePrefix = "ITEM_TAY_LUYEN_";
inline constexpr std::string_view kCharmKey = "ITEM_HO_PHU";
inline constexpr std::string_view kRouteChangeKey = "ITEM_TAY_TUY";

inline constexpr int kTopStoneLevel = 10;
inline constexpr int kTopWashTier = 5;
inline constexpr int kTopPlus = 12;
/// From this plus level on, a failure costs a level, and a charm keeps it.
inline constexpr int kFirstRiskyPlus = 10;
/// How many stones become one of the next level.
inline constexpr int kStonesPerMerge = 4;
/// Of these, when it fails; the others come back.
inline constexpr int kLostInAFailedMerge = 2;

/// 1 to 10, or 0 for another item.
int ForgeStoneLevel(std::string_view key);
/// 1 to 5, or 0 for another item.
int WashStoneTier(std::string_view key);
/// `level` is 1 to 10.
constexpr std::int64_t StonePoints(int level) {
    return std::int64_t{1} << (2 * (level - 1));
}

/// The highest plus level of gear of this rarity.
int HighestPlus(std::string_view rarity);
/// The lowest wash stone that works on gear of this rarity.
int LowestWashTier(std::string_view rarity);

/// What a weapon of plus 1 to 12 adds to its hero's attack, in percent. Other gear adds a fifth of
/// it to the hero's health.
inline constexpr std::array<int, kTopPlus> kHeroPercentByPlus = {2,  4,  6,  8,  10, 12,
                                                                 14, 16, 18, 20, 22, 25};
inline constexpr int kWeaponShareOfOtherGear = 5;

/// The chance of an enhancement, in percent: the full rate with enough stone points, less with
/// fewer. Luck only helps where there is a chance.
int EnhanceRate(std::int64_t points, int neededPoints, int fullRate, int luck);

/// Whether this armour or helm is for a woman's figure. The others are for a man's.
bool IsForWomen(std::string_view key);

/// What players call the kind of weapon. Anything else than a key stands for itself, and no key is
/// "—".
std::string WeaponName(std::string_view key);

/// Whether an item of this kind may be sold to, traded with or given to another player.
bool MayChangeHands(std::string_view key);

}  // namespace Orvessa::Keepwright
