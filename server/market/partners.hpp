// Whom a player can deal with right now, and what those get who have shared a clan for long: gifts,
// and deals without a fee.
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

bool AreOldClanMates(Realm& realm, AccountId one, AccountId other);

/// On money that goes from one to the other.
int FeePercentBetween(Realm& realm, AccountId one, AccountId other);

/// What the player still lacks for it; empty when nothing.
std::string ClanRuleFor(Realm& realm, AccountId player);

}  // namespace Orvessa::Keepwright::Server
