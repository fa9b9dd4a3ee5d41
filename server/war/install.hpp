#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// The war of ten against ten. A room whose key ends in "@kv" is one.
void InstallWar(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
