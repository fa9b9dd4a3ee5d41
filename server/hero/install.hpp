// The hero: sect, skills, gear, strongholds and daily quests.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallHero(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
