// What computer players offer to everyone, and what they pay and ask, in silver.
#pragma once

#include "server/hero/items.hpp"
#include "server/ledger/purse.hpp"

namespace Orvessa::Keepwright::Server {

/// The most that one pays for an item. It is three times what the item shop pays, as is the price
/// that the sell screen proposes.
std::int64_t HighestBid(const ItemKind& kind);
/// The least that one takes for it: always more than any of them would pay, for a chest also for
/// the best that it can hold. So nobody can live on buying from one and selling to the next.
std::int64_t LowestAsk(Realm& realm, const ItemKind& kind);

/// What one pays and asks for the whole pile.
std::int64_t BidFor(Realm& realm, const OwnedItem& item);
std::int64_t AskFor(Realm& realm, const OwnedItem& item);

/// Bots take premium currency for little, and never give any.
std::int64_t SilverWorth(const Money& money);

/// Fills up their listings in every category, their buy requests, their ads, and the bags of those
/// who count as online.
void Restock(Realm& realm);

/// The computer players who are there to trade with. None before there are any.
std::vector<AccountId> TradersOnline(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
