// What a player is told of the party, the search and the hours of play.
#pragma once

#include "server/party/parties.hpp"

namespace Orvessa::Keepwright::Server {

void SendPartyStatus(Realm& realm, AccountId account);
void SendPartyStatus(Realm& realm, const Party& toAll);

/// Takes a player out of the party, and tells the others.
void LeaveAndTell(Realm& realm, AccountId account);

}  // namespace Orvessa::Keepwright::Server
