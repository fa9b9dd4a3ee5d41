// What players ask of their party and its search.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Answers `PARTY` for every queue, and `QUEUE`.
void RoutePartyRequests(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
