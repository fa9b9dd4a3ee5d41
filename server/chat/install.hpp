// The topic of chat. Only clans have a channel: the global one is closed.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallChat(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
