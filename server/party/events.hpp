// The matches of the day, for which people register one by one: the battlefield and the war.
#pragma once

#include <set>

#include "core/date_time.hpp"
#include "data/record.hpp"
#include "net/wire/rooms/party.hpp"
#include "server/accounts/account.hpp"
#include "server/hero/rewards.hpp"
#include "server/party/messages.hpp"
#include "server/rooms/chest_match.hpp"
#include "server/rooms/mode.hpp"

namespace Orvessa::Keepwright::Server {

/// One match of every day, with local times as "HH:mm".
struct BfHours {
    std::string registers;
    std::string opens;
    std::string closes;
};
RECORD(BfHours, registers, opens, closes);

/// What the queue stands at.
struct BfWindow {
    BfQueueStatus::Stage stage = BfQueueStatus::CLOSED;
    // Local times.
    DateTime registers;
    DateTime opens;
    DateTime closes;

    /// The end of the stage.
    DateTime Ends() const;
};

/// When the matches of an event begin.
struct BfSchedule {
    /// The matches of a day, in order. With them, registration is only open before a match.
    std::vector<BfHours> daily;
    /// Without daily matches, registration is always open, and a match begins this often.
    double everySeconds = 0.0;
    double briskSeconds = 0.0;  ///< the same with the seed "brisk"

    BfWindow WindowAt(DateTime local, double battleSeconds) const;
};
RECORD(BfSchedule, daily, everySeconds, briskSeconds);

struct EventRewards {
    Reward win;
    Reward draw;
    Reward loss;
};
RECORD(EventRewards, win, draw, loss);

/// server/tables/battlefield_queue.json and war_queue.json.
struct EventRules {
    BfSchedule schedule;
    EventRewards rewards;
};
RECORD(EventRules, schedule, rewards);

/// How a match ends for its players.
struct EventEnd {
    std::string_view event;  ///< its name
    int winner = 0;          ///< a team, or `BfCodes::DRAW`
    EventRewards rewards;
    /// What each player did, a line for each deed.
    std::map<AccountId, std::string> deeds{};
};

/// Ends an arranged match for good, and tells its players how it ended. One that people registered
/// for pays those who are still there.
void CloseEvent(const RoomKey& key, Field& field, const EventEnd& end);

/// Who waits for the next match.
class Registration {
public:
    virtual ~Registration() = default;

    virtual void SendStatus(Realm& realm, AccountId account) const = 0;
    /// Does nothing unless registration is open. Nobody can play two matches at once: if he has
    /// registered for another one of that time, or may miss the registration for another by this
    /// one, it gives the words that tell him so.
    std::string Register(Realm& realm, AccountId account);
    void Cancel(AccountId account) { registered_.erase(account); }
    /// Sends the player into a match against bots, at once.
    void Practise(Realm& realm, AccountId account) const;
    /// Begins the matches of those who have registered, when it is time.
    void Advance(Realm& realm);

protected:
    /// Its matches are rooms of that mode.
    explicit Registration(const GameMode& mode) : mode_(mode.key), name_(mode.name) {}

    BfQueueStatus StatusOf(Realm& realm, AccountId account) const;
    /// Who has registered for a match. It is told until that match ends.
    int CountAt(const BfWindow& window) const;

    virtual BfWindow WindowAt(Realm& realm, DateTime local) const = 0;
    /// Divides everybody among matches.
    virtual std::vector<RoomTeams> Draw(Realm& realm, const std::set<AccountId>& players) const = 0;
    virtual int PracticeTeam(AccountId /*account*/) const { return 0; }
    virtual double PracticeWeight() const = 0;

private:
    void TellAbsent(Realm& realm, AccountId account) const;
    /// Names an event whose whole registration may pass during the match. Empty when there is none.
    std::string WhatItMayCost(Realm& realm, const BfWindow& match) const;

    std::string_view mode_;
    std::string_view name_;
    std::set<AccountId> registered_;
    // Their match, by the local clock.
    DateTime opens_;
    DateTime closes_;
    int playing_ = 0;  ///< who had registered for the last match
};

/// Found at `realm.State<Registrations>()`.
struct Registrations {
    std::vector<const Registration*> all;
};

/// Gives the queue at `realm.State<Queue>()` its clock and its requests, which are numbered from
/// `first`: the status, to register, to cancel, and to practise.
template <class Queue>
void InstallRegistration(Realm& realm, std::int32_t first) {
    constexpr double kGap = 1.0;  // seconds
    realm.State<Registrations>().all.push_back(&realm.State<Queue>());
    auto route = [&realm, next = first](auto act) mutable {
        realm.State<PartyOperations>().byNumber[next++] = [act](Request& request) {
            act(request.realm.State<Queue>(), request.realm, request.account);
        };
    };
    route([](Queue& queue, Realm& realm, AccountId account) { queue.SendStatus(realm, account); });
    route([](Queue& queue, Realm& realm, AccountId account) {
        const std::string words = queue.Register(realm, account);
        queue.SendStatus(realm, account);
        if (!words.empty()) {
            // Last, since the client may have said by itself that he is registered.
            SendNotice(realm, account, words);
        }
    });
    route([](Queue& queue, Realm& realm, AccountId account) {
        queue.Cancel(account);
        queue.SendStatus(realm, account);
    });
    route([](Queue& queue, Realm& realm, AccountId account) { queue.Practise(realm, account); });
    realm.jobs.Every(kGap, [](Realm& realm) { realm.State<Queue>().Advance(realm); });
    realm.State<MatchEvents>().missed.Add(
        [](Realm& realm, AccountId account) { realm.State<Queue>().SendStatus(realm, account); });
    realm.State<AccountEvents>().deleting.Add(
        [](Realm& realm, AccountId account) { realm.State<Queue>().Cancel(account); });
}

}  // namespace Orvessa::Keepwright::Server
