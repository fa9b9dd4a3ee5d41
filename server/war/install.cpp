/*
 * Makes the war known to the realm at the start: how to open its room, who waits for it, and a
 * seed to try it with. WarQueue supplies what Registration leaves to each mode, namely the status
 * message, the opening hours, the draw of the sides and the weight of practice. Hours come from
 * the "war_queue" table, while battle length and team size come from the rules of the war.
 */
#include "net/wire/rooms/party.hpp"
#include "server/accounts/seeds.hpp"
#include "server/clan/clans.hpp"
#include "server/frame/realm.hpp"
#include "server/party/events.hpp"
#include "server/party/messages.hpp"
#include "server/party/sides.hpp"
#include "server/topics.hpp"
#include "server/town/storage.hpp"
#include "server/war/musters.hpp"
#include "server/war/war_room.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

const BfSchedule& ScheduleOf(Realm& realm) {
    return realm.tables.Get<EventRules>("war_queue").schedule;
}

// Joins the opening times with commas: "12:00" and "20:00" give "12:00,20:00". An empty schedule
// gives an empty string.
std::string SlotsOf(const BfSchedule& schedule) {
    std::string slots;
    for (const BfHours& hours : schedule.daily) {
        slots += (slots.empty() ? "" : ",") + hours.opens;
    }
    return slots;
}

/// Who waits for the next war. Found at `realm.State<WarQueue>()`.
class WarQueue : public Registration {
public:
    WarQueue() : Registration(GameModes::kWar) {}

    void SendStatus(Realm& realm, AccountId account) const override {
        const WarQueueStatus status{.queue = StatusOf(realm, account),
                                    .slots = SlotsOf(ScheduleOf(realm))};
        realm.peers.Push(account, PartyMessage(PartyAnswer::WAR, status));
    }

private:
    BfWindow WindowAt(Realm& realm, DateTime local) const override {
        return ScheduleOf(realm).WindowAt(local, WarRulesOf(realm).battleSeconds);
    }

    /// Clan mates fight side by side.
    std::vector<RoomTeams> Draw(Realm& realm, const std::set<AccountId>& players) const override {
        std::vector<Registered> entries;
        for (const AccountId account : players) {
            // The clan is the band by which the draw can keep mates together, and the hall's level
            // is the measure of strength. A player without a clan gets the clan of a default
            // Membership.
            entries.push_back({.account = account,
                               .band = MembershipOf(realm, account).value_or(Membership()).clan,
                               .strength = LoadTown(realm, account).HallLevel()});
        }
        return DrawSides(entries, WarRulesOf(realm).teamSize);
    }

    double PracticeWeight() const override { return RoomWeight::kWar; }
};

}  // namespace

void InstallWar(Realm& realm) {
    // A damaged table stops the start.
    WarRulesOf(realm);
    // The window is thrown away. Asking for one makes the schedule be worked out now, not when the
    // first player asks.
    ScheduleOf(realm).WindowAt(DateTime(), 0.0);
    // Rooms of this mode are opened through the entry under its key.
    realm.State<RoomModes>().byName[GameModes::kWar.key] = WarRoom::Open;
    InstallRegistration<WarQueue>(realm, WarQueueRequest::STATUS);
    // A walled town that trains every kind of troop, gold, and a mixed army that leaves room for
    // more.
    realm.seeds.Add("warlord", [](Realm& seeded) {
        // The midgame seed comes first, because this one builds on it.
        seeded.seeds.Plant("midgame");
        EditTown(seeded, PlantPlayer(seeded), [](Town& town) { town.Grant(town.Capacity()); });
    });
}

}  // namespace Orvessa::Keepwright::Server
