#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Gives back the goods and the deposits whose time on the market is up.
void EndExpired(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
