// The money exchange.
#pragma once

#include "data/premium_state.hpp"
#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {

OrderResult SellGold(Realm& realm, AccountId player, int gold);
OrderResult BuyGold(Realm& realm, AccountId player, int gold);
/// What the storages cannot hold is not exchanged.
OrderResult TurnGemsToGold(Realm& realm, AccountId player, int gems);

ZarnExchangeState ExchangeFor(Realm& realm, AccountId player);

void AddExchangeSchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
