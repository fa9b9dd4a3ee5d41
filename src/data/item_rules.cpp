/*
 * Answers questions about items from their string keys and rarities: the level of a stone, the
 * enhancement limits, the success rate and the display name of a weapon. The stone lookups share
 * one prefix parser and the two rarity limits share one table. No call changes anything that a
 * later call depends on.
 */
#include "data/item_rules.hpp"

#include <algorithm>
#include <map>

#include "core/numbers.hpp"
#include "core/parse.hpp"

namespace Orvessa::Keepwright {
namespace {

// A different prefix, a number that does not parse and one outside 1 to `highest` all give 0, so
// callers can read 0 as "not this kind of stone".
int NumberAfter(std::string_view key, std::string_view prefix, int highest) {
    if (!key.starts_with(prefix)) {
        return 0;
    }
    const int number = Parse::Int(key.substr(prefix.size())).value_or(0);
    return number >= 1 && number <= highest ? number : 0;
}

struct RarityRule {
    std::string_view rarity;
    int highestPlus = 0;
    int lowestWashTier = 0;
};

// The row with the empty rarity must stay last: it is what stops the search in `RuleOf`. An
// unknown rarity therefore gets 6 and 1.
constexpr RarityRule kRarities[] = {
    {"vang", 12, 4}, {"cam", 12, 3}, {"tim", 11, 2}, {"xanh", 9, 1}, {"", 6, 1},
};

/// The last row serves all others.
const RarityRule& RuleOf(std::string_view rarity) {
    const RarityRule* rule = kRarities;
    while (!rule->rarity.empty() && rule->rarity != rarity) {
        ++rule;
    }
    return *rule;
}

}  // namespace

int ForgeStoneLevel(std::string_view key) {
    return NumberAfter(key, kForgeStonePrefix, kTopStoneLevel);
}

int WashStoneTier(std::string_view key) {
    return NumberAfter(key, kWashStonePrefix, kTopWashTier);
}

int HighestPlus(std::string_view rarity) {
    return RuleOf(rarity).highestPlus;
}

int LowestWashTier(std::string_view rarity) {
    return RuleOf(rarity).lowestWashTier;
}

int EnhanceRate(std::int64_t points, int neededPoints, int fullRate, int luck) {
    if (neededPoints < 1) {
        return 0;
    }
    // Capped at 1, so surplus points add nothing. With 50 of 100 points, a full rate of 75 and
    // luck 5, 37.5 is floored to 37 and the result is 42.
    const float share =
        std::min(static_cast<float>(points) / static_cast<float>(neededPoints), 1.0f);
    const int rate = FloorToInt(share * static_cast<float>(fullRate));
    // Luck only raises a rate that is already positive; it cannot turn 0 into a chance.
    return rate <= 0 ? 0 : std::min(rate + luck, 100);
}

bool IsForWomen(std::string_view key) {
    return key.starts_with("ITEM_F_");
}

std::string WeaponName(std::string_view key) {
    static const std::map<std::string_view, std::string_view> kNames = {
        {"", "—"},
        {"kiem", "Kiếm"},
        {"dao", "Đao"},
        {"thuong", "Thương"},
        {"con", "Côn"},
        {"chuy", "Chùy"},
        {"quyen", "Quyền"},
        {"cung", "Cung"},
        {"trien_thu", "Tay không / Triền Thủ"},
        {"am_khi", "Ám khí (Phi Đao)"},
        {"tu_tien", "Tụ Tiễn"},
        {"lenh", "Thánh Hỏa Lệnh"},
    };
    // An unknown key is returned unchanged as its own name.
    const auto name = kNames.find(key);
    return std::string(name == kNames.end() ? key : name->second);
}

bool MayChangeHands(std::string_view key) {
    return key != kRouteChangeKey && !key.starts_with(kWashStonePrefix);
}

}  // namespace Orvessa::Keepwright
