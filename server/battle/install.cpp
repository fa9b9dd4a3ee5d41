#include "server/army/seeds.hpp"
#include "server/army/troops.hpp"
#include "server/battle/bots.hpp"
#include "server/battle/encounter.hpp"
#include "server/battle/heroes.hpp"
#include "server/battle/raids.hpp"
#include "server/battle/reports.hpp"
#include "server/battle/searches.hpp"
#include "server/battle/testers.hpp"
#include "server/topics.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// A computer two hall levels up storms the town of the seed "player".
void PlantRaid(Realm& realm) {
    const AccountId victim = PlantPlayer(realm);
    realm.seeds.Plant("bots");
    const AccountId raider = BotNear(realm, LoadTown(realm, victim).HallLevel() + 2);
    const Encounter raid =
        RaidOn(realm, raider, OpponentFor(realm, victim, Data::BattleType::normal));

    Fight fight(BlankReport(raider, raid), {.troops = TroopsOf(realm, raider)});
    StormWithAll(fight);
    Outcome outcome{
        .attacker = raider, .defender = victim, .fight = fight, .began = realm.clock.Now()};
    raid.settle(realm, outcome);
}

/// Every town that is planted after the last one so far gets a shield, so that a search can bring
/// none of them.
void ShieldLaterTowns(Realm& realm) {
    constexpr double kShieldSeconds = 24 * 3600;
    const AccountId last = realm.db.Rows("SELECT max(id) AS id FROM accounts").at(0).Long("id");
    realm.seeds.Plant("bots");
    realm.seeds.Plant("clans");
    for (const Row& row : realm.db.Rows("SELECT account FROM towns WHERE account > ?", last)) {
        EditTown(realm, row.Long("account"),
                 [](Town& town) { town.shieldEnd = town.time.AddSeconds(kShieldSeconds); });
    }
}

/// A search can only bring the towns of that seed.
void PlantOnlyTargets(Realm& realm, const std::string& towns) {
    PlantPlayer(realm);
    realm.seeds.Plant(towns);
    ShieldLaterTowns(realm);
}

/// Whoever joins later can only find the town of the seed "player".
void PlantQuarry(Realm& realm) {
    PlantPlayer(realm);
    ShieldLaterTowns(realm);
}

}  // namespace

void InstallBattle(Realm& realm) {
    BattleRulesOf(realm);  // a damaged table stops the start
    InstallTesters(realm);
    InstallEncounters(realm);
    InstallHeroBattles(realm);
    InstallBots(realm);
    InstallReports(realm);
    InstallSearches(realm);
    RouteRaidRequests(realm.router);
    realm.seeds.Add("raided", PlantRaid);
    realm.seeds.Add("siege", [](Realm& seeded) { PlantOnlyTargets(seeded, "siegetarget"); });
    realm.seeds.Add("guarded", [](Realm& seeded) { PlantOnlyTargets(seeded, "guardedtarget"); });
    realm.seeds.Add("timber", [](Realm& seeded) { PlantOnlyTargets(seeded, "woodentowns"); });
    realm.seeds.Add("quarry", PlantQuarry);
}

}  // namespace Orvessa::Keepwright::Server
