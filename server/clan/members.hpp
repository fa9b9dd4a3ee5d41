// How players come into a clan, rise in it and leave it.
#pragma once

#include "net/wire/clan.hpp"
#include "server/clan/clans.hpp"

namespace Orvessa::Keepwright::Server {

/// Joins, or asks to join where the clan wants that.
JoinStatus JoinClan(Realm& realm, AccountId account, ClanId id);

/// False when the officer may not, the clan is full or there is no such request.
bool DecideOnApplicant(Realm& realm, AccountId officer, std::int64_t joinRequest, bool accept);

/// The member looks at the clan, and so knows that it has let him in.
void SeeOwnClan(Realm& realm, AccountId member, ClanId clan);

/// The requests about members.
void InstallClanMembers(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
