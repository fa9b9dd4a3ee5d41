// What a battlefield match brings its players.
#pragma once

#include "server/battlefield/battlefield.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void RewardBfMatch(Realm& realm, const BfResult& result, const RoomTeams& players);

}  // namespace Orvessa::Keepwright::Server
