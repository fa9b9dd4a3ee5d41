// The trade tab's views, one for each stage of a trade.
#pragma once

#include "data/market/trade_state.hpp"
#include "features/market/models/trade_model.hpp"
#include "features/market/tabs/tabs.hpp"

namespace Orvessa::Keepwright::MarketTabs {

void BuildLobby(Handle<Node> root);
void BuildInvited(Handle<Node> root, const ZarnTradeState& state);
void BuildIncoming(Handle<Node> root, const ZarnTradeState& state);
void BuildRunning(Handle<Node> root, const ZarnTradeState& state);

/// The two sums of an offer or a gift, in rows from `top` on. `prefix` begins the widgets' names.
void AddMoneyRows(Handle<Node> root, const std::string& prefix, float top);

}  // namespace Orvessa::Keepwright::MarketTabs
