// The topic of the fights on the tower's floors.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallFloors(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
