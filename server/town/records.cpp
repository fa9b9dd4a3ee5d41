/*
 * Turns a Town into building and player records. BuildingRecord gives the numbers that follow from
 * kind and level, RecordOf adds what belongs to one building in its town, such as cells, work and
 * goods, and BuildingRecords does this for the whole town before it shares out the destruction.
 * LoadPlayer joins the result with the account, and LoadPlayerForOthers strips the private part
 * afterwards. The ranking is read with a query of its own.
 */
#include "server/town/records.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "data/player_text.hpp"
#include "server/accounts/account.hpp"
#include "server/hero/hero.hpp"
#include "server/town/layout.hpp"
#include "server/town/rules.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::BuildingID;

// Traps are told by a range of BuildingID, so the order of the enum matters: a kind placed between
// boomb and skeletontrap is left out as a trap.
bool CountsTowardDestruction(const Data::Building& building) {
    const bool trap = building.id >= BuildingID::boomb && building.id <= BuildingID::skeletontrap;
    return !trap && building.id != BuildingID::wall && building.id != BuildingID::decoration &&
           building.id != BuildingID::obstacle;
}

// Needs record.level to be set, since the damage is looked up by it. The other values are the same
// at every level.
void Arm(Data::Building& record, const Weapon& weapon) {
    record.damage = static_cast<float>(WholeAt(weapon.damage, record.level));
    record.speed = weapon.seconds;
    record.radius = weapon.radius;
    record.blindRange = weapon.blindRange;
    record.splashRange = weapon.splashRange;
    record.rangedSpeed = weapon.shotSpeed;
    record.targetType = weapon.targets;
}

/// Deals a stock out to the buildings that hold it, so that the shares add up exactly.
class StockDealer {
public:
    explicit StockDealer(const Town& town) : stock_(town.stock), capacity_(town.Capacity()) {}

    // Gives a share of the stock that is left, in proportion to the capacity that is left, so that
    // later buildings make up for the rounding. With a stock of 100 and three storages of 100
    // each, the shares are 100 * 100 / 300 = 33, 67 * 100 / 200 = 33 and 34 * 100 / 100 = 34. Each
    // call changes the dealer, so call it once for each building.
    Goods ShareFor(const Goods& holds) {
        Goods share;
        for (const auto currency : kStoredGoods) {
            if (holds.*currency > 0) {
                // 64 bits, because stock times capacity can pass the range of int.
                const std::int64_t left = stock_.*currency;
                share.*currency = static_cast<int>(left * holds.*currency / capacity_.*currency);
            }
        }
        stock_ = stock_ - share;
        capacity_ = capacity_ - holds;
        return share;
    }

private:
    Goods stock_;
    Goods capacity_;
};

// A mine shows its own uncollected whole units and takes nothing from the dealer. The shares add
// up to the stock only if Town::Capacity counts the same buildings that reach ShareFor here.
Goods HeldBy(const Town& town, const TownBuilding& building, StockDealer& dealer) {
    const BuildingKind& kind = KindOf(town.realm, building.kind);
    Goods held;
    if (kind.IsMine()) {
        held.*kind.Product() = FloorToInt(building.produce);
    } else if (building.level > 0) {
        held = dealer.ShareFor(kind.holds.At(building.level));
    }
    return held;
}

Data::Building RecordOf(const Town& town, const TownBuilding& building, const Goods& held) {
    Data::Building record = BuildingRecord(town.realm, building.kind, building.level);
    record.databaseID = building.id;
    record.x = building.home.x;
    record.y = building.home.y;
    if (building.war) {
        record.warX = building.war->x;
        record.warY = building.war->y;
    }
    // Replaces the side that BuildingRecord took from the present level, so that a building under
    // upgrade shows the ground of its next level.
    record.columns = record.rows = SideOf(town, building);
    record.goldStorage = held.gold;
    record.elixirStorage = held.elixir;
    record.darkStorage = held.dark;
    if (building.work) {
        record.isConstructing = true;
        record.constructionTime = building.work->end;
        record.buildTime = building.work->seconds;
    } else {
        record.boost = building.boostEnd.value_or(DateTime());  // it rests during the work
    }
    record.zarnTag = building.gate ? Data::BuildingTag::kGate : Data::BuildingTag::kOrdinary;
    record.zarnRot = building.doorSide;
    return record;
}

}  // namespace

Data::Building BuildingRecord(Realm& realm, BuildingID id, int level) {
    const BuildingKind& kind = KindOf(realm, id);
    Data::Building record{.id = id, .level = level, .health = WholeAt(kind.health, level)};
    record.columns = record.rows = WholeAt(kind.side, level);
    if (level > 0) {
        const Goods holds = kind.holds.At(level);
        record.goldCapacity = holds.gold;
        record.elixirCapacity = holds.elixir;
        record.darkCapacity = holds.dark;
        record.capacity = WholeAt(kind.housing, level);
        Arm(record, kind.weapon);
    }
    return record;
}

void ShareDestruction(std::vector<Data::Building>& buildings) {
    const auto count =
        static_cast<double>(std::ranges::count_if(buildings, CountsTowardDestruction));
    for (Data::Building& building : buildings) {
        // The shares are fractions of 1: with 4 buildings that count, each gets 0.25. If none
        // counts, the division is not reached.
        building.percentage = CountsTowardDestruction(building) ? 1.0 / count : 0.0;
    }
}

std::vector<Data::Building> BuildingRecords(const Town& town) {
    // One dealer serves the whole town, as each share depends on those dealt before it.
    StockDealer dealer(town);
    std::vector<Data::Building> records;
    for (const TownBuilding& building : town.buildings) {
        records.push_back(RecordOf(town, building, HeldBy(town, building, dealer)));
    }
    ShareDestruction(records);
    return records;
}

Data::Player LoadPlayer(Realm& realm, AccountId account) {
    const Account owner = FindAccount(realm, account).value();
    const Town town = LoadTown(realm, account);
    Data::Player player{.id = account,
                        .name = Data::EncodeString(owner.name),
                        .gems = town.stock.gems,
                        .trophies = town.trophies,
                        .banned = owner.banned,
                        .nowTime = realm.clock.Now(),
                        .shield = town.shieldEnd,
                        .xp = town.xp,
                        .level = town.level,
                        .email = owner.email,
                        .shield1 = town.shieldCooldowns.at(0),
                        .shield2 = town.shieldCooldowns.at(1),
                        .shield3 = town.shieldCooldowns.at(2),
                        .buildings = BuildingRecords(town)};
    // Raised when the town's part of the record is complete. Units and spells are not set above.
    realm.State<TownEvents>().describing.Raise(realm, player);
    return player;
}

// Zeroes the goods held but leaves the capacities. A new private field in the player record must
// be cleared here too, since LoadPlayerForOthers relies on this function alone.
void HidePrivateThings(Data::Player& player) {
    player.email.clear();
    player.gems = 0;
    player.units.clear();
    player.spells.clear();
    player.shield = player.shield1 = player.shield2 = player.shield3 = DateTime();
    for (Data::Building& building : player.buildings) {
        building.goldStorage = building.elixirStorage = building.darkStorage = 0;
    }
}

Data::Player LoadPlayerForOthers(Realm& realm, AccountId account) {
    Data::Player player = LoadPlayer(realm, account);
    // Runs after the describing event inside LoadPlayer, so units and spells present by then are
    // cleared too.
    HidePrivateThings(player);
    return player;
}

Data::PlayersRanking RankingPage(Realm& realm, int page) {
    const int perPage = TownRulesOf(realm).playersPerPage;
    const int players =
        realm.db.FirstRow("SELECT count(*) AS n FROM accounts WHERE NOT banned")->Int("n");
    Data::PlayersRanking ranking{.pagesCount = std::max(1, (players + perPage - 1) / perPage)};
    ranking.page = std::clamp(page, 1, ranking.pagesCount);

    int rank = (ranking.page - 1) * perPage;
    const std::vector<Row> rows = realm.db.Rows(R"(
        SELECT id, name, trophies, xp FROM towns JOIN accounts ON id = account
        WHERE NOT banned ORDER BY trophies DESC, account LIMIT ? OFFSET ?)",
                                                perPage, rank);
    for (const Row& row : rows) {
        // The level comes from HeroLevelOf, called once for each listed player.
        ranking.players.push_back({.id = row.Long("id"),
                                   .rank = ++rank,
                                   .name = Data::EncodeString(row.Text("name")),
                                   .trophies = row.Int("trophies"),
                                   .xp = row.Int("xp"),
                                   .level = HeroLevelOf(realm, row.Long("id"))});
    }
    return ranking;
}

}  // namespace Orvessa::Keepwright::Server
