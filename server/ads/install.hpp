// The notice board and its ticker.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallAds(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
