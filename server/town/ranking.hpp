// The players, by their trophies.
#pragma once

#include "data/player.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Pages count from 1; one outside them gives the nearest. Banned players are left out.
Data::PlayersRanking RankingPage(Realm& realm, int page);

}  // namespace Orvessa::Keepwright::Server
