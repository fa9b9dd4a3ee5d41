#include "server/battlefield/queue.hpp"

#include "core/numbers.hpp"
#include "server/battlefield/rules.hpp"
#include "server/party/event_rules.hpp"
#include "server/party/messages.hpp"
#include "server/rooms/rules.hpp"

namespace Orvessa::Keepwright::Server {

void BfQueue::SendStatus(Realm& realm, AccountId account) const {
    realm.peers.Push(account, PartyMessage(PartyAnswer::BATTLEFIELD, StatusOf(realm, account)));
}

BfWindow BfQueue::WindowAt(Realm& realm, DateTime local) const {
    BfSchedule schedule = realm.tables.Get<EventRules>("battlefield_queue").schedule;
    schedule.everySeconds *= PaceOf(realm);
    return schedule.WindowAt(local,
                             realm.tables.Get<BattlefieldRules>("battlefield").battleSeconds);
}

/// As they come, to each side in turn.
std::vector<RoomTeams> BfQueue::Draw(Realm& realm, const std::set<AccountId>& players) const {
    const int size = 2 * realm.tables.Get<BattlefieldRules>("battlefield").teamSize;
    std::vector<RoomTeams> matches;
    for (const AccountId account : players) {
        if (matches.empty() || Count(matches.back()) == size) {
            matches.emplace_back();
        }
        const int team = Count(matches.back()) % 2;
        matches.back()[account] = team;
    }
    return matches;
}

void InstallBfQueue(Realm& realm) {
    // A damaged table stops the start.
    realm.tables.Get<EventRules>("battlefield_queue").schedule.WindowAt(DateTime(), 0.0);
    InstallRegistration<BfQueue>(realm, BfQueueRequest::STATUS);
}

}  // namespace Orvessa::Keepwright::Server
