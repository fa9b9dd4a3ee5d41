// Who waits for the next war.
#pragma once

#include "server/party/registration.hpp"

namespace Orvessa::Keepwright::Server {

/// Found at `realm.State<WarQueue>()`.
class WarQueue : public Registration {
public:
    WarQueue() : Registration("kv") {}
    void SendStatus(Realm& realm, AccountId account) const override;

private:
    BfWindow WindowAt(Realm& realm, DateTime local) const override;
    std::vector<RoomTeams> Draw(Realm& realm, const std::set<AccountId>& players) const override;
    bool HasRoomForPractice(Realm& realm) const override;
};

/// The requests and the clock of the queue.
void InstallWarQueue(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
