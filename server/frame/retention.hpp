// What the server stores only for a while.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Runs `deletion` again and again, its one value being the time of a month ago. It should look at
/// a few hundred of the oldest rows at most, for there may be years of them when it first runs.
void KeepForAMonth(Realm& realm, Sql deletion);

}  // namespace Orvessa::Keepwright::Server
