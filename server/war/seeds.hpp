#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// "warlord": the player has a walled town that trains every kind of troop, gold, and a mixed army
/// that leaves room for more.
void AddWarSeeds(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
