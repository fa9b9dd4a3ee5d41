// Computer players who keep the market alive for a lone player.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// The seeds "stalls", which sets up their business, and "quiet", after which they do nothing more.
void InstallMerchants(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
