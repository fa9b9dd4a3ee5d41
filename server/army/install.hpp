// The army's topic.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallArmy(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
