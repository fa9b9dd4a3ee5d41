// Live trade and gifts.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallTrade(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
