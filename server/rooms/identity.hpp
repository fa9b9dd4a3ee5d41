// Who the heroes of a room are, from the accounts' own records.
#pragma once

#include "server/frame/realm.hpp"
#include "server/rooms/field.hpp"

namespace Orvessa::Keepwright::Server {

/// A player without a sect has a hero without skills.
HeroIdentity IdentityOf(Realm& realm, AccountId account);

/// One for each route of each sect.
std::vector<HeroIdentity> BotIdentities(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
