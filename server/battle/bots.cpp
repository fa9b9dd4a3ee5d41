#include "server/battle/bots.hpp"

#include <cmath>

#include "core/numbers.hpp"
#include "server/accounts/account.hpp"
#include "server/army/seeds.hpp"
#include "server/battle/encounter.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/seeds.hpp"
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
    Curve masterVigour;  ///< by hall level: the share of a grown hero's health and damage
    BotRow siegeTarget;
    std::vector<BotRow> woodenTowns;
};
RECORD(BotTable, maturities, names, masterVigour, siegeTarget, woodenTowns);

void PlantBots(Realm& realm, const BotTable& table) {
    const std::size_t perHallLevel = table.maturities.size();
    for (std::size_t index = 0; index < table.names.size(); ++index) {
        CreateBot(realm, table.names[index],
                  {.hallLevel = static_cast<int>(1 + index / perHallLevel),
                   .maturity = table.maturities[index % perHallLevel]});
    }
}

/// Nothing stands outside its rampart.
AccountId PlantFortress(Realm& realm, const BotRow& row) {
    const AccountId bot = CreateBot(realm, row.name, row.town);
    const auto [from, to] = row.town.rampart.value();
    EditTown(realm, bot, [&](Town& town) {
        std::erase_if(town.buildings, [&](const TownBuilding& building) {
            const Cell at = building.home;
            return at.x < from.x || at.y < from.y || at.x > to.x || at.y > to.y;
        });
    });
    return bot;
}

/// Nobody guards it, so the engines meet walls and towers.
void PlantSiegeTarget(Realm& realm, const BotRow& row) {
    EditHero(realm, PlantFortress(realm, row),
             [](Hero& hero) { static_cast<HeroRecord&>(hero) = {}; });
}

/// A name gives the same town and sect in every database.
std::uint64_t SeedOf(std::string_view name) {
    std::uint64_t seed = 0;
    for (const unsigned char letter : name) {
        seed = seed * 31 + letter;
    }
    return seed;
}

/// The bolder the town, the more it has to lose.
void Furnish(Town& town, const TownSketch& sketch, std::uint64_t seed) {
    constexpr int kTrophySpread = 140;
    PlanTown(town, sketch, seed);
    town.trophies -= RoundToInt(kTrophySpread * (1.0 - sketch.maturity));
    const double fullness = 0.4 + 0.5 * sketch.maturity;
    const Goods capacity = town.Capacity();
    for (const auto currency : kStoredGoods) {
        town.stock.*currency = RoundToInt(capacity.*currency * fullness);
    }
    for (TownBuilding& building : town.buildings) {
        const BuildingKind& kind = KindOf(town.realm, building.kind);
        if (kind.IsMine()) {
            building.produce = fullness * kind.holds.At(building.level).*kind.Product();
        }
    }
}

/// The garrison is of swordsmen and, where they are known, archers.
void PostDefenders(Realm& realm, AccountId bot, const TownSketch& sketch, std::uint64_t seed) {
    const std::vector<Sect>& sects = AllSects(realm);
    const Sect& sect = sects.at(seed % sects.size());
    GrowHero(realm, bot, sect.routes.at(seed / sects.size() % sect.routes.size()).id);
    EditHero(realm, bot, [&](Hero& hero) {
        const int guards = RoundToInt((sketch.hallLevel + 1) * sketch.maturity);
        hero.orders = {{.id = Data::UnitID::barbarian, .garrison = (guards + 1) / 2},
                       {.id = Data::UnitID::archer, .garrison = guards / 2}};
    });
}

/// Of a master in a town that is as mature as can be.
double FullVigour(Realm& realm, int hallLevel) {
    return ValueAt(realm.tables.Get<BotTable>("bots").masterVigour, hallLevel);
}

/// A hero at full strength would rout a whole army: he strikes each new target at once, and so
/// kills one soldier a frame if every blow kills. A computer's master is weaker in all.
void WeakenMaster(Realm& realm, AccountId owner, std::vector<Data::Building>& buildings) {
    constexpr float kDamageInPlayersTown = 0.25f;
    const auto master =
        std::ranges::find(buildings, Data::BuildingTag::kDefendingMaster, &Data::Building::zarnTag);
    if (master == buildings.end()) {
        return;
    }
    if (const auto bot = realm.db.FirstRow("SELECT vigour FROM bots WHERE account = ?", owner)) {
        master->health = RoundToInt(master->health * bot->Real("vigour"));
        master->damage *= static_cast<float>(bot->Real("vigour"));
    } else {
        master->damage *= kDamageInPlayersTown;
    }
}

}  // namespace

AccountId CreateBot(Realm& realm, const std::string& name, const TownSketch& sketch) {
    const AccountId bot = CreateAccount(realm, name);
    realm.db.Run("INSERT INTO bots VALUES (?, ?)", bot,
                 sketch.maturity * FullVigour(realm, sketch.hallLevel));
    const std::uint64_t seed = SeedOf(name);
    // Inside one edit the town is not read anew for each step of the hero's growth.
    EditTown(realm, bot, [&](Town& town) {
        GrowAccount(realm, bot, sketch.hallLevel);
        Furnish(town, sketch, seed);
        PostDefenders(realm, bot, sketch, seed);
    });
    return bot;
}

bool IsBot(Realm& realm, AccountId account) {
    return realm.db.FirstRow("SELECT 1 FROM bots WHERE account = ?", account).has_value();
}

TownSketch SketchOf(Realm& realm, AccountId account) {
    constexpr double kOfPlayers = 0.65;
    const auto town = realm.db.FirstRow(
        R"(SELECT hall_level, vigour FROM towns LEFT JOIN bots USING (account) WHERE account = ?)",
        account);
    const int hallLevel = town->Int("hall_level");
    const double maturity = town->Real("vigour") / FullVigour(realm, hallLevel);
    return {.hallLevel = hallLevel, .maturity = maturity > 0.0 ? maturity : kOfPlayers};
}

bool IsCounterpart(const TownSketch& one, const TownSketch& other) {
    constexpr double kGap = 0.1;
    return one.hallLevel == other.hallLevel && std::abs(one.maturity - other.maturity) <= kGap;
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
    realm.schema.Add("bots", {R"(CREATE TABLE IF NOT EXISTS bots (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        vigour REAL NOT NULL))"});
    realm.State<BattleEvents>().defending.Add(WeakenMaster);
    const BotTable& table = realm.tables.Get<BotTable>("bots");
    const auto plantBots = [&table](Realm& seeded) { PlantBots(seeded, table); };
    const auto plantTarget = [&table](Realm& seeded) {
        PlantSiegeTarget(seeded, table.siegeTarget);
    };
    realm.seeds.Add("bots", plantBots, Seeds::Of::World);
    realm.seeds.Add("siegetarget", plantTarget, Seeds::Of::World);
    const auto plantGuarded = [&table](Realm& seeded) {
        // Its name brings it a master who fights at arm's length, and so leaves his post.
        PlantFortress(seeded, {.name = "Thành Có Tướng", .town = table.siegeTarget.town});
    };
    realm.seeds.Add("guardedtarget", plantGuarded, Seeds::Of::World);
    const auto plantWooden = [&table](Realm& seeded) {
        for (const BotRow& row : table.woodenTowns) {
            CreateBot(seeded, row.name, row.town);
        }
    };
    realm.seeds.Add("woodentowns", plantWooden, Seeds::Of::World);
}

}  // namespace Orvessa::Keepwright::Server
