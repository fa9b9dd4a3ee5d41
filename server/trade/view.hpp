// A trade, and whom to trade with, as one player sees them.
#pragma once

#include "data/market/trade_state.hpp"
#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {

ZarnTradeState TradeFor(Realm& realm, AccountId player,
                        const std::optional<OrderResult>& outcome = std::nullopt);

/// Shows it to a player who did not ask, and is online.
void PushTrade(Realm& realm, AccountId player,
               const std::optional<OrderResult>& outcome = std::nullopt);
void PushGift(Realm& realm, AccountId player, std::string notice);

}  // namespace Orvessa::Keepwright::Server
