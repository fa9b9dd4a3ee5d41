// What players get for having shared a clan for long: gifts, and deals without a fee.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

bool AreOldClanMates(Realm& realm, AccountId one, AccountId other);

/// On money that goes from one to the other.
int FeePercentBetween(Realm& realm, AccountId one, AccountId other);

/// What the player still lacks for it; empty when nothing.
std::string ClanRuleFor(Realm& realm, AccountId player);

}  // namespace Orvessa::Keepwright::Server
