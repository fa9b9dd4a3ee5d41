// What computer players offer to everyone.
#pragma once

#include "server/hero/items.hpp"

namespace Orvessa::Keepwright::Server {

/// Fills up their listings in every category, their buy requests, their ads, and the bags of those
/// who count as online.
void Restock(Realm& realm);

/// The computer players who are there to trade with. None before there are any.
std::vector<AccountId> TradersOnline(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
