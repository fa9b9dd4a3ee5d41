/*
 * Stores the troop and spell queues of all accounts in one table, told apart by account and queue.
 * Add fixes the end of an item when it is queued, and the other methods compare that end with the
 * clock to tell waiting, running and done items apart. Cancel has to move later ends forward,
 * because nothing else recalculates them.
 */
#include "server/army/queue.hpp"

#include <algorithm>

#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {

// AUTOINCREMENT never reuses an id, so ids follow the order of adding and an old id cannot hit a
// newer item.
void Queue::AddSchema(Realm& realm) {
    realm.schema.Add("army", {R"(
        CREATE TABLE IF NOT EXISTS army (
            id INTEGER PRIMARY KEY AUTOINCREMENT,
            account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
            queue INTEGER NOT NULL,
            kind INTEGER NOT NULL,
            seconds INTEGER NOT NULL DEFAULT 0,
            done_at INTEGER NOT NULL DEFAULT 0,
            paid TEXT,  -- Goods as JSON
            announced INTEGER NOT NULL
        );
        CREATE INDEX IF NOT EXISTS army_of_account ON army (account, queue);
    )"});
}

std::vector<Queue::Item> Queue::Items() const {
    std::vector<Item> items;
    for (const Row& row : realm_.db.Rows(
             "SELECT * FROM army WHERE account = ? AND queue = ? ORDER BY id", account_, what_)) {
        const double seconds = row.Int("seconds");
        const double left = (row.Time("done_at") - realm_.clock.Now()).TotalSeconds();
        // For a 30 second item, 50 seconds left means it still waits, and -20 is clamped to 0.
        // With 10 left it shows 20, and after its end it stays at 30.
        items.push_back({.id = row.Long("id"),
                         .kind = row.Int("kind"),
                         .seconds = row.Int("seconds"),
                         .secondsDone = std::clamp(seconds - left, 0.0, seconds),
                         .done = left <= 0.0});
    }
    return items;
}

void Queue::Add(int kind, int seconds, const Goods& paid) {
    const auto last = realm_.db.FirstRow(
        "SELECT max(done_at) AS done_at FROM army WHERE account = ? AND queue = ?", account_,
        what_);
    // With the last end at 100, a 30 second item added at 70 ends at 130. Added at 120, it starts
    // at once and ends at 150.
    const DateTime start = std::max(last->Time("done_at"), realm_.clock.Now());
    realm_.db.Run("INSERT INTO army VALUES (NULL, ?, ?, ?, ?, ?, ?, 0)", account_, what_, kind,
                  seconds, start.AddSeconds(seconds), Data::ToJson(paid));
}

void Queue::AddDone(int kind) {
    // done_at stays 0, so the item is done at once, and announced is 1, so NewlyDone skips it.
    realm_.db.Run("INSERT INTO army (account, queue, kind, announced) VALUES (?, ?, ?, 1)",
                  account_, what_, kind);
}

bool Queue::Cancel(std::int64_t id) {
    const DateTime now = realm_.clock.Now();
    const auto item = realm_.db.FirstRow(
        "DELETE FROM army WHERE id = ? AND account = ? AND queue = ? AND done_at > ? RETURNING *",
        id, account_, what_, now);
    if (!item) {
        return false;
    }
    const DateTime end = item->Time("done_at");
    // A running item frees just the time it has left, a waiting one its full length. With 12 of 30
    // seconds left, those behind move up by 12.
    const TimeSpan saved = std::min(end - now, TimeSpan::FromSeconds(item->Int("seconds")));
    realm_.db.Run(
        "UPDATE army SET done_at = done_at - ? WHERE account = ? AND queue = ? AND done_at > ?",
        saved.ticks, account_, what_, end);
    GrantGoods(realm_, account_, Data::FromJson<Goods>(item->Text("paid")));
    return true;
}

bool Queue::FinishAll() {
    const DateTime now = realm_.clock.Now();
    // An end equal to now counts as done. The announced flag is untouched, so NewlyDone still
    // reports these items.
    return realm_.db.Run(
               "UPDATE army SET done_at = ?1 WHERE account = ?2 AND queue = ?3 AND done_at > ?1",
               now, account_, what_) > 0;
}

bool Queue::Take(std::int64_t id) {
    return realm_.db.Run(
               "DELETE FROM army WHERE id = ? AND account = ? AND queue = ? AND done_at <= ?", id,
               account_, what_, realm_.clock.Now()) > 0;
}

std::vector<int> Queue::NewlyDone() {
    std::vector<int> kinds;
    // Marks and returns in one statement, so an item is reported once. A kind appears once per
    // item.
    for (const Row& row : realm_.db.Rows(R"(
             UPDATE army SET announced = 1
             WHERE account = ? AND queue = ? AND done_at <= ? AND NOT announced RETURNING kind)",
                                         account_, what_, realm_.clock.Now())) {
        kinds.push_back(row.Int("kind"));
    }
    return kinds;
}

}  // namespace Orvessa::Keepwright::Server
