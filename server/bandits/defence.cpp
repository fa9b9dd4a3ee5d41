#include "server/bandits/defence.hpp"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "server/army/rules.hpp"
#include "server/army/troops.hpp"
#include "server/battle/encounter.hpp"
#include "server/hero/daily.hpp"
#include "server/hero/defenders.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/luck.hpp"
#include "server/hero/muster.hpp"
#include "server/town/records.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Data::TownSide;

/// Every ready troop, as far as the hall can lead them.
std::vector<Data::Unit> TroopsWhoComeOut(Realm& realm, AccountId owner, int hallLevel) {
    int room = CarryLimit(realm, hallLevel);
    std::vector<Data::Unit> troops = TroopsOf(realm, owner);
    std::erase_if(troops, [&room](const Data::Unit& troop) {
        const bool comes = troop.ready && troop.hosing <= room;
        room -= comes ? troop.hosing : 0;
        return !comes;
    });
    return troops;
}

/// 0 with nobody at home but the hero, 1 with as many troops as the camps and the hall allow.
double ShareAtHome(const Town& town, const std::vector<Data::Unit>& troops) {
    const int room = std::min(CarryLimit(town.realm, town.HallLevel()),
                              town.Housing(Data::BuildingID::armycamp));
    int housed = 0;
    for (const Data::Unit& troop : troops) {
        housed += troop.hosing;
    }
    return room > 0 ? std::min(1.0, static_cast<double>(housed) / room) : 0.0;
}

/// The gang goes for towers and defenders: these find no way round walls, so the fight has to come
/// to them. Some run for the stores: past those who went out to meet it, or at the edge of a wide
/// village whose defenders hold the hall.
std::vector<Data::Unit> GangOf(const Town& town, const BanditRaid& raid, BanditTactic tactic,
                               const std::vector<Data::Unit>& troops) {
    constexpr double kAgainstHeroAlone = 0.5;
    constexpr float kRunnersHaste = 2.5f;
    const BanditRules& rules = BanditRulesOf(town.realm);
    const int hallLevel = town.HallLevel();
    const double strength = ValueAt(rules.strength, hallLevel) * raid.powerPct / 100.0 *
                            std::lerp(kAgainstHeroAlone, 1.0, ShareAtHome(town, troops));
    const int runners =
        WholeAt(tactic == BanditTactic::Intercept ? rules.slipPast : rules.plunder, hallLevel);

    Data::Unit bandit = TroopRecord(town.realm, Data::UnitID::santac, hallLevel);
    bandit.health = RoundToInt(bandit.health * strength);
    bandit.damage *= static_cast<float>(strength);
    std::vector<Data::Unit> gang(raid.bandits, bandit);
    for (int index = 0; index < raid.bandits; ++index) {
        gang[index].databaseID = index + 1;
        if (index < raid.bandits - runners) {
            gang[index].priority = Data::TargetPriority::defenses;
            gang[index].priorityMultiplier = 1.0f;
        } else {
            gang[index].moveSpeed *= kRunnersHaste;
        }
    }
    return gang;
}

/// So many cells from there towards that side.
Cell Toward(TownSide side, Cell from, int cells) {
    switch (side) {
        case TownSide::North:
            return {from.x, from.y + cells};
        case TownSide::West:
            return {from.x - cells, from.y};
        case TownSide::East:
            return {from.x + cells, from.y};
        default:
            return {from.x, from.y - cells};
    }
}

/// Each wall between the hall and that side gets a gap, as wide as the gang's front: beside a
/// narrower one, the defenders would run into the wall.
void OpenTheWay(TownSide side, std::vector<Data::Building>& buildings) {
    constexpr int kHalfGap = 6;
    const Cell hall = HeartOf(buildings);
    const Cell ahead = Toward(side, {}, 1);
    std::erase_if(buildings, [hall, ahead](const Data::Building& building) {
        const int x = building.x - hall.x;
        const int y = building.y - hall.y;
        return building.id == Data::BuildingID::wall && x * ahead.x + y * ahead.y > 0 &&
               std::abs(x * ahead.y + y * ahead.x) <= kHalfGap;
    });
}

/// On the way to the edge from which the bandits come: 0 is at the first houses, 1 at that edge,
/// and below 0 is between the houses.
Cell BeforeTheForest(const std::vector<Data::Building>& buildings, TownSide side, float share) {
    constexpr int kMiddle = Data::gridSize / 2;
    constexpr int kLast = Data::gridSize - 1;
    Data::VillageExtent village;
    for (const Data::Building& building : buildings) {
        village.Include(building.id, building.x, building.y, building.columns, building.rows);
    }
    const auto between = [share](int houses, int edge) {
        return houses + RoundToInt(share * static_cast<float>(edge - houses));
    };
    switch (side) {
        case TownSide::North:
            return {kMiddle, between(village.maxY, kLast)};
        case TownSide::West:
            return {between(village.minX, 0), kMiddle};
        case TownSide::East:
            return {between(village.maxX, kLast), kMiddle};
        default:
            return {kMiddle, between(village.minY, 0)};
    }
}

/// The hero goes out to meet the bandits, and the troops follow from between the first houses. Or
/// all stand before the hall, the troops in front. The hero takes their place when there are none.
Posts PostsFor(BanditTactic tactic, const std::vector<Data::Building>& buildings, TownSide side,
               bool hasTroops) {
    constexpr float kHeroOutside = 0.4f;
    constexpr float kTroopsOutside = -0.4f;
    constexpr int kTroopsBeforeHall = 9;  ///< from its middle
    constexpr int kHeroBeforeHall = 2;
    if (tactic == BanditTactic::Intercept) {
        return {.hero = BeforeTheForest(buildings, side, kHeroOutside),
                .troops = BeforeTheForest(buildings, side, kTroopsOutside),
                .shootersLeave = true};
    }
    const Cell hall = HeartOf(buildings);
    return {.hero = Toward(side, hall, hasTroops ? kHeroBeforeHall : kTroopsBeforeHall),
            .troops = Toward(side, hall, kTroopsBeforeHall),
            .shootersLeave = true,
            .troopsTogether = true};
}

/// The defenders leave their posts for every bandit whom they see, and strike over walls, which
/// they cannot pass.
void MeetTheGang(std::vector<Data::Building>& buildings) {
    constexpr float kSeen = 24.0f;     ///< cells
    constexpr float kOverWall = 1.6f;  ///< to whoever attacks it from the other side
    for (Data::Building& building : buildings) {
        if (building.zarnLeash > 0.0f) {
            building.radius = kSeen;
            building.zarnLeash = kSeen;
            building.zarnAttackRange = std::max(building.zarnAttackRange, kOverWall);
        }
    }
}

/// How much of the bandits' wounds came from whom.
struct Wounds {
    double all = 0.0;
    double byHero = 0.0;
    double byTroops = 0.0;
};

Wounds WoundsIn(const Battle& battle) {
    Wounds wounds;
    for (const auto& [blow, health] : battle.stats.zarnDmg) {
        if (blow.ends_with("->unit")) {
            wounds.all += health;
            wounds.byHero += blow.starts_with("D:character") ? health : 0.0;
            wounds.byTroops += blow.starts_with("D:garrison") ? health : 0.0;
        }
    }
    return wounds;
}

int Percent(double part, double whole) {
    return whole > 0.0 ? RoundToInt(100.0 * part / whole) : 0;
}

int CountFallen(const Battle& battle) {
    return static_cast<int>(std::ranges::count_if(
        battle._units, [](const Battle::Unit& bandit) { return !bandit.IsAlive(); }));
}

}  // namespace

void BanditRaids::AddSchema(Realm& realm) {
    BanditRulesOf(realm);  // a damaged table stops the start
    realm.schema.Add("bandits", {R"(CREATE TABLE bandits (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        record TEXT NOT NULL  -- a BanditRecord as JSON
    ))"});
}

BanditRaids::BanditRaids(Realm& realm, AccountId account) : realm_(realm), account_(account) {
    if (const auto row =
            realm.db.FirstRow("SELECT record FROM bandits WHERE account = ?", account)) {
        record_ = Data::FromJson<BanditRecord>(row->Text("record"));
    }
    if (const std::string today = Today(realm); record_.day != today) {
        record_.day = today;
        record_.usedToday = 0;
    }
    CatchUp();
}

void BanditRaids::CatchUp() {
    const BanditRules& rules = BanditRulesOf(realm_);
    const DateTime now = realm_.clock.Now();
    if (record_.raid && record_.raid->leaves <= now) {
        ++record_.ignoredToday;
        record_.next = record_.raid->leaves.AddSeconds(
            record_.ignoredToday > 1 ? rules.ignoredGapSeconds : rules.gapSeconds);
        record_.raid.reset();
        Store();
    }
    if (record_.raid || realm_.seeds.IsPlanted("quiet") || !LoadHero(realm_, account_).HasSect()) {
        return;
    }
    if (!record_.next) {
        record_.next = now.AddSeconds(rules.firstSeconds);
        Store();
    }
    if (*record_.next <= now && MayComeToday()) {
        Begin();
    }
}

bool BanditRaids::MayComeToday() const {
    return record_.usedToday < Count(BanditRulesOf(realm_).powerByRaid);
}

ZarnBanditStatus BanditRaids::Status() const {
    ZarnBanditStatus status{.usedToday = record_.usedToday,
                            .perDay = Count(BanditRulesOf(realm_).powerByRaid)};
    if (record_.raid) {
        status.active = true;
        status.uid = record_.raid->uid;
        status.bandits = record_.raid->bandits;
        status.side = record_.raid->side;
        status.message = "Sơn Tặc đang rình ở bìa rừng.";
    } else if (record_.next && MayComeToday()) {
        const double seconds = (*record_.next - realm_.clock.Now()).TotalSeconds();
        status.nextInSeconds = std::max(0, CeilToInt(seconds));
    }
    return status;
}

void BanditRaids::Begin() {
    constexpr int kSides = 4;
    const BanditRules& rules = BanditRulesOf(realm_);
    const int raidOfDay = std::min(record_.usedToday, Count(rules.powerByRaid) - 1);
    ++record_.raidsSeen;
    record_.raid = {.uid = fmt::format("{}-{}", account_, record_.raidsSeen),
                    .side = LuckOf(realm_).Range(0, kSides),
                    .bandits = WholeAt(rules.bandits, LoadTown(realm_, account_).HallLevel()),
                    .powerPct = rules.powerByRaid.at(raidOfDay),
                    .leaves = realm_.clock.Now().AddSeconds(rules.staySeconds)};
    Store();
}

void BanditRaids::End(const ZarnBanditResult& result) {
    record_.raid.reset();
    record_.untold = result;
    record_.next = realm_.clock.Now().AddSeconds(BanditRulesOf(realm_).gapSeconds);
    ++record_.usedToday;
    record_.ignoredToday = 0;
    Store();
}

std::optional<ZarnBanditResult> BanditRaids::ResultAfter(std::string_view knownUid) {
    if (record_.untold && record_.untold->uid == knownUid) {
        record_.untold.reset();
        Store();
    }
    return record_.untold;
}

void BanditRaids::Store() {
    realm_.db.Run("INSERT OR REPLACE INTO bandits VALUES (?, ?)", account_, Data::ToJson(record_));
}

Defence DefendVillage(Realm& realm, AccountId owner, const BanditRaid& raid, BanditTactic tactic) {
    const Town town = LoadTown(realm, owner);
    const std::vector<Data::Unit> troops = TroopsWhoComeOut(realm, owner, town.HallLevel());
    const auto side = static_cast<TownSide>(raid.side);

    std::vector<Data::Building> buildings = BuildingRecords(town);
    OpenTheWay(side, buildings);
    StationDefenders(realm, owner, troops, PostsFor(tactic, buildings, side, !troops.empty()),
                     buildings);
    MeetTheGang(buildings);

    Fight fight(BlankReport(0, {.defender = owner,
                                .buildings = std::move(buildings),
                                .elementProfile = BattleRulesOf(realm).elementProfile}),
                {.troops = GangOf(town, raid, tactic, troops)});
    StormWithAll(fight, side);

    const Battle& field = fight.Field();
    const Wounds wounds = WoundsIn(field);
    const int killed = CountFallen(field);
    // With bandits left and no star for them, the time is up.
    return {.result = {.uid = raid.uid,
                       .ok = true,
                       .victory = killed == raid.bandits || field.stars() == 0,
                       .total = raid.bandits,
                       .killed = killed,
                       .heroDamagePct = Percent(wounds.byHero, wounds.all),
                       .destructionPct = Percent(field.percentage, 1.0),
                       .seconds = RoundToInt(field.Time()),
                       .troopsOut = Count(troops),
                       .troopDamagePct = Percent(wounds.byTroops, wounds.all),
                       .tactic = static_cast<int>(tactic),
                       .powerPct = raid.powerPct},
            .report = fight.Report()};
}

}  // namespace Orvessa::Keepwright::Server
