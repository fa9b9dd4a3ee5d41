/*
 * Answers what a player does with his items: wearing, taking off, selling, discarding and using
 * them. `HandleBag` keeps the shop flag and passes quick sales to `QuickSell` and the rest to
 * `HandleItem`, which finds the item and picks the rule. The rules change the `Hero` they are
 * given and store nothing themselves, so the caller has to load and keep him. Bag orders are
 * answered with a code and a text, while `Wear` and `TakeOff` give the bare text.
 */
#include "server/hero/bag.hpp"

#include <utility>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "net/wire/hero_codes.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/health.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/item_view.hpp"
#include "server/hero/receipts.hpp"
#include "server/hero/rewards.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr const char* kNoSuchItem = "Không có món này trong túi.";
constexpr const char* kLastWeapon = "Đây là vũ khí cuối cùng của tướng.";
/// Its figure then holds the plain weapon of its route.
constexpr const char* kUnarmed =
    "Ô vũ khí trống: tướng cầm binh khí thường, đánh nhà và cứ điểm không có võ công.";

std::string Reject(std::string_view why) {
    return fmt::format("{} {}", HeroCodes::INV_REJECT, why);
}

// An empty answer means that the item can be worn. `IsGear` has to be asked first, since the later
// checks read the family and the tier. An empty `slot` accepts whichever slot the item belongs to.
std::string WhyNotWearable(const Hero& hero, const ItemKind& kind, std::string_view slot) {
    if (!kind.IsGear() || (!slot.empty() && slot != kind.family->slot)) {
        return "Món này không mặc được vào ô đó.";
    }
    if (!kind.family->Fits(hero.OwnSect(), hero.OwnRoute())) {
        return "Món này không hợp với môn phái và nhánh của bạn.";
    }
    if (hero.sectLevel < kind.tier->sectLevel) {
        return fmt::format("Cần môn phái cấp {}.", kind.tier->sectLevel);
    }
    const int hall = GearSlotOf(hero.realm, kind.family->slot).unlockTH;
    return hero.HallLevel() < hall ? fmt::format("Cần Nhà Chính cấp {}.", hall) : "";
}

// Counts only what he could take up right now: a weapon above his sect level or hall level does
// not fit, and before a sect is chosen none does.
bool FitsHand(const Hero& hero, const OwnedItem& item) {
    return hero.HasSect() && WhyNotWearable(hero, hero.KindOf(item), kWeaponSlot).empty();
}

/// Without a weapon the hero has no skill, either.
bool IsLastWeapon(const Hero& hero, const OwnedItem& item) {
    // Only an unarmed hero can have a last weapon, for otherwise one is in his hand. With two
    // fitting weapons in the bag either may go, and then the other is held back.
    return hero.WornIn(kWeaponSlot) == nullptr && FitsHand(hero, item) &&
           std::ranges::count_if(hero.items,
                                 [&](const OwnedItem& each) { return FitsHand(hero, each); }) == 1;
}

std::string Sell(Hero& hero, const OwnedItem& item, bool confirmed) {
    const ItemKind& kind = hero.KindOf(item);
    if (IsLastWeapon(hero, item)) {
        return Reject(kLastWeapon);
    }
    if (kind.price <= 0) {
        return Reject("Thương nhân không mua món này.");
    }
    // The client asks the player about others, too; this one must never go without.
    if (kind.rarity == "vang" && !confirmed) {
        return Reject("Cần xác nhận trước.");
    }
    // The whole stack goes at once: 3 pieces at 40 bring 120.
    const int price = kind.price * item.stack;
    const std::string name = ItemName(hero.realm, item);
    hero.Earn(price);
    hero.Spend(item.id);
    return fmt::format("{} Đã bán {}: +{} Bạc", HeroCodes::SELL_OK, name, Written(price));
}

/// Sells what is plain, and spares the weapons that an unarmed hero could take up. Our client
/// counts in the same way; others also count what is kept.
std::string QuickSell(Hero& hero, const BagOrder& order) {
    const bool isArmed = hero.WornIn(kWeaponSlot) != nullptr;
    const auto matches = [&](const OwnedItem& item) {
        const ItemKind& kind = hero.KindOf(item);
        return !item.worn && kind.price > 0 && kind.IsGear() &&
               ((order.white && kind.rarity == "trang") || (order.blue && kind.rarity == "xanh"));
    };
    // The ids are gathered first and spent after all checks, so a refused order changes nothing
    // and the list is not altered while it is walked.
    std::vector<std::int64_t> sold;
    int total = 0;
    int kept = 0;
    int keptTotal = 0;
    for (const OwnedItem& item : hero.items) {
        // A price of 0 marks what the order does not cover, so such items are neither sold nor
        // counted as kept.
        const int price = matches(item) ? hero.KindOf(item).price * item.stack : 0;
        if (price > 0 && !item.IsForged() && (isArmed || !FitsHand(hero, item))) {
            sold.push_back(item.id);
            total += price;
        } else if (price > 0) {
            ++kept;
            keptTotal += price;
        }
    }
    if (!hero.shopOpen) {
        return Reject("Hãy gặp thương nhân để bán nhanh.");
    }
    const auto asksFor = [&](int count, int silver) {
        return order.count == count && order.total == silver;
    };
    const int plain = Count(sold);
    // The order must name the count and sum the player saw, or the bag has changed since. With 5
    // items to sell for 100 and 2 kept worth 60, both 5 for 100 and 7 for 160 are accepted, yet
    // only the 5 are sold and only 100 is paid.
    if (order.count < 1 || (!asksFor(plain, total) && !asksFor(plain + kept, total + keptTotal))) {
        return Reject("Túi đồ đã thay đổi, hãy xem lại.");
    }
    // Reached only when something matched but all of it is kept, since a count below 1 has been
    // refused already.
    if (sold.empty()) {
        return Reject(
            "Đồ đã cường hoá hay tẩy luyện được giữ lại, cả vũ khí khi tướng đang tay không.");
    }
    for (const std::int64_t id : sold) {
        hero.Spend(id);
    }
    hero.Earn(total);
    return fmt::format("{} Đã bán {} món: +{} Bạc", HeroCodes::QSELL_OK, plain, Written(total));
}

// The last weapon is refused before the confirmation is looked at, so confirming does not help.
std::string Discard(Hero& hero, const OwnedItem& item, bool confirmed) {
    if (IsLastWeapon(hero, item)) {
        return Reject(kLastWeapon);
    }
    if (!confirmed) {
        return Reject("Cần xác nhận trước.");
    }
    hero.Spend(item.id);
    return fmt::format("{} Đã vứt {}", HeroCodes::DISCARD_OK, ItemName(hero.realm, item));
}

std::string DrinkPotion(Hero& hero, const OwnedItem& potion) {
    // Checked before the potion is spent, so that none is wasted on a hero who is whole.
    if (HealthOf(hero).IsFull()) {
        return Reject("Tướng đang đầy máu.");
    }
    hero.SpendOne(potion.id);
    hero.wound.reset();
    return fmt::format("{} Tướng đã hồi đầy máu.", HeroCodes::USE_OK);
}

// The potion is known by its key, other usable items by their supply. The drops of a supply are
// rolled in their order and the first that yields a key ends the search, so one use gives at most
// one item.
std::string Use(Hero& hero, const OwnedItem& item) {
    if (item.key == kPotionKey) {
        return DrinkPotion(hero, item);
    }
    if (const Supply* supply = hero.KindOf(item).supply) {
        for (const Drop& drop : supply->holds) {
            if (const std::optional<std::string> key = RollDrop(hero, drop)) {
                // Spent only once a roll has succeeded: a supply that yields nothing stays in the
                // bag.
                hero.SpendOne(item.id);
                const Receipt found = hero.Give(*key);
                return fmt::format("{} Nhận được {}.{}", HeroCodes::USE_OK,
                                   ItemName(hero.realm, found), NoteOnWaiting(hero.realm, {found}));
            }
        }
    }
    return Reject("Món này không dùng được.");
}

std::string HandleItem(Hero& hero, const BagOrder& order) {
    const OwnedItem* found = hero.FindItem(order.itemId);
    // A worn item is treated as if it were not in the bag; it has to be taken off before it can be
    // sold, discarded or used.
    if (found == nullptr || found->worn) {
        return Reject(kNoSuchItem);
    }
    const OwnedItem item = *found;  // a copy, for it outlives its place in the bag
    switch (order.operation) {
        case BagOperation::Sell:
            return Sell(hero, item, order.confirmed);
        case BagOperation::Discard:
            return Discard(hero, item, order.confirmed);
        case BagOperation::Use:
            return Use(hero, item);
        default:
            return Reject("Yêu cầu không hợp lệ.");
    }
}

}  // namespace

// An empty answer means that it is worn now. No room in the bag is needed, because the old item
// takes the place of the new one.
std::string Wear(Hero& hero, std::int64_t itemId, std::string_view slot) {
    OwnedItem* item = hero.FindItem(itemId);
    if (item == nullptr) {
        return kNoSuchItem;
    }
    const ItemKind& kind = hero.KindOf(*item);
    if (std::string why = WhyNotWearable(hero, kind, slot); !why.empty()) {
        return why;
    }
    const OwnedItem* worn = hero.WornIn(kind.family->slot);
    // With an empty slot `old` is the item itself. The flag must therefore be cleared before it is
    // set: the other way round, the item would end up not worn. The swap then exchanges it with
    // itself and changes nothing.
    OwnedItem* old = worn != nullptr ? hero.FindItem(worn->id) : item;
    old->worn = false;
    item->worn = true;
    std::swap(*old, *item);  // The one taken off lies in the bag where the other lay.
    return "";
}

std::string TakeOff(Hero& hero, std::string_view slot) {
    const OwnedItem* worn = hero.WornIn(slot);
    if (worn == nullptr) {
        // For the weapon slot the answer is `kUnarmed` both here and after a weapon has been taken
        // off, so that text alone does not tell whether anything changed.
        return slot == kWeaponSlot ? kUnarmed : "Ô này đang trống.";
    }
    // What is worn takes no place in the bag, so taking it off needs a free one.
    if (hero.IsBagFull()) {
        return "Túi đã đầy.";
    }
    hero.FindItem(worn->id)->worn = false;
    return slot == kWeaponSlot ? kUnarmed : "";
}

std::string HandleBag(Hero& hero, const BagOrder& order) {
    switch (order.operation) {
        case BagOperation::OpenShop:
            // `QuickSell` refuses while this flag is unset.
            hero.shopOpen = true;
            return std::string(HeroCodes::SHOP_OPEN);
        case BagOperation::CloseShop:
            hero.shopOpen = false;
            return std::string(HeroCodes::SHOP_CLOSED);
        case BagOperation::QuickSell:
            return QuickSell(hero, order);
        default:
            return HandleItem(hero, order);
    }
}

void DescribeBag(const Hero& hero, const Town& town, ZarnState& state) {
    state.slots = ItemTablesOf(hero.realm).slots;
    state.silver = hero.silver;
    state.shopOpen = hero.shopOpen;
    state.bagUsed = hero.BagUsed();
    state.bagMax = HeroRulesOf(hero.realm).bagSize;
    state.bagPending = Count(hero.waiting);
    // Worn items are listed as well, and those that still wait for room are only counted above.
    // The views are appended, so `state` should come with an empty list.
    for (const OwnedItem& item : hero.items) {
        state.items.push_back(ItemView(hero, town, item));
    }
}

}  // namespace Orvessa::Keepwright::Server
