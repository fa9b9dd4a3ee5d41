/*
 * Trains troops and brews spells through one `Queue` class over the `army` table, where each row
 * is one item of one account. A `Queue` holds no items itself: it is made for a single call, and
 * whether an item is done follows from comparing its stored `done_at` with the realm's clock.
 * `Train` and `Brew` check the kind, the unlocking and the room, then take the price and add a
 * row. `TroopsOf` and `SpellsOf` build full records from the rows, and the room checks count those
 * records. Finished troops are also announced once to the listeners of `ArmyEvents`, which has to
 * happen before their rows are deleted.
 */
#include "server/army/troops.hpp"

#include <algorithm>

#include "data/progression.hpp"
#include "server/army/learning.hpp"
#include "server/army/rules.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {

// ---- What is being made

namespace {

using Data::BuildingID;

/// Things made one after another. It keeps its items when they are done. Each has its end from the
/// start, so nothing has to tick.
class Queue {
public:
    // Goes into the `queue` column of saved rows, so the order of these values must not change.
    enum class Of { Troops, Spells };

    // `kind` is a `UnitID` or a `SpellID`, depending on the queue, and `secondsDone` stays between
    // 0 and `seconds`.
    struct Item {
        std::int64_t id = 0;
        int kind = 0;
        int seconds = 0;
        double secondsDone = 0.0;
        bool done = false;
    };

    Queue(Realm& realm, AccountId account, Of what)
        : realm_(realm), account_(account), what_(what) {}

    /// In the order of adding.
    std::vector<Item> Items() const;

    /// Its making starts when all before it are done.
    void Add(int kind, int seconds, const Goods& paid);
    /// An item that was never made here.
    void AddDone(int kind);

    /// Pays back an item that is not done, and moves those behind it up.
    bool Cancel(std::int64_t id);
    /// Ends the making of all. False when nothing was being made.
    bool FinishAll();
    /// Removes an item that is done.
    bool Take(std::int64_t id);

    /// The kinds of the items that were done since this was last asked.
    std::vector<int> NewlyDone();

private:
    // Borrowed, so the realm must outlive the queue.
    Realm& realm_;
    AccountId account_;
    Of what_;
};

std::vector<Queue::Item> Queue::Items() const {
    std::vector<Item> items;
    for (const Row& row : realm_.db.Rows(
             "SELECT * FROM army WHERE account = ? AND queue = ? ORDER BY id", account_, what_)) {
        const double seconds = row.Int("seconds");
        const double left = (row.Time("done_at") - realm_.clock.Now()).TotalSeconds();
        // An item that still waits has more time left than its own making takes, hence the clamp.
        // Of 30 seconds with 50 left, 30 - 50 = -20 becomes 0; with 10 left, 20 are done.
        items.push_back({.id = row.Long("id"),
                         .kind = row.Int("kind"),
                         .seconds = row.Int("seconds"),
                         .secondsDone = std::clamp(seconds - left, 0.0, seconds),
                         .done = left <= 0.0});
    }
    return items;
}

void Queue::Add(int kind, int seconds, const Goods& paid) {
    // An aggregate gives one row even for an empty queue, so `last` is used without a check.
    const auto last = realm_.db.FirstRow(
        "SELECT max(done_at) AS done_at FROM army WHERE account = ? AND queue = ?", account_,
        what_);
    // An end that has passed must not count, or the new item would be partly made already. If the
    // last one ends in 40 seconds, an item of 30 ends in 70; if it ended an hour ago, the new one
    // ends in 30.
    const DateTime start = std::max(last->Time("done_at"), realm_.clock.Now());
    realm_.db.Run("INSERT INTO army VALUES (NULL, ?, ?, ?, ?, ?, ?, 0)", account_, what_, kind,
                  seconds, start.AddSeconds(seconds), Data::ToJson(paid));
}

void Queue::AddDone(int kind) {
    // `done_at` keeps its default of 0, which is long past, so the item counts as done.
    // `announced` is 1 from the start, so `NewlyDone` passes it over. `paid` stays null, and
    // `Cancel` does not get to read it, since it matches only items that are not done.
    realm_.db.Run("INSERT INTO army (account, queue, kind, announced) VALUES (?, ?, ?, 1)",
                  account_, what_, kind);
}

bool Queue::Cancel(std::int64_t id) {
    const DateTime now = realm_.clock.Now();
    // Deleting and reading in one statement means that the price can be paid back only once. The
    // condition on `done_at` keeps finished items from being refunded.
    const auto item = realm_.db.FirstRow(
        "DELETE FROM army WHERE id = ? AND account = ? AND queue = ? AND done_at > ? RETURNING *",
        id, account_, what_, now);
    if (!item) {
        return false;
    }
    const DateTime end = item->Time("done_at");
    // The item in the making frees only what is left of it, and a waiting one its whole time. Let
    // A, B and C take 30 seconds each and end in 10, 40 and 70. Cancelling A saves 10, so B ends
    // in 30; cancelling B instead saves min(40, 30) = 30, so C ends in 40.
    const TimeSpan saved = std::min(end - now, TimeSpan::FromSeconds(item->Int("seconds")));
    realm_.db.Run(
        "UPDATE army SET done_at = done_at - ? WHERE account = ? AND queue = ? AND done_at > ?",
        saved.ticks, account_, what_, end);
    GrantGoods(realm_, account_, Data::FromJson<Goods>(item->Text("paid")));
    return true;
}

bool Queue::FinishAll() {
    const DateTime now = realm_.clock.Now();
    // An end equal to now already counts as done in `Items` and `Take`. `announced` is left alone,
    // so `NewlyDone` still reports these items.
    return realm_.db.Run(
               "UPDATE army SET done_at = ?1 WHERE account = ?2 AND queue = ?3 AND done_at > ?1",
               now, account_, what_) > 0;
}

// The account and the queue are matched along with the id, so another player's item, or a spell's
// id given for a troop, removes nothing and returns false.
bool Queue::Take(std::int64_t id) {
    return realm_.db.Run(
               "DELETE FROM army WHERE id = ? AND account = ? AND queue = ? AND done_at <= ?", id,
               account_, what_, realm_.clock.Now()) > 0;
}

std::vector<int> Queue::NewlyDone() {
    std::vector<int> kinds;
    // Marking and reading are one statement, so an item is reported once even if this is asked
    // again at the same moment.
    for (const Row& row : realm_.db.Rows(R"(
             UPDATE army SET announced = 1
             WHERE account = ? AND queue = ? AND done_at <= ? AND NOT announced RETURNING kind)",
                                         account_, what_, realm_.clock.Now())) {
        kinds.push_back(row.Int("kind"));
    }
    return kinds;
}

}  // namespace

// `Queue::Add` inserts its values by position, so a change to the columns or their order must be
// made there too. `AUTOINCREMENT` does not hand out the id of a deleted row again, so an old id
// cannot hit a newer item.
void AddArmySchema(Realm& realm) {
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

// ---- Troops

namespace {

Queue TroopQueue(Realm& realm, AccountId account) {
    return {realm, account, Queue::Of::Troops};
}

}  // namespace

std::vector<Data::Unit> TroopsOf(Realm& realm, AccountId account) {
    std::vector<Data::Unit> troops;
    for (const Queue::Item& item : TroopQueue(realm, account).Items()) {
        const auto kind = static_cast<Data::UnitID>(item.kind);
        // The row stores no level. It is looked up at each reading, so finished research also
        // raises troops that were trained before it.
        Data::Unit troop = TroopRecord(realm, kind, TroopLevel(realm, account, kind));
        troop.databaseID = item.id;
        if (!item.done) {
            // It stays `trained`: that has the client ask for a sync the moment its time is up.
            troop.ready = false;
            troop.trainedTime = static_cast<float>(item.secondsDone);
        }
        troops.push_back(std::move(troop));
    }
    return troops;
}

// Below 0 when `GiveTroops` has overfilled the camps: 25 one-place troops in 20 places give -5,
// and `Train` then answers `CampsFull`.
int FreeHousing(const Town& town) {
    int free = town.Housing(Data::BuildingID::armycamp);
    for (const Data::Unit& troop : TroopsOf(town.realm, town.account)) {
        free -= troop.hosing;
    }
    return free;
}

TrainStatus Train(Town& town, Data::UnitID kind) {
    Realm& realm = town.realm;
    if (!FindTroopKind(realm, kind)) {
        return TrainStatus::UnknownKind;
    }
    if (!IsUnlocked(town, kind)) {
        return TrainStatus::Locked;
    }
    if (!HasLearned(realm, town.account, kind)) {
        return TrainStatus::NotLearned;
    }
    const Data::ServerUnit row = TroopRow(realm, kind, TroopLevel(realm, town.account, kind));
    if (row.housing > FreeHousing(town)) {
        return TrainStatus::CampsFull;
    }
    const Goods price{.elixir = row.requiredElixir};
    // Paying comes after every other check, so those refusals cost nothing. The same `price` is
    // stored with the item, so cancelling returns what was paid even if the troop's level has
    // risen since.
    if (!town.Spend(price)) {
        return TrainStatus::NoResources;
    }
    TroopQueue(realm, town.account).Add(static_cast<int>(kind), row.trainTime, price);
    return TrainStatus::Queued;
}

bool CancelTraining(Realm& realm, AccountId account, std::int64_t id) {
    return TroopQueue(realm, account).Cancel(id);
}

bool FinishTraining(Realm& realm, AccountId account) {
    return TroopQueue(realm, account).FinishAll();
}

bool TakeTroop(Realm& realm, AccountId account, std::int64_t id) {
    // `Take` deletes the row, and `NewlyDone` could no longer find the troop. Without this call
    // first, a troop used right after its training would never raise `trained`.
    AnnounceTrained(realm, account);
    return TroopQueue(realm, account).Take(id);
}

void GiveTroops(Realm& realm, AccountId account, Data::UnitID kind, int count) {
    for (int given = 0; given < count; ++given) {
        TroopQueue(realm, account).AddDone(static_cast<int>(kind));
    }
}

void AnnounceTrained(Realm& realm, AccountId account) {
    // `NewlyDone` has marked and collected all kinds before the first listener runs, so a listener
    // that comes back here does not raise them twice.
    for (const int kind : TroopQueue(realm, account).NewlyDone()) {
        realm.State<ArmyEvents>().trained.Raise(realm, account, static_cast<Data::UnitID>(kind));
    }
}

// ---- Spells

namespace {

constexpr int kSpellLevel = 1;

Queue SpellQueue(Realm& realm, AccountId account) {
    return {realm, account, Queue::Of::Spells};
}

/// The places in the spell factories that no spell has or waits for.
int FreeRoom(const Town& town) {
    int free = town.Housing(BuildingID::spellfactory);
    for (const Data::Spell& spell : SpellsOf(town.realm, town.account)) {
        free -= spell.housing;
    }
    return free;
}

}  // namespace

std::vector<Data::Spell> SpellsOf(Realm& realm, AccountId account) {
    std::vector<Data::Spell> spells;
    for (const Queue::Item& item : SpellQueue(realm, account).Items()) {
        const auto row = SpellRow(realm, static_cast<Data::SpellID>(item.kind), kSpellLevel);
        // `hosing` and `housing` get the same number; `FreeRoom` reads the second, while
        // `FreeHousing` reads the first for troops.
        spells.push_back({.databaseID = item.id,
                          .id = row.id,
                          .level = row.level,
                          .hosing = row.housing,
                          .brewed = item.done,
                          .ready = item.done,
                          .brewTime = item.seconds,
                          .brewedTime = static_cast<float>(item.secondsDone),
                          .housing = row.housing,
                          .server = row});
    }
    return spells;
}

BrewStatus Brew(Town& town, Data::SpellID id) {
    const SpellKind* kind = FindSpellKind(town.realm, id);
    if (!kind) {
        return BrewStatus::UnknownKind;
    }
    if (!Data::IsSpellUnlocked(id, town.LevelOf(BuildingID::spellfactory),
                               town.LevelOf(BuildingID::darkspellfactory))) {
        return BrewStatus::Locked;
    }
    if (kind->housing > FreeRoom(town)) {
        return BrewStatus::NoRoom;
    }
    const Goods price = kind->cost.At(kSpellLevel);
    if (!town.Spend(price)) {
        return BrewStatus::NoResources;
    }
    SpellQueue(town.realm, town.account).Add(static_cast<int>(id), kind->seconds, price);
    return BrewStatus::Queued;
}

bool CancelBrewing(Realm& realm, AccountId account, std::int64_t id) {
    return SpellQueue(realm, account).Cancel(id);
}

bool TakeSpell(Realm& realm, AccountId account, std::int64_t id) {
    // Spells raise no event when they are done, so unlike in `TakeTroop` nothing has to be
    // announced first.
    return SpellQueue(realm, account).Take(id);
}

void GiveSpell(Realm& realm, AccountId account, Data::SpellID kind) {
    SpellQueue(realm, account).AddDone(static_cast<int>(kind));
}

}  // namespace Orvessa::Keepwright::Server
