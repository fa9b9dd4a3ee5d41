/*
 * Puts clans into a realm: rules table first, then schema, parts and seeds.
 */
#include "server/accounts/account.hpp"
#include "server/clan/charter.hpp"
#include "server/clan/clans.hpp"
#include "server/clan/members.hpp"
#include "server/clan/seeds.hpp"
#include "server/clan/war_search.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {

void InstallClan(Realm& realm) {
    ClanRulesOf(realm);  // a damaged table stops the start
    AddClanSchema(realm);
    InstallWars(realm);
    InstallWarSearch(realm);
    InstallClanCharters(realm);
    InstallClanMembers(realm);
    AddClanSeeds(realm);
    // A player whose account is deleted leaves his clan by the usual path, so leadership passes on
    // or the clan ends.
    realm.State<AccountEvents>().deleting.Add(RemoveMember);
}

}  // namespace Orvessa::Keepwright::Server
