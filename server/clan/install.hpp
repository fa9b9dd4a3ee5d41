// The topic of clans: their members and ranks, and their wars.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallClan(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
