// The bandits who raid a player's home village.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallBandits(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
