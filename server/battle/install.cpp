#include "server/battle/install.hpp"

#include "server/accounts/account.hpp"
#include "server/army/troops.hpp"
#include "server/battle/bots.hpp"
#include "server/battle/raids.hpp"
#include "server/battle/reports.hpp"
#include "server/battle/rules.hpp"
#include "server/battle/testers.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// A computer two hall levels up storms the town of the seed "player".
void PlantRaid(Realm& realm) {
    realm.seeds.Plant("player");
    realm.seeds.Plant("bots");
    const AccountId victim = FindAccountByLogin(realm, "hero_99").value().id;
    const AccountId raider = BotNear(realm, LoadTown(realm, victim).HallLevel() + 2);
    const Encounter raid =
        RaidOn(realm, raider, OpponentFor(realm, victim, Data::BattleType::normal));

    Fight fight(BlankReport(raider, raid), {.troops = TroopsOf(realm, raider)});
    StormWithAll(fight);
    Outcome outcome{.attacker = raider, .defender = victim, .fight = fight};
    raid.settle(realm, outcome);
}

}  // namespace

void InstallBattle(Realm& realm) {
    BattleRulesOf(realm);  // a damaged table stops the start
    InstallTesters(realm);
    InstallBots(realm);
    InstallEncounters(realm);
    InstallReports(realm);
    RouteRaidRequests(realm.router);
    realm.seeds.Add("raided", PlantRaid);
}

}  // namespace Orvessa::Keepwright::Server
