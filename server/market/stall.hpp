// The market as one player sees it: the few listings of a category stay until the goods change.
#pragma once

#include "data/market_state.hpp"
#include "server/frame/realm.hpp"
#include "server/market/deals.hpp"

namespace Orvessa::Keepwright::Server {

/// Draws anew for a fee.
OrderResult RefreshStall(Realm& realm, AccountId player, std::string_view category);

void AddStallSchema(Realm& realm);

/// An unknown category shows the first.
ZarnMarketState MarketFor(Realm& realm, AccountId player, std::string_view category,
                          bool withCatalogue);

}  // namespace Orvessa::Keepwright::Server
