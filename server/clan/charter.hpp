// A clan's name, badge and rules of entry, and the clan as players see it.
#pragma once

#include "server/clan/clans.hpp"

namespace Orvessa::Keepwright::Server {

/// With its members and its running war.
std::optional<Data::Clan> ClanRecord(Realm& realm, ClanId clan);

/// The requests to found, edit, look at and list clans. Also fills in a player's clan.
void InstallClanCharters(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
