// Who is to fight side by side in an event for which people register one by one.
#pragma once

#include <set>

#include "server/party/sides.hpp"

namespace Orvessa::Keepwright::Server {

/// Parties and friends are bands, of at most `teamSize`. All count as equally strong.
std::vector<Registered> WithCompanions(Realm& realm, const std::set<AccountId>& players,
                                       int teamSize);

}  // namespace Orvessa::Keepwright::Server
