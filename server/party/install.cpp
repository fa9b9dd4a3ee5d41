#include "server/accounts/account.hpp"
#include "server/party/match_rewards.hpp"
#include "server/party/parties.hpp"
#include "server/party/requests.hpp"
#include "server/party/rules.hpp"
#include "server/party/search.hpp"
#include "server/rooms/arranged.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {

void InstallParty(Realm& realm) {
    constexpr double kSearchGap = 1.0;  // seconds
    PartyRulesOf(realm);                // a damaged table stops the start
    AddMatchRewardSchema(realm);
    RoutePartyRequests(realm);
    realm.jobs.Every(kSearchGap, SearchMatches);
    realm.State<MatchEvents>().ended.Add([](Realm& realm, const MatchResult& result) {
        realm.State<ArrangedMatches>().End(result.key);
        RewardMatch(realm, result);
    });
    realm.State<AccountEvents>().deleting.Add(
        [](Realm& realm, AccountId account) { realm.State<Parties>().Leave(account); });
}

}  // namespace Orvessa::Keepwright::Server
