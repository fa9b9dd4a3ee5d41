// Computer players in a live trade.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// The next step of each trade that one of them takes part in.
void ContinueTrades(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
