// The premium shop, gift codes, the money exchange and the decoration trees.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallShop(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
