// The battlefield's topic.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallBattlefield(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
