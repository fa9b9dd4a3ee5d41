// The accounts topic: versions, registering, signing in, recovery and bans.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallAccounts(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
