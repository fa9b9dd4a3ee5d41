// Items that players ask for, with the price deposited.
#pragma once

#include "server/ledger/holds.hpp"
#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {

/// Its id is that of the hold in which the price lies.
struct BuyRequest {
    HoldId id = 0;
    AccountId buyer = 0;
    std::string itemKey;
    Money price;
    DateTime posted;
    DateTime expires;
};

OrderResult PostBuyRequest(Realm& realm, AccountId buyer, std::string_view itemKey,
                           const std::optional<Money>& price);
OrderResult CancelBuyRequest(Realm& realm, AccountId buyer, HoldId request);
/// Sells one item of the kind that is asked for.
OrderResult FillBuyRequest(Realm& realm, AccountId seller, HoldId request, std::int64_t itemId);

/// Nothing once it is filled, cancelled or expired.
std::optional<BuyRequest> FindBuyRequest(Realm& realm, HoldId id);
/// Newest first.
std::vector<BuyRequest> BuyRequestsBy(Realm& realm, AccountId buyer);
std::vector<BuyRequest> BuyRequestsOfOthers(Realm& realm, AccountId seller);

/// The one that a player would miss least of those that could fill a request for this kind; null
/// without any.
const OwnedItem* PlainestOf(const Hero& hero, std::string_view itemKey);

void AddBuyRequestSchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
