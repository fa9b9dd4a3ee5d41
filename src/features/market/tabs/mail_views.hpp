// The price offers of the open conversation.
#pragma once

#include "data/market/mail_state.hpp"
#include "features/market/tabs/tabs.hpp"

namespace Orvessa::Keepwright::MarketTabs {

void AddOffers(Handle<Node> root, const ZarnPmState& state);
/// Where the player names a price for an item of the partner's.
void AddOfferForm(Handle<Node> root, const ZarnPmState& state);

}  // namespace Orvessa::Keepwright::MarketTabs
