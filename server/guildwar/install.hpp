// The guild war, the guild boss, and the computer players who take part in both.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallGuildWar(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
