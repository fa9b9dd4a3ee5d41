// The heroes' part in battles: they attack, defend their towns, and storm the strongholds.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallHeroBattles(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
