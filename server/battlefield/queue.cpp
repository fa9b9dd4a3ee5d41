/*
 * Supplies what the shared registration needs for the battlefield: the status message, the window
 * of a match and the draw of sides, each from numbers read out of the tables at every call.
 */
#include "server/battlefield/queue.hpp"

#include "server/battlefield/rules.hpp"
#include "server/party/events.hpp"
#include "server/party/messages.hpp"
#include "server/party/sides.hpp"

namespace Orvessa::Keepwright::Server {

void BfQueue::SendStatus(Realm& realm, AccountId account) const {
    realm.peers.Push(account, PartyMessage(PartyAnswer::BATTLEFIELD, StatusOf(realm, account)));
}

BfWindow BfQueue::WindowAt(Realm& realm, DateTime local) const {
    BfSchedule schedule = realm.tables.Get<EventRules>("battlefield_queue").schedule;
    // The schedule is a copy, so putting in `briskSeconds` for this seed leaves the table itself
    // as it was.
    if (realm.seeds.IsPlanted("brisk")) {
        schedule.everySeconds = schedule.briskSeconds;
    }
    return schedule.WindowAt(local,
                             realm.tables.Get<BattlefieldRules>("battlefield").battleSeconds);
}

std::vector<RoomTeams> BfQueue::Draw(Realm& realm, const std::set<AccountId>& players) const {
    const int teamSize = realm.tables.Get<BattlefieldRules>("battlefield").teamSize;
    return DrawSides(WithCompanions(realm, players, teamSize), teamSize);
}

void InstallBfQueue(Realm& realm) {
    // A damaged table stops the start.
    realm.tables.Get<EventRules>("battlefield_queue").schedule.WindowAt(DateTime(), 0.0);
    InstallRegistration<BfQueue>(realm, BfQueueRequest::STATUS);
}

}  // namespace Orvessa::Keepwright::Server
