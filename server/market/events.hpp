// What other topics hear of the market.
#pragma once

#include "server/ledger/journal.hpp"

namespace Orvessa::Keepwright::Server {

struct Sale {
    AccountId seller = 0;
    AccountId buyer = 0;
    std::string item;  ///< its name
    Money received;    ///< by the seller, the fee taken off
};

/// Found at `realm.State<MarketEvents>()`.
struct MarketEvents {
    Listeners<Realm&, const Sale&> sold;    ///< a listing
    Listeners<Realm&, const Sale&> filled;  ///< a buy request
};

}  // namespace Orvessa::Keepwright::Server
