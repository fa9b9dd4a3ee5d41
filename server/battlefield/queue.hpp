// Who waits for the next match on the battlefield.
#pragma once

#include "server/party/events.hpp"

namespace Orvessa::Keepwright::Server {

/// Found at `realm.State<BfQueue>()`.
class BfQueue : public Registration {
public:
    BfQueue() : Registration(GameModes::kBattlefield) {}
    void SendStatus(Realm& realm, AccountId account) const override;

private:
    BfWindow WindowAt(Realm& realm, DateTime local) const override;
    std::vector<RoomTeams> Draw(Realm& realm, const std::set<AccountId>& players) const override;
    double PracticeWeight() const override { return RoomWeight::kBattlefield; }
    int PracticeTeam(AccountId account) const override { return static_cast<int>(account % 2); }
};

/// The requests and the clock of the queue.
void InstallBfQueue(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
