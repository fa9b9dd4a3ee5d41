#pragma once

#include "features/market/market.hpp"

namespace Orvessa::Keepwright {

/// Draws the whole market: the title, the wallet, the tabs, the open tab's content and the message
/// line. Gives the node that holds all of it.
Handle<Node> DrawMarket(Handle<Node> canvas, MarketTab tab);

}  // namespace Orvessa::Keepwright
