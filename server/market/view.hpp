// The market as one player sees it.
#pragma once

#include "data/market/market_state.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// An unknown category shows the first.
ZarnMarketState MarketFor(Realm& realm, AccountId player, std::string_view category,
                          bool withCatalogue);

}  // namespace Orvessa::Keepwright::Server
