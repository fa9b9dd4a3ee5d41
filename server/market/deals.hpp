// What players offer on the market at a fixed price, and what they ask for with the price
// deposited.
#pragma once

#include "server/frame/realm.hpp"
#include "server/ledger/holds.hpp"
#include "server/ledger/orders.hpp"
#include "server/ledger/purse.hpp"

namespace Orvessa::Keepwright::Server {

/// A deal that has been made.
struct Sale {
    AccountId seller = 0;
    AccountId buyer = 0;
    std::string item;       ///< its name
    Money received;         ///< by the seller, the fee taken off
    std::string note = {};  ///< on the buyer's bag: see `NoteOnWaiting`
};

/// Found at `realm.State<MarketEvents>()`.
struct MarketEvents {
    Listeners<Realm&, const Sale&> sold;    ///< a listing
    Listeners<Realm&, const Sale&> filled;  ///< a buy request
};

/// An item for sale. Its id is that of the hold in which the item lies.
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
/// What the player sells, newest first.
std::vector<Listing> ListingsBy(Realm& realm, AccountId seller);
/// What everyone else sells.
std::vector<Listing> ListingsFor(Realm& realm, AccountId buyer, std::string_view category);

/// A kind of item that is asked for. Its id is that of the hold in which the price lies.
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
/// Sells one item of the kind that is asked for, which the forge has not changed.
OrderResult FillBuyRequest(Realm& realm, AccountId seller, HoldId request, std::int64_t itemId);

/// Nothing once it is filled, cancelled or expired.
std::optional<BuyRequest> FindBuyRequest(Realm& realm, HoldId id);
/// What the player asks for, newest first.
std::vector<BuyRequest> BuyRequestsBy(Realm& realm, AccountId buyer);
std::vector<BuyRequest> BuyRequestsOfOthers(Realm& realm, AccountId seller);

/// The one that a player would miss least of those that could fill a request for this kind; null
/// without any. The price is for a piece that the forge has not changed.
const OwnedItem* PlainestOf(const Hero& hero, std::string_view itemKey);

void AddDealSchema(Realm& realm);

/// Gives back the goods and the deposits whose time on the market is up.
void EndExpired(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
