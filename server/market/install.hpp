// The market: listings, buy requests, and the stall that a player sees.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallMarket(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
