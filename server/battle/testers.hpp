// The accounts whose heroes take the developer's commands.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

bool IsTester(Realm& realm, AccountId account);

/// Only the seed "testers" makes any: every account of its database, present and future.
void InstallTesters(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
