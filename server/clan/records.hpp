// Clans in the records that the client reads.
#pragma once

#include "server/clan/clans.hpp"

namespace Orvessa::Keepwright::Server {

/// With its members and its running war.
std::optional<Data::Clan> ClanRecord(Realm& realm, ClanId clan);

/// Answers the requests for one clan and for the list, and fills in a player's clan.
void InstallClanRecords(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
