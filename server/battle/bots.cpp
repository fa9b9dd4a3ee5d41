#include "server/battle/bots.hpp"

#include "core/numbers.hpp"
#include "server/accounts/account.hpp"
#include "server/army/seeds.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

struct BotRow {
    std::string name;
    TownSketch town;
};
RECORD(BotRow, name, town);

/// server/tables/bots.json.
struct BotTable {
    /// One bot of each maturity at every hall level, for as long as the names last.
    std::vector<double> maturities;
    std::vector<std::string> names;
    BotRow siegeTarget;
};
RECORD(BotTable, maturities, names, siegeTarget);

void PlantBots(Realm& realm, const BotTable& table) {
    const std::size_t perHallLevel = table.maturities.size();
    for (std::size_t index = 0; index < table.names.size(); ++index) {
        CreateBot(realm, table.names[index],
                  {.hallLevel = static_cast<int>(1 + index / perHallLevel),
                   .maturity = table.maturities[index % perHallLevel]});
    }
}

/// The bolder the town, the more it has to lose.
void Furnish(Town& town, const TownSketch& sketch) {
    constexpr int kTrophySpread = 140;
    PlanTown(town, sketch, static_cast<std::uint64_t>(town.account));
    town.trophies -= RoundToInt(kTrophySpread * (1.0 - sketch.maturity));
    const Goods capacity = town.Capacity();
    for (const auto currency : kStoredGoods) {
        town.stock.*currency = RoundToInt(capacity.*currency * (0.4 + 0.5 * sketch.maturity));
    }
}

}  // namespace

AccountId CreateBot(Realm& realm, const std::string& name, const TownSketch& sketch) {
    const AccountId bot = CreateAccount(realm, name);
    realm.db.Run("INSERT INTO bots VALUES (?)", bot);
    GrowAccount(realm, bot, sketch.hallLevel);
    EditTown(realm, bot, [&](Town& town) { Furnish(town, sketch); });
    return bot;
}

bool IsBot(Realm& realm, AccountId account) {
    return realm.db.FirstRow("SELECT 1 FROM bots WHERE account = ?", account).has_value();
}

AccountId BotNear(Realm& realm, int hallLevel) {
    return realm.db
        .FirstRow(R"(SELECT account FROM bots JOIN towns USING (account)
                     ORDER BY abs(hall_level - ?), account LIMIT 1)",
                  hallLevel)
        .value()
        .Long("account");
}

void InstallBots(Realm& realm) {
    realm.db.AddSchema(R"(CREATE TABLE IF NOT EXISTS bots (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE))");
    const BotTable& table = realm.tables.Get<BotTable>("bots");
    realm.seeds.Add("bots", [&table](Realm& seeded) { PlantBots(seeded, table); });
    realm.seeds.Add("siegetarget", [&table](Realm& seeded) {
        CreateBot(seeded, table.siegeTarget.name, table.siegeTarget.town);
    });
}

}  // namespace Orvessa::Keepwright::Server
