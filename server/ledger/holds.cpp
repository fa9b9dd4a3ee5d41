/*
 * Takes items and money from their owners into rows of the `holds` table and later gives them to
 * whoever is due. A hold is also a place in the ledger, so both the way in and the way out are
 * noted. Money without room in a purse lies in the same table, marked as waiting, and a repeated
 * job tries to return it. Bundles are built from these single holds, one for each item and each
 * sum that is not zero.
 */
#include "server/ledger/holds.hpp"

#include <algorithm>
#include <stdexcept>

#include <fmt/format.h>

#include "core/strings.hpp"
#include "data/json.hpp"
#include "server/hero/hero.hpp"
#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr double kSecondsBetweenTries = 30.0;

// Writes the row alone; taking the money and noting it is the caller's part. Rows with `waits` set
// are those that `PayOutWaiting` picks up, so a hold for a deal must leave it unset.
HoldId AddMoneyHold(Realm& realm, AccountId owner, const Money& money, bool waits) {
    return realm.db.Insert("INSERT INTO holds (owner, currency, amount, waits) VALUES (?, ?, ?, ?)",
                           owner, Data::ToString(money.currency), money.amount, waits);
}

void End(Realm& realm, HoldId hold) {
    realm.db.Run("DELETE FROM holds WHERE id = ?", hold);
}

// Tries at most 20 holds a run, picked at random, so that owners whose purses stay full do not
// keep the others from their turn.
void PayOutWaiting(Realm& realm) {
    for (const Row& row :
         realm.db.Rows("SELECT id, owner FROM holds WHERE waits ORDER BY random() LIMIT 20")) {
        const HoldId hold = row.Long("id");
        const Held held = HeldIn(realm, hold);
        // Asks for any room at all, not for room for the whole sum.
        if (RoomFor(realm, held.owner, held.money.currency) > 0) {
            Return(realm, hold, Cause::refund);
        }
    }
}

using TakeOut = OwnedItem (*)(Hero&, const OwnedItem&);

// The common part of `HoldItem` and `HoldOne`, which differ in how much `takeOut` removes. The
// item is looked up and removed within one edit of the hero; if it cannot be moved, no row is
// written and nothing is noted.
std::optional<HoldId> Hold(Realm& realm, AccountId owner, std::int64_t itemId, Cause cause,
                           TakeOut takeOut) {
    std::optional<OwnedItem> taken;
    EditHero(realm, owner, [&](Hero& hero) {
        if (const OwnedItem* item = FindMovable(hero, itemId)) {
            taken = takeOut(hero, *item);
        }
    });
    if (!taken) {
        return std::nullopt;
    }
    const HoldId hold = realm.db.Insert("INSERT INTO holds (owner, item) VALUES (?, ?)", owner,
                                        Data::ToJson(*taken));
    // The row comes first because its id names the place: hold 12 is noted as -12, which keeps it
    // apart from account 12.
    NoteItem(realm, cause, owner, -hold, *taken);
    return hold;
}

std::vector<Money> MoneyOf(const Bundle& bundle) {
    std::vector<Money> money{{Currency::knb, bundle.knb}, {Currency::bac, bundle.bac}};
    // What remains keeps its order, KNB before Bạc. Shortages are looked for, holds made and sums
    // written in that order.
    std::erase_if(money, [](const Money& part) { return part.amount == 0; });
    return money;
}

/// Parts what was chosen from a pile that has grown since. Gives the id under which it lies.
std::int64_t SetApart(Realm& realm, AccountId owner, const OwnedItem& chosen) {
    std::int64_t id = chosen.id;
    EditHero(realm, owner, [&](Hero& hero) {
        const OwnedItem* pile = hero.FindItem(chosen.id);
        // A pile that has not grown needs no parting and keeps its id. Past this check the pile
        // holds more than was chosen, so something is left of it to be found again after
        // `TakeOne`.
        if (pile == nullptr || pile->stack <= chosen.stack) {
            return;
        }
        OwnedItem part = hero.TakeOne(chosen.id);
        hero.FindItem(chosen.id)->stack -= chosen.stack - part.stack;
        part.stack = chosen.stack;
        hero.items.push_back(part);
        id = part.id;
    });
    return id;
}

}  // namespace

// Null for an unknown id, a worn item or a kind that may not change hands. The pointer leads into
// `hero`, so copy the item before changing or dropping that hero.
const OwnedItem* FindMovable(Hero& hero, std::int64_t itemId) {
    const OwnedItem* item = hero.FindItem(itemId);
    return item != nullptr && !item->worn && MayChangeHands(item->key) ? item : nullptr;
}

std::optional<HoldId> HoldItem(Realm& realm, AccountId owner, std::int64_t itemId, Cause cause) {
    return Hold(realm, owner, itemId, cause, [](Hero& hero, const OwnedItem& item) {
        // Copied before the removal, since `item` refers to the hero's own entry.
        const OwnedItem whole = item;
        hero.Remove(item.id);
        return whole;
    });
}

// Takes one piece from a pile and leaves the rest with the owner, where `HoldItem` takes the whole
// pile.
std::optional<HoldId> HoldOne(Realm& realm, AccountId owner, std::int64_t itemId, Cause cause) {
    return Hold(realm, owner, itemId, cause,
                [](Hero& hero, const OwnedItem& item) { return hero.TakeOne(item.id); });
}

std::optional<HoldId> HoldMoney(Realm& realm, AccountId owner, const Money& money, Cause cause) {
    // Measures against what may be handed over, not the full balance, so money that is bound to
    // its owner cannot enter a hold.
    if (money.amount <= 0 || TradableOf(realm, owner, money.currency) < money.amount) {
        return std::nullopt;
    }
    // The row must exist before the money is taken, as its id is the place where the money goes. A
    // failure after that throws rather than returning nothing, for the row is already written.
    const HoldId hold = AddMoneyHold(realm, owner, money, /*waits=*/false);
    if (!Take(realm, owner, money, cause, -hold)) {
        throw std::logic_error("a purse changed between two looks");
    }
    return hold;
}

std::string ShortageOf(Realm& realm, AccountId owner, const Money& money) {
    const std::int64_t tradable = TradableOf(realm, owner, money.currency);
    if (money.amount <= tradable) {
        return "";
    }
    // Tells two refusals apart. With a balance of 100 of which 60 are tradable, asking for 120 is
    // a plain lack, while asking for 80 is answered with the 60 that may be passed on.
    return money.amount > BalanceOf(realm, owner, money.currency)
               ? fmt::format("Bạn không đủ {}.", Written(money))
               : fmt::format(
                     "KNB được tặng chỉ tiêu được ở cửa hàng và trong thành. Bạn chuyển cho "
                     "người khác được {}.",
                     Written(Money{money.currency, tradable}));
}

// Throws for a hold that has ended or never was. A row holds either an item or money, and the
// item's text decides which.
Held HeldIn(Realm& realm, HoldId hold) {
    const Row row = realm.db.FirstRow("SELECT * FROM holds WHERE id = ?", hold).value();
    Held held{.owner = row.Long("owner")};
    if (const std::string item = row.Text("item"); !item.empty()) {
        held.item = Data::FromJson<OwnedItem>(item);
    } else {
        held.money = {Data::ParseEnum<Currency>(row.Text("currency")).value(), row.Long("amount")};
    }
    return held;
}

std::optional<Receipt> Release(Realm& realm, HoldId hold, AccountId to, Cause cause,
                               std::int64_t fee) {
    // Read before `End` deletes the row, after which nothing would tell what was held.
    const Held held = HeldIn(realm, hold);
    End(realm, hold);
    if (held.item) {
        Receipt receipt;
        EditHero(realm, to, [&](Hero& hero) { receipt = hero.Put(*held.item); });
        NoteItem(realm, cause, -hold, to, *held.item);
        return receipt;
    }
    // The fee leaves the game's purses and the rest goes to the receiver; together they make up
    // the held sum. Of 100 with a fee of 5, 95 arrive. Money gives no receipt.
    NoteMoney(realm, Cause::fee, -hold, kOutside, {held.money.currency, fee});
    Give(realm, to, {held.money.currency, held.money.amount - fee}, cause, -hold);
    return std::nullopt;
}

std::optional<Receipt> Return(Realm& realm, HoldId hold, Cause cause) {
    // The owner is read while the row still exists, before `Release` ends the hold.
    return Release(realm, hold, HeldIn(realm, hold).owner, cause);
}

void KeepWaiting(Realm& realm, AccountId owner, const Money& money, Cause cause, Place from) {
    // The money comes from `from` and not from the owner's purse, so nothing is taken here. The
    // new row's negated id serves as the destination.
    NoteMoney(realm, cause, from, -AddMoneyHold(realm, owner, money, /*waits=*/true), money);
}

void InstallHolds(Realm& realm) {
    // Silver from play that found no room becomes a waiting hold instead of being lost.
    realm.State<HeroEvents>().silverLeftOver.Add([](Realm& played, AccountId account, int amount) {
        KeepWaiting(played, account, {Currency::bac, amount}, Cause::play, kOutside);
    });
    // Deleting an account deletes its holds as well. `waits` has a default because `Hold` does not
    // name it for items.
    realm.schema.Add("holds", {R"(CREATE TABLE holds (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        owner INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        item TEXT,      -- an OwnedItem as JSON
        currency TEXT,  -- or money
        amount INTEGER,
        waits INTEGER NOT NULL DEFAULT 0  -- for room in its owner's purse
    );
    CREATE INDEX holds_by_owner ON holds (owner))"});
    realm.jobs.Every(kSecondsBetweenTries, [](Realm& waiting) {
        TellingOwners(waiting, [&] { PayOutWaiting(waiting); });
    });
}

// ---- Several things at once

std::optional<Bundle> PackBundle(Realm& realm, AccountId owner,
                                 const std::vector<std::int64_t>& itemIds,
                                 std::optional<std::int64_t> knb, std::optional<std::int64_t> bac) {
    // The amounts and the number of items are checked before the hero is loaded, which also bounds
    // the repeated counting below.
    if (knb.value_or(-1) < 0 || bac.value_or(-1) < 0 || itemIds.size() > kBiggestBundle) {
        return std::nullopt;
    }
    Bundle bundle{.knb = *knb, .bac = *bac};
    Hero hero = LoadHero(realm, owner);
    for (const std::int64_t id : itemIds) {
        const OwnedItem* item = FindMovable(hero, id);
        // An id named twice would put the same item into the bundle twice, so the whole request
        // fails rather than dropping one.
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
    // Items are compared one by one, and the hero is loaded for each. The money must be tradable,
    // not merely owned.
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
    now.stack = std::min(now.stack, item.stack);  // a pile that has grown still holds what it did
    return now == item;
}

// Items go first, then sums, and the ids come back in that order. The caller must have checked
// `StillHas`: a part that cannot be held throws, and the holds made before it are not undone here.
std::vector<HoldId> HoldBundle(Realm& realm, AccountId owner, const Bundle& bundle, Cause cause) {
    std::vector<HoldId> holds;
    for (const OwnedItem& item : bundle.items) {
        holds.push_back(HoldItem(realm, owner, SetApart(realm, owner, item), cause).value());
    }
    for (const Money& part : MoneyOf(bundle)) {
        holds.push_back(HoldMoney(realm, owner, part, cause).value());
    }
    return holds;
}

std::vector<Receipt> ReleaseBundle(Realm& realm, const std::vector<HoldId>& holds, AccountId to,
                                   Cause cause, int feePercent) {
    std::vector<Receipt> receipts;
    for (const HoldId hold : holds) {
        // Worked out before `Release`, which deletes the row that tells the amount.
        const std::int64_t fee = FeeOn(HeldIn(realm, hold).money.amount, feePercent);
        // Only items yield receipts, so the list can be shorter than `holds`: two items and one
        // sum give two receipts.
        if (std::optional<Receipt> receipt = Release(realm, hold, to, cause, fee)) {
            receipts.push_back(*std::move(receipt));
        }
    }
    return receipts;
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
