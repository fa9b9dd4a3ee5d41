#include "server/accounts/account.hpp"
#include "server/clan/handlers.hpp"
#include "server/clan/records.hpp"
#include "server/clan/rules.hpp"
#include "server/clan/seeds.hpp"
#include "server/clan/war_search.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {

void InstallClan(Realm& realm) {
    ClanRulesOf(realm);  // a damaged table stops the start
    AddClanSchema(realm);
    InstallWars(realm);
    InstallWarSearch(realm);
    InstallClanRecords(realm);
    AddClanSeeds(realm);

    RouteCharterRequests(realm.router);
    RouteEntryRequests(realm.router);
    RouteRankRequests(realm.router);
    RouteWarRequests(realm.router);
    realm.State<AccountEvents>().deleting.Add(RemoveMember);
}

}  // namespace Orvessa::Keepwright::Server
