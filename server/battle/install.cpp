#include "server/battle/install.hpp"

#include "server/army/seeds.hpp"
#include "server/army/troops.hpp"
#include "server/battle/bots.hpp"
#include "server/battle/heroes.hpp"
#include "server/battle/raids.hpp"
#include "server/battle/reports.hpp"
#include "server/battle/rules.hpp"
#include "server/battle/testers.hpp"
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
    Outcome outcome{.attacker = raider, .defender = victim, .fight = fight};
    raid.settle(realm, outcome);
}

/// Every other town gets a shield, so that a search can only bring the one of "siegetarget".
void PlantSiege(Realm& realm) {
    constexpr double kShieldSeconds = 24 * 3600;
    PlantPlayer(realm);
    realm.seeds.Plant("siegetarget");
    const AccountId target = realm.db.Rows("SELECT max(id) AS id FROM accounts").at(0).Long("id");
    realm.seeds.Plant("bots");
    realm.seeds.Plant("clans");
    for (const Row& row : realm.db.Rows("SELECT account FROM towns WHERE account > ?", target)) {
        EditTown(realm, row.Long("account"),
                 [](Town& town) { town.shieldEnd = town.time.AddSeconds(kShieldSeconds); });
    }
}

}  // namespace

void InstallBattle(Realm& realm) {
    BattleRulesOf(realm);  // a damaged table stops the start
    InstallTesters(realm);
    InstallEncounters(realm);
    InstallHeroBattles(realm);
    InstallBots(realm);
    InstallReports(realm);
    RouteRaidRequests(realm.router);
    realm.seeds.Add("raided", PlantRaid);
    realm.seeds.Add("siege", PlantSiege);
}

}  // namespace Orvessa::Keepwright::Server
