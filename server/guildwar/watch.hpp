// Members who are online see their clan's war go on: nobody asks for it again and again.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallGuildWatch(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
