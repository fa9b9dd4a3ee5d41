// The few listings of a category that one player sees, until the goods change.
#pragma once

#include "server/market/listings.hpp"

namespace Orvessa::Keepwright::Server {

/// A draw from all that others sell, the same until the next refresh.
std::vector<Listing> StallFor(Realm& realm, AccountId player, std::string_view category);
int SecondsToNextStall(Realm& realm);

/// Draws anew for a fee.
OrderResult RefreshStall(Realm& realm, AccountId player, std::string_view category);

void AddStallSchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
