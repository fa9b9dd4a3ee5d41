// Who waits for the next war.
#pragma once

#include <set>

#include "server/battlefield/schedule.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Found at `realm.State<WarQueue>()`.
class WarQueue {
public:
    void SendStatus(Realm& realm, AccountId account) const;
    /// Only while registration is open.
    void Register(Realm& realm, AccountId account);
    void Cancel(AccountId account) { registered_.erase(account); }
    /// Sends the player into a war against bots, at once.
    void Practise(Realm& realm, AccountId account) const;
    /// Begins the wars of those who have registered, when it is time.
    void Advance(Realm& realm);

private:
    std::set<AccountId> registered_;
    DateTime opens_;  ///< their war, by the local clock
};

/// The requests and the clock of the queue.
void InstallWarQueue(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
