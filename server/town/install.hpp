// The town's topic.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallTown(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
