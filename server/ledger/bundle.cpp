/*
 * Packs items and two currencies into one snapshot, checks it against what the owner has later,
 * and moves it through the ledger as separate holds. Packing takes nothing from the owner;
 * `HoldBundle` does, and expects `StillHas` to have been true just before. The ids that it returns
 * are what `ReleaseBundle` needs to hand everything on.
 */
#include "server/ledger/bundle.hpp"

#include <algorithm>

#include "core/strings.hpp"
#include "server/hero/item_name.hpp"
#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// Sums of zero are dropped because `HoldMoney` refuses them, and `HoldBundle` would then throw on
// the missing hold.
std::vector<Money> MoneyOf(const Bundle& bundle) {
    std::vector<Money> money{{Currency::knb, bundle.knb}, {Currency::bac, bundle.bac}};
    std::erase_if(money, [](const Money& part) { return part.amount == 0; });
    return money;
}

/// Parts what was chosen from a pile that has grown since. Gives the id under which it lies.
std::int64_t SetApart(Realm& realm, AccountId owner, const OwnedItem& chosen) {
    std::int64_t id = chosen.id;
    EditHero(realm, owner, [&](Hero& hero) {
        const OwnedItem* pile = hero.FindItem(chosen.id);
        if (pile == nullptr || pile->stack <= chosen.stack) {
            return;
        }
        OwnedItem part = hero.TakeOne(chosen.id);
        // `TakeOne` has already lowered the pile by what `part` holds, so only the rest is
        // deducted. For 3 chosen from a pile of 5: one is taken, 4 stay, 2 more go, and the pile
        // ends at 2 beside a part of 3.
        hero.FindItem(chosen.id)->stack -= chosen.stack - part.stack;
        part.stack = chosen.stack;
        hero.items.push_back(part);
        id = part.id;
    });
    return id;
}

}  // namespace

std::optional<Bundle> PackBundle(Realm& realm, AccountId owner,
                                 const std::vector<std::int64_t>& itemIds,
                                 std::optional<std::int64_t> knb, std::optional<std::int64_t> bac) {
    // A missing amount becomes -1 and is refused like a negative one; zero is accepted.
    if (knb.value_or(-1) < 0 || bac.value_or(-1) < 0 || itemIds.size() > kBiggestBundle) {
        return std::nullopt;
    }
    Bundle bundle{.knb = *knb, .bac = *bac};
    Hero hero = LoadHero(realm, owner);
    for (const std::int64_t id : itemIds) {
        const OwnedItem* item = FindMovable(hero, id);
        if (item == nullptr || std::ranges::count(itemIds, id) > 1) {
            return std::nullopt;
        }
        bundle.items.push_back(*item);
    }
    return bundle;
}

std::string ShortageOf(Realm& realm, AccountId owner, const Bundle& bundle) {
    for (const Money& part : MoneyOf(bundle)) {
        if (std::string shortage = ShortageOf(realm, owner, part); !shortage.empty()) {
            return shortage;
        }
    }
    return "";
}

bool StillHas(Realm& realm, AccountId owner, const Bundle& bundle) {
    const auto has = [&](const OwnedItem& item) { return StillHas(realm, owner, item); };
    return std::ranges::all_of(bundle.items, has) && ShortageOf(realm, owner, bundle).empty();
}

bool StillHas(Realm& realm, AccountId owner, const OwnedItem& item) {
    Hero hero = LoadHero(realm, owner);
    const OwnedItem* found = FindMovable(hero, item.id);
    if (found == nullptr) {
        return false;
    }
    OwnedItem now = *found;
    now.luck = item.luck;  // a failure at the forge has left the item as it was
    // With 3 chosen, a pile of 5 counts as 3 and matches, while a pile of 2 stays 2 and fails.
    now.stack = std::min(now.stack, item.stack);  // a pile that has grown still holds what it did
    return now == item;
}

std::vector<HoldId> HoldBundle(Realm& realm, AccountId owner, const Bundle& bundle, Cause cause) {
    std::vector<HoldId> holds;
    for (const OwnedItem& item : bundle.items) {
        // `value` throws if the item can no longer be held.
        holds.push_back(HoldItem(realm, owner, SetApart(realm, owner, item), cause).value());
    }
    for (const Money& part : MoneyOf(bundle)) {
        holds.push_back(HoldMoney(realm, owner, part, cause).value());
    }
    return holds;
}

void ReleaseBundle(Realm& realm, const std::vector<HoldId>& holds, AccountId to, Cause cause,
                   int feePercent) {
    for (const HoldId hold : holds) {
        // The fee is worked out for each sum by itself. For a hold with an item, `Release` hands
        // the item over whole.
        Release(realm, hold, to, cause, FeeOn(HeldIn(realm, hold).money.amount, feePercent));
    }
}

std::string Written(Realm& realm, const Bundle& bundle) {
    std::vector<std::string> parts;
    for (const OwnedItem& item : bundle.items) {
        parts.push_back(ItemName(realm, item));
    }
    for (const Money& part : MoneyOf(bundle)) {
        parts.push_back(Written(part));
    }
    return Strings::Join(parts, ", ");
}

}  // namespace Orvessa::Keepwright::Server
