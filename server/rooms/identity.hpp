// Who the heroes of a room are, from the accounts' own records.
#pragma once

#include "server/frame/realm.hpp"
#include "server/rooms/field.hpp"

namespace Orvessa::Keepwright::Server {

/// What a hero's skills can do in a room: as much as those of everybody else, or what it has
/// learned.
enum class HeroStrength { Equal, Own };

/// A player without a sect has a hero without skills.
HeroIdentity IdentityOf(Realm& realm, AccountId account,
                        HeroStrength strength = HeroStrength::Equal);

/// One for each route of each sect.
std::vector<HeroIdentity> BotIdentities(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
