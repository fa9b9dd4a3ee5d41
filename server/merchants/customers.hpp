// How computer players deal with what players offer, ask for, write and trade.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// One look around the market. They take their time, so that it feels like people.
void ServeCustomers(Realm& realm);

/// The next step of each trade that one of them takes part in.
void ContinueTrades(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
