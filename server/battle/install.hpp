// The topic of battles: the shared simulation on the attacker's frames, raids and their reports.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallBattle(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
