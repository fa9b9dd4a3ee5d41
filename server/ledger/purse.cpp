/*
 * Moves money and items into and out of players' possession and notes these moves in the journal.
 * Silver is kept with the hero, ingots and gold in the town's stock, and Change writes all three.
 * Take and Give measure first, with BalanceOf, TradableOf or RoomFor, then call Change, then
 * NoteMoney with the amount that really moved. Of the ingots, givenGems counts those that came as
 * presents, which can be spent but not handed on.
 */
#include "server/ledger/purse.hpp"

#include "server/frame/realm.hpp"
#include "server/ledger/holds.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// A new account gets these for nothing, or for what it was given, so they must not pile up in an
/// old one.
bool IsPresent(Cause cause) {
    return cause == Cause::code || cause == Cause::tree || cause == Cause::card;
}

/// `amount` may be negative, and so may `given`, the part of it that is not tradable. The purse has
/// been looked into.
void Change(Realm& realm, AccountId account, Currency currency, std::int64_t amount,
            std::int64_t given) {
    // The amount is narrowed to int, so callers must already have bounded it by the balance or the
    // room.
    const int change = static_cast<int>(amount);
    switch (currency) {
        case Currency::bac:
            EditHero(realm, account, [change](Hero& hero) { hero.silver += change; });
            break;
        case Currency::knb:
            EditTown(realm, account, [&](Town& town) {
                town.stock.gems += change;
                // Taking more than was given stops at 0: with 30 given, taking 50 leaves none, not
                // minus 20.
                town.givenGems = std::max(0, town.givenGems + static_cast<int>(given));
            });
            break;
        case Currency::vang:
            EditTown(realm, account, [change](Town& town) { town.stock.gold += change; });
            break;
    }
}

}  // namespace

void NoteMoney(Realm& realm, Cause cause, Place from, Place to, const Money& money) {
    if (money.amount != 0) {
        realm.db.Run(R"(INSERT INTO journal (time, cause, source, target, currency, amount)
                        VALUES (?, ?, ?, ?, ?, ?))",
                     realm.clock.Now(), Data::ToString(cause), from, to,
                     Data::ToString(money.currency), money.amount);
    }
}

void NoteItem(Realm& realm, Cause cause, Place from, Place to, const OwnedItem& item) {
    realm.db.Run(R"(INSERT INTO journal (time, cause, source, target, item, item_key, amount)
                    VALUES (?, ?, ?, ?, ?, ?, ?))",
                 realm.clock.Now(), Data::ToString(cause), from, to, item.id, item.key, item.stack);
}

void InstallJournal(Realm& realm) {
    HeroEvents& heroes = realm.State<HeroEvents>();
    heroes.itemFound.Add([](Realm& played, AccountId account, const OwnedItem& item) {
        NoteItem(played, Cause::play, kOutside, account, item);
    });
    heroes.silverEarned.Add([](Realm& played, AccountId account, int amount) {
        NoteMoney(played, Cause::play, kOutside, account, {Currency::bac, amount});
    });
    // What is spent keeps a positive amount too; the swapped places alone show the direction.
    heroes.itemSpent.Add([](Realm& played, AccountId account, const OwnedItem& item) {
        NoteItem(played, Cause::play, account, kOutside, item);
    });
    heroes.silverSpent.Add([](Realm& played, AccountId account, int amount) {
        NoteMoney(played, Cause::play, account, kOutside, {Currency::bac, amount});
    });
    realm.schema.Add("journal", {R"(CREATE TABLE journal (
        id INTEGER PRIMARY KEY,
        time INTEGER NOT NULL,
        cause TEXT NOT NULL,
        source INTEGER NOT NULL,  -- see Place
        target INTEGER NOT NULL,
        item INTEGER,             -- either an item, with the size of its stack as the amount,
        item_key TEXT,
        currency TEXT,            -- or money
        amount INTEGER NOT NULL))"});
    // Looks only at the rows with the lowest ids, as many as the limit, so that one run stays
    // short.
    KeepForAMonth(realm, R"(DELETE FROM journal WHERE time < ?
        AND id IN (SELECT id FROM journal ORDER BY id LIMIT ?))");
}

std::int64_t BalanceOf(Realm& realm, AccountId account, Currency currency) {
    if (currency == Currency::bac) {
        return LoadHero(realm, account).silver;
    }
    const Goods stock = LoadTown(realm, account).stock;
    return currency == Currency::knb ? stock.gems : stock.gold;
}

std::int64_t TradableOf(Realm& realm, AccountId account, Currency currency) {
    if (currency != Currency::knb) {
        return BalanceOf(realm, account, currency);
    }
    // One load gives both numbers. With 100 ingots, of which 30 were given, 70 may go to another
    // player.
    const Town town = LoadTown(realm, account);
    return town.stock.gems - town.givenGems;
}

std::int64_t RoomFor(Realm& realm, AccountId account, Currency currency) {
    // Gold is bounded by the town's storages, the other currencies by one fixed ceiling. A balance
    // already above the bound gives 0, not negative room.
    const std::int64_t most =
        currency == Currency::vang ? LoadTown(realm, account).Capacity().gold : kFullestPurse;
    return std::max<std::int64_t>(0, most - BalanceOf(realm, account, currency));
}

bool Take(Realm& realm, AccountId account, const Money& money, Cause cause, Place to) {
    const bool leavesTheGame = to == kOutside;
    // The target decides what counts: the whole balance for what leaves the game, else only the
    // tradable part. Of 100 ingots with 30 given, 80 can be spent, but not put on hold.
    const auto balance = leavesTheGame ? BalanceOf : TradableOf;
    if (money.amount <= 0 || balance(realm, account, money.currency) < money.amount) {
        return false;
    }
    // Spending passes the full amount as given, so presents go first: 20 spent of those 100 leaves
    // 80 with 10 given, and still 70 tradable. A transfer passes 0, since it was measured against
    // tradable ingots alone.
    Change(realm, account, money.currency, -money.amount, leavesTheGame ? -money.amount : 0);
    NoteMoney(realm, cause, account, to, money);
    return true;
}

void Give(Realm& realm, AccountId account, const Money& money, Cause cause, Place from) {
    // With 100 to give and room for 60, 60 come in and are noted, and the other 40 go to
    // KeepWaiting under the same cause and source. A full purse skips the first step altogether.
    const std::int64_t fits = std::min(money.amount, RoomFor(realm, account, money.currency));
    if (fits > 0) {
        Change(realm, account, money.currency, fits, IsPresent(cause) ? fits : 0);
        NoteMoney(realm, cause, from, account, {money.currency, fits});
    }
    if (fits < money.amount) {
        KeepWaiting(realm, account, {money.currency, money.amount - fits}, cause, from);
    }
}

bool UseUp(Realm& realm, AccountId account, std::string_view itemKey, int count, Cause cause) {
    bool used = false;
    EditHero(realm, account, [&](Hero& hero) {
        // Counted inside the edit, on the same hero that is then changed. A negative count is
        // refused, while 0 succeeds even when the player has none of the kind.
        used = count >= 0 && hero.CountOf(itemKey) >= count;
        if (used) {
            hero.UseUp(itemKey, count);
        }
    });
    if (used) {
        // Only the kind and the count are known here, so the row carries a default item id.
        NoteItem(realm, cause, account, kOutside, {.key = std::string(itemKey), .stack = count});
    }
    return used;
}

Receipt GiveNew(Realm& realm, AccountId account, std::string_view itemKey, Cause cause) {
    Receipt receipt;
    EditHero(realm, account, [&](Hero& hero) {
        const OwnedItem item = hero.Make(itemKey);
        NoteItem(realm, cause, kOutside, account, item);
        receipt = hero.Put(item);
    });
    return receipt;
}

}  // namespace Orvessa::Keepwright::Server
