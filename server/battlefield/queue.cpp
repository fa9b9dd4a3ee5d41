#include "server/battlefield/queue.hpp"

#include "core/numbers.hpp"
#include "server/battlefield/queue_rules.hpp"
#include "server/battlefield/rules.hpp"
#include "server/party/messages.hpp"
#include "server/party/registration.hpp"
#include "server/rooms/arranged.hpp"
#include "server/rooms/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::string_view kMode = "bf";

DateTime LocalTime(Realm& realm) {
    return realm.clock.Now().ToLocal();
}

BfWindow WindowOf(Realm& realm) {
    BfSchedule schedule = realm.tables.Get<BfQueueRules>("battlefield_queue").schedule;
    schedule.everySeconds *= PaceOf(realm);
    return schedule.WindowAt(LocalTime(realm),
                             realm.tables.Get<BattlefieldRules>("battlefield").battleSeconds);
}

}  // namespace

void BfQueue::SendStatus(Realm& realm, AccountId account) const {
    const BfWindow window = WindowOf(realm);
    const double left = (window.Ends() - LocalTime(realm)).TotalSeconds();
    const std::string rejoinKey = realm.State<ArrangedMatches>().RejoinKeyOf(realm, account, kMode);
    const bool isExpected = registered_.contains(account) ||
                            (window.stage == BfQueueStatus::PLAYING && !rejoinKey.empty());
    realm.peers.Push(account, PartyMessage(PartyAnswer::BATTLEFIELD,
                                           BfQueueStatus{.window = window.stage,
                                                         .reg = window.registers.Format("HH:mm"),
                                                         .opn = window.opens.Format("HH:mm"),
                                                         .cls = window.closes.Format("HH:mm"),
                                                         .registered = isExpected,
                                                         .count = Count(registered_),
                                                         .rejoinKey = rejoinKey,
                                                         .secs = CeilToInt(left),
                                                         .practice = true}));
}

void BfQueue::Register(Realm& realm, AccountId account) {
    const BfWindow window = WindowOf(realm);
    if (window.stage == BfQueueStatus::REGISTERING) {
        opens_ = window.opens;
        registered_.insert(account);
    }
}

void BfQueue::Practise(Realm& realm, AccountId account) {
    ArrangedMatches& matches = realm.State<ArrangedMatches>();
    std::string key = matches.RejoinKeyOf(realm, account, kMode);
    if (key.empty()) {
        key = matches.Arrange(realm, kMode, {{account, static_cast<int>(account % 2)}});
    }
    SendMatchFound(realm, account, key);
}

void BfQueue::Advance(Realm& realm) {
    if (registered_.empty() || LocalTime(realm) < opens_) {
        return;
    }
    const int size = 2 * realm.tables.Get<BattlefieldRules>("battlefield").teamSize;
    while (!registered_.empty()) {
        RoomTeams teams;
        while (!registered_.empty() && Count(teams) < size) {
            const int team = Count(teams) % 2;
            teams[registered_.extract(registered_.begin()).value()] = team;
        }
        const std::string key = realm.State<ArrangedMatches>().Arrange(realm, kMode, teams);
        official_.insert(key);
        for (const auto& [account, team] : teams) {
            SendMatchFound(realm, account, key);
        }
    }
}

void InstallBfQueue(Realm& realm) {
    // A damaged table stops the start.
    realm.tables.Get<BfQueueRules>("battlefield_queue").schedule.WindowAt(DateTime(), 0.0);
    InstallRegistration<BfQueue>(realm, BfQueueRequest::STATUS);
}

}  // namespace Orvessa::Keepwright::Server
