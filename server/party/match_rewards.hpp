// What a 3v3 match brings its players.
#pragma once

#include "server/rooms/chest_match.hpp"

namespace Orvessa::Keepwright::Server {

void AddMatchRewardSchema(Realm& realm);

/// Only so many matches a day bring something.
void RewardMatch(Realm& realm, const MatchResult& result);

}  // namespace Orvessa::Keepwright::Server
