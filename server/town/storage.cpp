/*
 * Reads towns from their JSON records, brings them up to the present and writes them back after a
 * change. EditTown loads a town, lists it in OpenTowns while the change runs, then stores it and
 * raises the events for finished buildings. While a town is listed, LoadTown and nested edits use
 * that object instead of the row, which lags behind until the outermost edit has stored it.
 */
#include "server/town/storage.hpp"

#include <map>

#include "core/lookup.hpp"
#include "data/economy.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// The towns that an `EditTown` on the stack is working on.
struct OpenTowns {
    std::map<AccountId, Town*> byAccount;
};

/// Lists a town among the open ones while it lives.
class Opening {
public:
    explicit Opening(Town& town) : open_(town.realm.State<OpenTowns>()), account_(town.account) {
        // A bare pointer to the town on EditTown's stack, so the entry has to go before the town
        // does. The destructor sees to that even when the change throws.
        open_.byAccount[account_] = &town;
    }
    Opening(const Opening&) = delete;
    ~Opening() { open_.byAccount.erase(account_); }

private:
    OpenTowns& open_;
    AccountId account_;
};

Town* FindOpen(Realm& realm, AccountId account) {
    const auto& open = realm.State<OpenTowns>().byAccount;
    return ValueOr(open, account, nullptr);
}

void Store(const Town& town) {
    // Converting as a TownRecord leaves out the realm, the account and the completed list. The
    // columns for searches are written from the same town in the same statement, so they agree
    // with the record.
    town.realm.db.Run("REPLACE INTO towns VALUES (?, ?, ?, ?, ?, ?, ?)", town.account,
                      town.HallLevel(), town.level, town.xp, town.trophies, town.shieldEnd,
                      Data::ToJson<TownRecord>(town));
}

void AnnounceCompleted(const Town& town) {
    const TownEvents& events = town.realm.State<TownEvents>();
    for (const TownBuilding& building : town.completed) {
        if (building.level == 1) {
            events.built.Raise(town.realm, town.account, building.kind);
        } else {
            events.upgraded.Raise(town.realm, town.account, building.kind, building.level);
        }
    }
}

/// An obstacle's level is its look. Older towns also have looks that were called rocks, and yet
/// stood there as trees.
void PlantTreesForRocks(Town& town) {
    const int looks = KindOf(town.realm, Data::BuildingID::obstacle).levels;
    for (TownBuilding& building : town.buildings) {
        if (building.kind == Data::BuildingID::obstacle && building.level > looks) {
            // Gives a look from 1 to looks: with 5 looks, level 7 becomes 1 + 2 = 3 and level 10
            // becomes 1.
            building.level = 1 + building.level % looks;
        }
    }
}

}  // namespace

Town LoadTown(Realm& realm, AccountId account) {
    if (const Town* open = FindOpen(realm, account)) {
        return *open;
    }
    const Row row =
        realm.db.FirstRow("SELECT record FROM towns WHERE account = ?", account).value();
    Town town{Data::FromJson<TownRecord>(row.Text("record")), realm, account};
    PlantTreesForRocks(town);
    // The time that passes here exists only in the returned copy. A plain load stores and
    // announces nothing, so the next one works it out again from the same row.
    PassTime(town, realm.clock.Now());
    return town;
}

void EditTown(Realm& realm, AccountId account, const std::function<void(Town&)>& change) {
    if (Town* open = FindOpen(realm, account)) {
        change(*open);
        return;
    }
    Town town = LoadTown(realm, account);
    {
        // Its scope ends before the town is stored and announced. A listener that edits the town
        // then begins an edit of its own on the stored row, instead of changing this object after
        // it was saved.
        const Opening opening(town);
        change(town);
    }
    // Spend lowers givenGems itself. This keeps them within the stock when a change has taken gems
    // in some other way.
    town.givenGems = std::min(town.givenGems, town.stock.gems);
    Store(town);
    AnnounceCompleted(town);
}

bool SpendGoods(Realm& realm, AccountId account, const Goods& price) {
    bool paid = false;
    EditTown(realm, account, [&](Town& town) { paid = town.Spend(price); });
    return paid;
}

Goods GrantGoods(Realm& realm, AccountId account, const Goods& goods) {
    Goods taken;
    EditTown(realm, account, [&](Town& town) { taken = town.Grant(goods); });
    return taken;
}

void AddTownSchema(Realm& realm) {
    realm.schema.Add("towns", {R"(CREATE TABLE IF NOT EXISTS towns (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        hall_level INTEGER NOT NULL,
        level INTEGER NOT NULL,
        xp INTEGER NOT NULL,
        trophies INTEGER NOT NULL,
        shield_end INTEGER NOT NULL,
        record TEXT NOT NULL  -- a TownRecord as JSON; the columns above repeat it, for searches
    ))",
                               R"(
        CREATE INDEX towns_to_raid ON towns (hall_level, shield_end);
        CREATE INDEX towns_by_rank ON towns (trophies DESC, level DESC, account);
    )"});
}

void CreateTown(Realm& realm, AccountId account) {
    const TownRules& rules = TownRulesOf(realm);
    const TownRecord record{.time = realm.clock.Now(),
                            .stock = rules.startingStock,
                            .shieldCooldowns = std::vector<DateTime>(Data::kShieldPacks.size()),
                            .givenGems = rules.startingStock.gems};
    Store({record, realm, account});
}

}  // namespace Orvessa::Keepwright::Server
