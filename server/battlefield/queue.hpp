// Who waits for the next match on the battlefield.
#pragma once

#include <set>

#include "server/battlefield/schedule.hpp"
#include "server/frame/realm.hpp"
#include "server/rooms/mode.hpp"

namespace Orvessa::Keepwright::Server {

/// Found at `realm.State<BfQueue>()`.
class BfQueue {
public:
    void SendStatus(Realm& realm, AccountId account) const;
    /// Only while registration is open.
    void Register(Realm& realm, AccountId account);
    void Cancel(AccountId account) { registered_.erase(account); }
    /// Sends the player into a match against bots, at once.
    void Practise(Realm& realm, AccountId account);
    /// Begins the matches of those who have registered, when it is time.
    void Advance(Realm& realm);

    /// Whether people had registered for the match of that room, so that it pays.
    bool IsOfficial(const RoomKey& key) const { return official_.contains(key.Text()); }
    void Forget(const RoomKey& key) { official_.erase(key.Text()); }

private:
    std::set<AccountId> registered_;
    DateTime opens_;                  ///< their match, by the local clock
    std::set<std::string> official_;  ///< keys
};

/// The requests and the clock of the queue.
void InstallBfQueue(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
