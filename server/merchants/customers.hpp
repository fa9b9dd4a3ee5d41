// How computer players deal with what players offer, ask for and write.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// One look around the market. They take their time, so that it feels like people.
void ServeCustomers(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
