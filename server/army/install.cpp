#include "server/accounts/account.hpp"
#include "server/army/learning.hpp"
#include "server/army/queue.hpp"
#include "server/army/requests.hpp"
#include "server/army/research.hpp"
#include "server/army/rules.hpp"
#include "server/army/seeds.hpp"
#include "server/army/spells.hpp"
#include "server/army/troops.hpp"
#include "server/topics.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

void GiveStartingTroops(Realm& realm, AccountId account) {
    for (const TroopCount& troops : ArmyRulesOf(realm).startingTroops) {
        GiveTroops(realm, account, troops.id, troops.count);
    }
}

void HandOutTables(Realm& realm, AccountId account, Initialization& initialization) {
    const ArmyRules& rules = ArmyRulesOf(realm);
    Data::InitializationData& data = initialization.data;
    for (int level = 1; level <= kTopLevel; ++level) {
        for (const TroopKind& kind : rules.troops) {
            data.serverUnits.push_back(TroopRow(realm, kind.id, level));
        }
        for (const SpellKind& kind : rules.spells) {
            data.serverSpells.push_back(SpellRow(realm, kind.id, level));
        }
    }
    data.research = ResearchOf(realm, account);
}

void CatchUp(Town& town) {
    CloseEndedResearch(town);
    AnnounceTrained(town.realm, town.account);
}

void DescribeArmy(Realm& realm, Data::Player& player) {
    player.units = TroopsOf(realm, player.id);
    player.spells = SpellsOf(realm, player.id);
}

}  // namespace

void InstallArmy(Realm& realm) {
    ArmyRulesOf(realm);  // a damaged table stops the start
    Queue::AddSchema(realm);
    AddLearningSchema(realm);
    AddResearchSchema(realm);
    RouteArmyRequests(realm.router);
    AddGrownSeeds(realm);
    AddTownSeeds(realm);

    realm.State<AccountEvents>().created.Add(GiveStartingTroops);
    realm.State<AccountEvents>().signingIn.Add(HandOutTables);
    realm.State<TownEvents>().syncing.Add(CatchUp);
    realm.State<TownEvents>().describing.Add(DescribeArmy);
}

}  // namespace Orvessa::Keepwright::Server
