// Items that players offer on the market at a fixed price.
#pragma once

#include "server/ledger/holds.hpp"
#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {

/// Its id is that of the hold in which the item lies.
struct Listing {
    HoldId id = 0;
    AccountId seller = 0;
    std::string category;
    std::string itemKey;
    Money price;
    DateTime listed;
    DateTime expires;
};

OrderResult ListItem(Realm& realm, AccountId seller, std::int64_t itemId,
                     const std::optional<Money>& price);
OrderResult WithdrawListing(Realm& realm, AccountId seller, HoldId listing);
OrderResult BuyListing(Realm& realm, AccountId buyer, HoldId listing);

/// Nothing once it is sold, withdrawn or expired.
std::optional<Listing> FindListing(Realm& realm, HoldId id);
/// Newest first.
std::vector<Listing> ListingsBy(Realm& realm, AccountId seller);
/// Those of everyone else.
std::vector<Listing> ListingsFor(Realm& realm, AccountId buyer, std::string_view category);

void AddListingSchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
