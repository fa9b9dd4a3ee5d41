/*
 * Replaces one affix line of a piece of gear with a newly drawn one, for one wash stone and some
 * silver. Objection checks the request before anything is taken. The price is then paid whatever
 * the outcome; one draw decides on success, a second on whether the line is a good one, and
 * DrawLine picks its affix and value.
 */
#include "core/numbers.hpp"
#include "server/forge/forge.hpp"
#include "server/forge/rules.hpp"
#include "server/hero/item_view.hpp"
#include "server/hero/luck.hpp"
#include "server/ledger/purse.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

std::string KeyOfWashStone(int tier) {
    return fmt::format("{}{}", kWashStonePrefix, tier);
}

// Gives the message for the player, or an empty text when the wash may go ahead. The order
// matters: the null test comes before the item's kind is read, and the tier is bounded before it
// picks a wash step.
std::string Objection(const Hero& hero, const OwnedItem* item, int line, int tier) {
    if (item == nullptr || !hero.KindOf(*item).IsGear()) {
        return "Không có trang bị này trong túi.";
    }
    const ItemKind& kind = hero.KindOf(*item);
    if (!InRange(line, LinesOf(kind, *item))) {
        return "Món này không có dòng này để tẩy.";
    }
    if (tier < LowestWashTier(kind.rarity) || tier > kTopWashTier) {
        return fmt::format("Món này cần Đá Tẩy Luyện từ bậc {} trở lên.",
                           LowestWashTier(kind.rarity));
    }
    if (hero.CountOf(KeyOfWashStone(tier)) < 1) {
        return fmt::format("Đã hết Đá Tẩy Luyện bậc {}.", tier);
    }
    const int silver = ForgeRulesOf(hero.realm).wash.at(tier - 1).silver;
    return hero.silver < silver ? fmt::format("Cần {} Bạc.", silver) : "";
}

/// A good line is in the upper third of what its kind can have.
AffixLine DrawLine(Realm& realm, bool isGood) {
    const std::vector<Affix>& affixes = ItemTablesOf(realm).affixes;
    Random& dice = LuckOf(realm);
    const Affix& affix = affixes.at(dice.Range(0, Count(affixes)));
    // For 10 to 40 this is 40 - 30 / 3 = 30: good lines get 30 to 40, the others 10 to 29.
    const int firstGood = affix.most - (affix.most - affix.least) / 3;
    return {affix.id,
            isGood ? dice.Range(firstGood, affix.most + 1) : dice.Range(affix.least, firstGood)};
}

}  // namespace

ForgeResult Wash(Realm& realm, AccountId player, std::int64_t itemId, int line, int tier) {
    ForgeResult result;
    EditHero(realm, player, [&](Hero& hero) {
        result.message = Objection(hero, hero.FindItem(itemId), line, tier);
        if (!result.message.empty()) {
            return;
        }
        const WashStep& step = ForgeRulesOf(realm).wash.at(tier - 1);
        // Here ok means that the price was paid and success that the line changed, so a failed
        // wash is ok without success.
        result.ok = Take(realm, player, {Currency::bac, step.silver}, Cause::forge) &&
                    UseUp(realm, player, KeyOfWashStone(tier), 1, Cause::forge);
        // Looked up only after the payment, so no pointer to the item is held across UseUp.
        OwnedItem& item = *hero.FindItem(itemId);
        result.plusBefore = result.plusAfter = item.plus;
        result.success = LuckOf(realm).Range(0, 100) < step.rate;
        if (!result.success) {
            result.message = "Tẩy xịt, trang bị giữ nguyên.";
            return;
        }
        // Only the entry at `line` is overwritten; the whole list then goes back to the item.
        std::vector<AffixLine> lines = LinesOf(hero.KindOf(item), item);
        const AffixLine& drawn = lines[line] =
            DrawLine(realm, LuckOf(realm).Range(0, 100) < step.good);
        const Affix& affix = AffixOf(realm, drawn.id);
        result.message = fmt::format("Dòng mới: {} +{}{}.", affix.name, drawn.value, affix.unit);
        item.lines = std::move(lines);
    });
    return result;
}

}  // namespace Orvessa::Keepwright::Server
