// The contents of the market's tabs. Each draws the last states below `root`.
#pragma once

#include "data/hero_item.hpp"
#include "data/market_state.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright::MarketTabs {

void BuildBuy(Handle<Node> root);
void BuildSell(Handle<Node> root);
void BuildReq(Handle<Node> root);
void BuildRao(Handle<Node> root);
void BuildPm(Handle<Node> root);
/// The lobby, an invitation, a running trade, or a gift.
void BuildTrade(Handle<Node> root);

/// What an ad tells of its item.
ZarnItem AdvertisedItem(const ZarnRaoPost& ad);

}  // namespace Orvessa::Keepwright::MarketTabs
