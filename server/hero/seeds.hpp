// Heroes that are under way, for seeds, tests and computer opponents.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Replaces the account's hero by one of this route, at the highest level that its hall allows,
/// with the sect level, gear and fallen strongholds to match.
void GrowHero(Realm& realm, AccountId account, std::string_view routeId);

/// Each changes the hero of the seed "player": see docs/heroes/rules.md.
void AddHeroSeeds(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
