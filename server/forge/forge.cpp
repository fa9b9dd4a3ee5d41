/*
 * Enhances gear, merges stones and washes single lines of gear. Each order is checked before
 * anything is taken, and its payments and changes happen inside one EditHero call. In the result,
 * ok says that the order was carried out and success that luck was with it; a failed try still
 * costs silver and stones. Luck ties one Enhance to the next: a failure raises it, a success
 * clears it, and LuckInNextStep cuts it to what the coming step can use.
 */
#include "server/forge/forge.hpp"

#include <algorithm>
#include <map>

#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "data/forge_state.hpp"
#include "server/hero/item_view.hpp"
#include "server/hero/luck.hpp"
#include "server/hero/receipts.hpp"
#include "server/ledger/purse.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

std::string KeyOf(StoneKind kind, int level) {
    return fmt::format("{}{}", kind == StoneKind::Forge ? kForgeStonePrefix : kWashStonePrefix,
                       level);
}

// ---- Enhancing

constexpr std::size_t kStoneSlots = 6;

/// How many of each level.
using Stones = std::map<int, int>;

/// Nothing for a text that no client sends.
std::optional<Stones> StonesIn(std::string_view text) {
    Stones stones;
    // The whole text is refused if one part is bad: a number that cannot be read counts as 0 and
    // falls below the least allowed, and a repeated level makes emplace fail.
    for (const std::string& part : Strings::Split(text, ',')) {
        const auto [levelText, countText] = CutAtColon(part);
        const int level = Parse::Int(levelText).value_or(0);
        const int count = Parse::Int(countText).value_or(0);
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
    const EnhanceStep& step = ForgeRulesOf(hero.realm).enhance.at(item.plus);
    // The first key of the sorted map is the lowest level offered, so this one comparison covers
    // all the stones.
    if (!stones || stones->begin()->first < step.stone) {
        return fmt::format("Lên +{} cần Tinh Thiết từ cấp {} trở lên.", item.plus + 1, step.stone);
    }
    for (const auto& [level, count] : *stones) {
        if (hero.CountOf(KeyOf(StoneKind::Forge, level)) < count) {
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
        // The call comes before `&& paid` so that a failed payment does not skip the stones after
        // it. Objection has already counted everything, so a failure here means that the two
        // disagree, and that throws.
        paid = UseUp(realm, player, KeyOf(StoneKind::Forge, level), count, Cause::forge) && paid;
    }
    if (!paid) {
        throw std::logic_error("the forge took what it had not looked for");
    }
}

// Needs the plus that the item has after the failure, because the cap belongs to the step it will
// try next. Say the failed step has a rate of 40 and the one below it 50: an item that dropped
// keeps at most 50 luck, not 60.
void RaiseLuck(const ForgeRules& rules, OwnedItem& item) {
    item.luck = std::min(item.luck + rules.luckPerFailure, rules.mostLuck);
    item.luck = LuckInNextStep(rules, item);
}

/// Gives the words for the player.
std::string Fail(Realm& realm, AccountId player, OwnedItem& item, bool withCharm) {
    if (item.plus + 1 < kFirstRiskyPlus) {
        return "Thất bại, trang bị giữ nguyên cấp.";
    }
    // Without the charm the second half is not evaluated, so no charm is used up unless the player
    // asked for it.
    if (withCharm && UseUp(realm, player, kCharmKey, 1, Cause::forge)) {
        return fmt::format("Thất bại, Hộ Phù đã giữ cấp +{}.", item.plus);
    }
    --item.plus;
    return fmt::format("Thất bại, trang bị rớt xuống +{}.", item.plus);
}

// ---- Merging

/// Gives the new stone, or nothing. The silver goes either way.
std::optional<Receipt> TryOnce(Realm& realm, AccountId player, StoneKind kind, int level,
                               const MergeStep& step) {
    // The draw comes before the payment because it decides how many stones go: kStonesPerMerge on
    // success, kLostInAFailedMerge otherwise.
    const bool success = LuckOf(realm).Range(0, 100) < step.rate;
    const int used = success ? kStonesPerMerge : kLostInAFailedMerge;
    if (!Take(realm, player, {Currency::bac, step.silver}, Cause::forge) ||
        !UseUp(realm, player, KeyOf(kind, level), used, Cause::forge)) {
        throw std::logic_error("the forge took what it had not looked for");
    }
    return success ? std::optional(GiveNew(realm, player, KeyOf(kind, level + 1), Cause::forge))
                   : std::nullopt;
}

// ---- Washing

std::string Objection(const Hero& hero, const OwnedItem* item, int line, int tier) {
    // The null check must stay first, since KindOf needs an item.
    if (item == nullptr || !hero.KindOf(*item).IsGear()) {
        return "Không có trang bị này trong túi.";
    }
    const ItemKind& kind = hero.KindOf(*item);
    // Lines are counted from 0. Wash later indexes the list with this number, so a negative or too
    // large one has to stop here.
    if (!InRange(line, LinesOf(kind, *item))) {
        return "Món này không có dòng này để tẩy.";
    }
    if (tier < LowestWashTier(kind.rarity) || tier > kTopWashTier) {
        return fmt::format("Món này cần Đá Tẩy Luyện từ bậc {} trở lên.",
                           LowestWashTier(kind.rarity));
    }
    if (hero.CountOf(KeyOf(StoneKind::Wash, tier)) < 1) {
        return fmt::format("Đã hết Đá Tẩy Luyện bậc {}.", tier);
    }
    // Tiers begin with 1 and the list with 0. The tier was checked above, before it serves as an
    // index.
    const int silver = ForgeRulesOf(hero.realm).wash.at(tier - 1).silver;
    return hero.silver < silver ? fmt::format("Cần {} Bạc.", silver) : "";
}

/// A good line is in the upper third of what its kind can have.
AffixLine DrawLine(Realm& realm, bool isGood) {
    const std::vector<Affix>& affixes = ItemTablesOf(realm).affixes;
    Random& dice = LuckOf(realm);
    const Affix& affix = affixes.at(dice.Range(0, Count(affixes)));
    // With least 10 and most 40, firstGood is 40 - 30 / 3 = 30: a good line draws from 30 to 40,
    // another from 10 to 29. The upper end of Range is left out, hence the + 1.
    const int firstGood = affix.most - (affix.most - affix.least) / 3;
    return {affix.id,
            isGood ? dice.Range(firstGood, affix.most + 1) : dice.Range(affix.least, firstGood)};
}

}  // namespace

int LuckInNextStep(const ForgeRules& rules, const OwnedItem& item) {
    // A step with rate 70 leaves room for 30, so of 45 luck only 30 counts. The item must still
    // have a next step, or `at` throws.
    return std::min(item.luck, 100 - rules.enhance.at(item.plus).rate);
}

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
        // The copy takes all the changes and is stored once at the end, through a new lookup, as
        // the payment may have altered the bag in between.
        OwnedItem item = *found;
        const ForgeRules& rules = ForgeRulesOf(realm);
        const EnhanceStep& step = rules.enhance.at(item.plus);
        const int rate =
            EnhanceRate(PointsOf(*stones), step.points, step.rate, LuckInNextStep(rules, item));
        Consume(realm, player, *stones, step.silver);
        result.ok = true;
        result.plusBefore = item.plus;
        result.success = LuckOf(realm).Range(0, 100) < rate;
        if (result.success) {
            ++item.plus;
            item.luck = 0;
            result.message = fmt::format("{} đã lên +{}!", hero.KindOf(item).name, item.plus);
        } else {
            result.message = Fail(realm, player, item, withCharm);
            // Must follow Fail, which may lower the plus that the cap on luck depends on.
            RaiseLuck(rules, item);
        }
        result.plusAfter = item.plus;
        *hero.FindItem(itemId) = item;
    });
    return result;
}

ForgeResult Merge(Realm& realm, AccountId player, StoneKind kind, int level, int times) {
    const ForgeRules& rules = ForgeRulesOf(realm);
    const std::vector<MergeStep>& steps = kind == StoneKind::Forge ? rules.merge : rules.washMerge;
    ForgeResult result;
    // The level is checked as an index here because steps[level - 1] below does not check it.
    if (!InRange(level - 1, steps) || times < 1 || times > kMostMerges) {
        result.message = "Không ghép được đá này.";
        return result;
    }
    const MergeStep& step = steps[level - 1];
    int tries = 0;
    std::vector<Receipt> merged;
    EditHero(realm, player, [&](Hero& hero) {
        // Silver and stones are looked at again before each try, so the loop relies on `hero`
        // showing what TryOnce has just taken. Ten stones at four a merge allow two successes; the
        // two left over end the loop even if more tries were asked for.
        for (; tries < times && hero.silver >= step.silver &&
               hero.CountOf(KeyOf(kind, level)) >= kStonesPerMerge;
             ++tries) {
            if (std::optional<Receipt> stone = TryOnce(realm, player, kind, level, step)) {
                merged.push_back(*std::move(stone));
            }
        }
        for (Receipt& stone : merged) {  // a later merge may have made room for an earlier stone
            stone.waits = FindById(hero.waiting, stone.id) != nullptr;
        }
    });
    // One try is enough for ok, and one new stone for success, however many tries failed. No try
    // at all means that stones or silver were short from the start.
    result.ok = tries > 0;
    result.success = !merged.empty();
    result.message =
        result.ok ? fmt::format("Ghép {} lần: {} thành công, {} thất bại.{}", tries, merged.size(),
                                tries - Count(merged), NoteOnWaiting(realm, merged))
                  : "Cần 4 viên cùng cấp và đủ Bạc.";
    return result;
}

ForgeResult Wash(Realm& realm, AccountId player, std::int64_t itemId, int line, int tier) {
    ForgeResult result;
    EditHero(realm, player, [&](Hero& hero) {
        result.message = Objection(hero, hero.FindItem(itemId), line, tier);
        if (!result.message.empty()) {
            return;
        }
        const WashStep& step = ForgeRulesOf(realm).wash.at(tier - 1);
        // The fee and the stone are taken before the draw, so a failed wash costs them too.
        result.ok = Take(realm, player, {Currency::bac, step.silver}, Cause::forge) &&
                    UseUp(realm, player, KeyOf(StoneKind::Wash, tier), 1, Cause::forge);
        // Looked up only after the payment, because using up a stone may change the bag.
        OwnedItem& item = *hero.FindItem(itemId);
        result.plusBefore = result.plusAfter = item.plus;
        result.success = LuckOf(realm).Range(0, 100) < step.rate;
        if (!result.success) {
            result.message = "Tẩy xịt, trang bị giữ nguyên.";
            return;
        }
        std::vector<AffixLine> lines = LinesOf(hero.KindOf(item), item);
        // Success and quality are separate draws: with a rate of 60 and good at 20, about 12
        // washes in 100 give a good line.
        AffixLine drawn = DrawLine(realm, LuckOf(realm).Range(0, 100) < step.good);
        // Only the same affix is protected: an old 25 stays 25 when 18 is drawn. A different affix
        // replaces the old line whatever its value.
        if (drawn.id == lines[line].id) {
            drawn.value = std::max(drawn.value, lines[line].value);  // nobody pays to lose
        }
        lines[line] = drawn;
        const Affix& affix = AffixOf(realm, drawn.id);
        result.message = fmt::format("Dòng mới: {} +{}{}.", affix.name, drawn.value, affix.unit);
        item.lines = std::move(lines);
    });
    return result;
}

}  // namespace Orvessa::Keepwright::Server
