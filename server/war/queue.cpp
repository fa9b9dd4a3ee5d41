/*
 * Supplies what the war queue adds to a general registration: the opening hours, the length of a
 * war, how waiting players are drawn into sides, and whether a practice war fits. The hours come
 * from the "war_queue" table, and the battle's length and team size from the war rules.
 */
#include "server/war/queue.hpp"

#include "net/wire/war/queue.hpp"
#include "server/clan/clans.hpp"
#include "server/party/event_rules.hpp"
#include "server/party/messages.hpp"
#include "server/party/sides.hpp"
#include "server/rooms/rooms.hpp"
#include "server/town/storage.hpp"
#include "server/war/musters.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

const BfSchedule& ScheduleOf(Realm& realm) {
    return realm.tables.Get<EventRules>("war_queue").schedule;
}

// Joins the opening times with commas and no spaces; a schedule without daily hours gives an empty
// text.
std::string SlotsOf(const BfSchedule& schedule) {
    std::string slots;
    for (const BfHours& hours : schedule.daily) {
        slots += (slots.empty() ? "" : ",") + hours.opens;
    }
    return slots;
}

}  // namespace

void WarQueue::SendStatus(Realm& realm, AccountId account) const {
    const WarQueueStatus status{.queue = StatusOf(realm, account),
                                .slots = SlotsOf(ScheduleOf(realm))};
    realm.peers.Push(account, PartyMessage(PartyAnswer::WAR, status));
}

BfWindow WarQueue::WindowAt(Realm& realm, DateTime local) const {
    return ScheduleOf(realm).WindowAt(local, WarRulesOf(realm).battleSeconds);
}

std::vector<RoomTeams> WarQueue::Draw(Realm& realm, const std::set<AccountId>& players) const {
    std::vector<Registered> entries;
    for (const AccountId account : players) {
        // Players are grouped by clan and weighed by the level of their hall. Whoever has no
        // membership gets the clan of a default Membership.
        entries.push_back({.account = account,
                           .band = MembershipOf(realm, account).value_or(Membership()).clan,
                           .strength = LoadTown(realm, account).HallLevel()});
    }
    return DrawSides(entries, WarRulesOf(realm).teamSize);
}

bool WarQueue::HasRoomForPractice(Realm& realm) const {
    return realm.State<Rooms>().HasRoomForUnofficialWar(realm);
}

void InstallWarQueue(Realm& realm) {
    ScheduleOf(realm).WindowAt(DateTime(), 0.0);  // a damaged table stops the start
    InstallRegistration<WarQueue>(realm, WarQueueRequest::STATUS);
}

}  // namespace Orvessa::Keepwright::Server
