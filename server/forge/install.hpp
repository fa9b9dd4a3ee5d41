// The forge.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallForge(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
