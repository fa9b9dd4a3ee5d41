// Who is there to deal with right now.
#pragma once

#include <set>

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// The computer players that count as online. Their topic fills this at every start.
struct Company {
    std::set<AccountId> bots;
};

inline bool IsThere(Realm& realm, AccountId account) {
    return realm.peers.IsOnline(account) || realm.State<Company>().bots.contains(account);
}

/// The bots last.
std::vector<AccountId> PlayersThere(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
