// Attacks for loot and trophies: the search for an opponent, revenge and scouting.
#pragma once

#include "server/battle/encounter.hpp"

namespace Orvessa::Keepwright::Server {

/// Neither a clan mate, nor at home, nor under a shield or an attack.
bool IsOpenToRaid(Realm& realm, AccountId attacker, AccountId defender);

/// The raid on `opponent`, with the stakes as they stand now.
Encounter RaidOn(Realm& realm, AccountId attacker, const Data::OpponentData& opponent);

void RouteRaidRequests(Router& router);

}  // namespace Orvessa::Keepwright::Server
