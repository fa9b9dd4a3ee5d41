// What players hear of new ads without asking.
#pragma once

#include "server/ads/ads.hpp"

namespace Orvessa::Keepwright::Server {

/// To everyone online but its author; those who watch the item are told so.
void AnnounceAd(Realm& realm, const Ad& ad);

/// Each ad crosses everybody's screen once.
void RunTicker(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
