// A queue in which people register for the next match of an event: the battlefield, or the war.
#pragma once

#include <set>

#include "server/accounts/account.hpp"
#include "server/party/operations.hpp"
#include "server/party/schedule.hpp"
#include "server/rooms/mode.hpp"

namespace Orvessa::Keepwright::Server {

class Registration {
public:
    virtual ~Registration() = default;

    virtual void SendStatus(Realm& realm, AccountId account) const = 0;
    /// Only while registration is open.
    void Register(Realm& realm, AccountId account);
    void Cancel(AccountId account) { registered_.erase(account); }
    /// Sends the player into a match against bots, at once.
    void Practise(Realm& realm, AccountId account) const;
    /// Begins the matches of those who have registered, when it is time.
    void Advance(Realm& realm);

protected:
    /// Its matches are rooms of that mode.
    explicit Registration(std::string_view mode) : mode_(mode) {}

    BfQueueStatus StatusOf(Realm& realm, AccountId account) const;

    virtual BfWindow WindowAt(Realm& realm, DateTime local) const = 0;
    /// Divides everybody among matches.
    virtual std::vector<RoomTeams> Draw(Realm& realm, const std::set<AccountId>& players) const = 0;
    virtual int PracticeTeam(AccountId /*account*/) const { return 0; }
    virtual bool HasRoomForPractice(Realm& /*realm*/) const { return true; }

private:
    std::string_view mode_;
    std::set<AccountId> registered_;
    DateTime opens_;  ///< their match, by the local clock
};

/// Gives the queue at `realm.State<Queue>()` its clock and its requests, which are numbered from
/// `first`: the status, to register, to cancel, and to practise.
template <class Queue>
void InstallRegistration(Realm& realm, std::int32_t first) {
    constexpr double kGap = 1.0;  // seconds
    auto route = [&realm, next = first](auto act) mutable {
        realm.State<PartyOperations>().byNumber[next++] = [act](Request& request) {
            act(request.realm.State<Queue>(), request.realm, request.account);
        };
    };
    route([](Queue& queue, Realm& realm, AccountId account) { queue.SendStatus(realm, account); });
    route([](Queue& queue, Realm& realm, AccountId account) {
        queue.Register(realm, account);
        queue.SendStatus(realm, account);
    });
    route([](Queue& queue, Realm& realm, AccountId account) {
        queue.Cancel(account);
        queue.SendStatus(realm, account);
    });
    route([](Queue& queue, Realm& realm, AccountId account) { queue.Practise(realm, account); });
    realm.jobs.Every(kGap, [](Realm& realm) { realm.State<Queue>().Advance(realm); });
    realm.State<AccountEvents>().deleting.Add(
        [](Realm& realm, AccountId account) { realm.State<Queue>().Cancel(account); });
}

}  // namespace Orvessa::Keepwright::Server
