#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Parties, their search for 3v3 matches, and what those bring.
void InstallParty(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
