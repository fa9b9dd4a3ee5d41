// The ledger: the journal, goods on hold, and orders done once.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

void InstallLedger(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
