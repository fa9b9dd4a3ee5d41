// The tower's topic.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallTower(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
