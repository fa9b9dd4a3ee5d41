#include "server/war/queue.hpp"

#include "core/numbers.hpp"
#include "net/wire/war/queue.hpp"
#include "server/clan/clans.hpp"
#include "server/party/messages.hpp"
#include "server/party/registration.hpp"
#include "server/rooms/arranged.hpp"
#include "server/town/storage.hpp"
#include "server/war/musters.hpp"
#include "server/war/teams.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::string_view kMode = "kv";

DateTime LocalTime(Realm& realm) {
    return realm.clock.Now().ToLocal();
}

const BfSchedule& ScheduleOf(Realm& realm) {
    return realm.tables.Get<BfSchedule>("war_schedule");
}

BfWindow WindowOf(Realm& realm) {
    return ScheduleOf(realm).WindowAt(LocalTime(realm), WarRulesOf(realm).battleSeconds);
}

std::string SlotsOf(const BfSchedule& schedule) {
    std::string slots;
    for (const BfHours& hours : schedule.daily) {
        slots += (slots.empty() ? "" : ",") + hours.opens;
    }
    return slots;
}

}  // namespace

void WarQueue::SendStatus(Realm& realm, AccountId account) const {
    const BfWindow window = WindowOf(realm);
    const double left = (window.Ends() - LocalTime(realm)).TotalSeconds();
    const WarQueueStatus status{
        .queue = {.window = window.stage,
                  .reg = window.registers.Format("HH:mm"),
                  .opn = window.opens.Format("HH:mm"),
                  .cls = window.closes.Format("HH:mm"),
                  .registered = registered_.contains(account),
                  .count = Count(registered_),
                  .rejoinKey = realm.State<ArrangedMatches>().RejoinKeyOf(realm, account, kMode),
                  .secs = CeilToInt(left),
                  .practice = true},
        .slots = SlotsOf(ScheduleOf(realm))};
    realm.peers.Push(account, PartyMessage(PartyAnswer::WAR, status));
}

void WarQueue::Register(Realm& realm, AccountId account) {
    const BfWindow window = WindowOf(realm);
    if (window.stage == BfQueueStatus::REGISTERING) {
        opens_ = window.opens;
        registered_.insert(account);
    }
}

void WarQueue::Practise(Realm& realm, AccountId account) const {
    ArrangedMatches& wars = realm.State<ArrangedMatches>();
    std::string key = wars.RejoinKeyOf(realm, account, kMode);
    if (key.empty()) {
        key = wars.Arrange(realm, kMode, {{account, 0}});
    }
    SendMatchFound(realm, account, key);
}

void WarQueue::Advance(Realm& realm) {
    if (registered_.empty() || LocalTime(realm) < opens_) {
        return;
    }
    std::vector<Registered> players;
    for (const AccountId account : std::exchange(registered_, {})) {
        players.push_back({.account = account,
                           .clan = MembershipOf(realm, account).value_or(Membership()).clan,
                           .strength = LoadTown(realm, account).HallLevel()});
    }
    for (const RoomTeams& teams : DrawSides(players, WarRulesOf(realm).teamSize)) {
        const std::string key = realm.State<ArrangedMatches>().Arrange(realm, kMode, teams);
        for (const auto& [account, team] : teams) {
            SendMatchFound(realm, account, key);
        }
    }
}

void InstallWarQueue(Realm& realm) {
    WindowOf(realm);  // a damaged table stops the start
    InstallRegistration<WarQueue>(realm, WarQueueRequest::STATUS);
}

}  // namespace Orvessa::Keepwright::Server
