// The search for a 3v3 match.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Begins every match that can begin. Call it regularly.
void SearchMatches(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
