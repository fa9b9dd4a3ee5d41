/*
 * Turns moves of money and goods into rows of the journal table, with the time, the cause's name
 * and the two places. Items and sums share the table, and a row of one kind leaves the columns of
 * the other null. For finds and silver earned in play, handlers added at installation write the
 * rows through the same two functions that other code calls directly.
 */
#include "server/ledger/journal.hpp"

#include "server/frame/retention.hpp"

namespace Orvessa::Keepwright::Server {

void NoteMoney(Realm& realm, Cause cause, Place from, Place to, const Money& money) {
    // A sum of nothing leaves no row, so the caller need not test for it.
    if (money.amount != 0) {
        realm.db.Run(R"(INSERT INTO journal (time, cause, source, target, currency, amount)
                        VALUES (?, ?, ?, ?, ?, ?))",
                     realm.clock.Now(), Data::ToString(cause), from, to,
                     Data::ToString(money.currency), money.amount);
    }
}

// The amount column takes the stack: a pile of 5 is one row with amount 5.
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
    KeepForAMonth(realm, R"(DELETE FROM journal WHERE time < ?
        AND id IN (SELECT id FROM journal ORDER BY id LIMIT 500))");
}

}  // namespace Orvessa::Keepwright::Server
