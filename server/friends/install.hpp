// Friends lists. A friendship is mutual, and begins as soon as one of the two asks for it.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallFriends(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
