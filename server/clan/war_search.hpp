// Clans that wait for an opponent of their own size and strength, and what players ask of their
// wars.
#pragma once

#include "server/clan/wars.hpp"

namespace Orvessa::Keepwright::Server {

/// The war starts at once if a fitting clan is waiting. False when the starter lacks the right, the
/// clan is busy, or the members are no team of that clan.
bool StartWarSearch(Realm& realm, AccountId starter, const std::vector<AccountId>& members);

void InstallWarSearch(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
