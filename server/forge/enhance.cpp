/*
 * Tries to raise a piece of gear by one plus level. The stone text is parsed, Objection looks for
 * whatever stands in the way, and only then are silver and stones paid and the dice rolled. A
 * success clears the item's luck; a failure adds to it and, at a risky step, costs a charm or a
 * level. All of this runs inside one EditHero call.
 */
#include <algorithm>
#include <map>

#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "server/forge/forge.hpp"
#include "server/forge/rules.hpp"
#include "server/hero/luck.hpp"
#include "server/ledger/purse.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::size_t kStoneSlots = 6;

/// How many of each level.
using Stones = std::map<int, int>;

std::string KeyOfStone(int level) {
    return fmt::format("{}{}", kForgeStonePrefix, level);
}

/// Nothing for a text that no client sends.
std::optional<Stones> StonesIn(std::string_view text) {
    Stones stones;
    for (const std::string& part : Strings::Split(text, ',')) {
        const auto [levelText, countText] = CutAtColon(part);
        // An unreadable number becomes 0, which the check for less than 1 then refuses.
        const int level = Parse::Int(levelText).value_or(0);
        const int count = Parse::Int(countText).value_or(0);
        // emplace fails on a level that is already there, so "1:3,1:2" is refused as a whole and
        // not added up.
        if (level < 1 || level > kTopStoneLevel || count < 1 ||
            !stones.emplace(level, count).second) {
            return std::nullopt;
        }
    }
    return stones.size() <= kStoneSlots ? std::optional(stones) : std::nullopt;
}

std::int64_t PointsOf(const Stones& stones) {
    std::int64_t points = 0;
    for (const auto& [level, count] : stones) {
        points += count * StonePoints(level);
    }
    return points;
}

/// Empty when the player may go ahead. Nothing is taken yet.
std::string Objection(const Hero& hero, const OwnedItem& item, const std::optional<Stones>& stones,
                      bool withCharm) {
    const ItemKind& kind = hero.KindOf(item);
    if (!kind.IsGear() || item.plus >= HighestPlus(kind.rarity)) {
        return "Món này không cường hoá thêm được.";
    }
    // The entry at the present plus is the step to the next one, so this lookup has to follow the
    // check against the highest plus.
    const EnhanceStep& step = ForgeRulesOf(hero.realm).enhance.at(item.plus);
    // The map is sorted by level, so its first entry is the weakest stone. One stone that is too
    // low spoils the lot: "1:3,4:2" is refused when the step asks for level 2.
    if (!stones || stones->begin()->first < step.stone) {
        return fmt::format("Lên +{} cần Tinh Thiết từ cấp {} trở lên.", item.plus + 1, step.stone);
    }
    for (const auto& [level, count] : *stones) {
        if (hero.CountOf(KeyOfStone(level)) < count) {
            return fmt::format("Không đủ Tinh Thiết cấp {}.", level);
        }
    }
    if (withCharm && item.plus + 1 < kFirstRiskyPlus) {
        return "Hộ Phù chỉ dùng khi cường hoá từ +10 trở lên.";
    }
    if (withCharm && hero.CountOf(kCharmKey) < 1) {
        return "Bạn không có Hộ Phù.";
    }
    return hero.silver < step.silver ? fmt::format("Cần {} Bạc.", step.silver) : "";
}

void Consume(Realm& realm, AccountId player, const Stones& stones, int silver) {
    bool paid = Take(realm, player, {Currency::bac, silver}, Cause::forge);
    for (const auto& [level, count] : stones) {
        // UseUp stands before `&& paid`, so it still runs for the remaining stones after an
        // earlier payment has failed.
        paid = UseUp(realm, player, KeyOfStone(level), count, Cause::forge) && paid;
    }
    if (!paid) {
        throw std::logic_error("the forge took what it had not looked for");
    }
}

/// Gives the words for the player.
std::string Fail(Realm& realm, AccountId player, OwnedItem& item, bool withCharm) {
    const ForgeRules& rules = ForgeRulesOf(realm);
    // Luck grows with each failure, risky or not, up to mostLuck.
    item.luck = std::min(item.luck + rules.luckPerFailure, rules.mostLuck);
    if (item.plus + 1 < kFirstRiskyPlus) {
        return "Thất bại, trang bị giữ nguyên cấp.";
    }
    // The charm is used up only here, so a success or a failure below the risky steps leaves it in
    // the bag.
    if (withCharm && UseUp(realm, player, kCharmKey, 1, Cause::forge)) {
        return fmt::format("Thất bại, Hộ Phù đã giữ cấp +{}.", item.plus);
    }
    --item.plus;
    return fmt::format("Thất bại, trang bị rớt xuống +{}.", item.plus);
}

}  // namespace

ForgeResult Enhance(Realm& realm, AccountId player, std::int64_t itemId, std::string_view stoneText,
                    bool withCharm) {
    ForgeResult result;
    EditHero(realm, player, [&](Hero& hero) {
        OwnedItem* found = hero.FindItem(itemId);
        if (found == nullptr) {
            result.message = "Không có món này trong túi.";
            return;
        }
        const std::optional<Stones> stones = StonesIn(stoneText);
        result.message = Objection(hero, *found, stones, withCharm);
        if (!result.message.empty()) {
            return;
        }
        // Work goes on in a copy, which is written back through a new FindItem. So nothing depends
        // on `found` staying valid while the payment changes what the hero owns.
        OwnedItem item = *found;
        const EnhanceStep& step = ForgeRulesOf(realm).enhance.at(item.plus);
        const int rate = EnhanceRate(PointsOf(*stones), step.points, step.rate, item.luck);
        Consume(realm, player, *stones, step.silver);
        result.ok = true;
        result.plusBefore = item.plus;
        // With a rate of 30, the draws from 0 to 29 succeed.
        result.success = LuckOf(realm).Range(0, 100) < rate;
        if (result.success) {
            ++item.plus;
            item.luck = 0;
            result.message = fmt::format("{} đã lên +{}!", hero.KindOf(item).name, item.plus);
        } else {
            result.message = Fail(realm, player, item, withCharm);
        }
        result.plusAfter = item.plus;
        *hero.FindItem(itemId) = item;
    });
    return result;
}

}  // namespace Orvessa::Keepwright::Server
