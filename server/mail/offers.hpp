// Prices that buyers offer for somebody's item, with the money on hold.
#pragma once

#include "server/ledger/holds.hpp"
#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {

ENUMERATION(OfferStatus, open, accepted, rejected, cancelled, expired);

struct Offer {
    std::int64_t id = 0;
    AccountId buyer = 0;
    AccountId seller = 0;
    OwnedItem item;  ///< as it was when the offer was made
    Money price;
    HoldId hold = 0;  ///< of the price, while the offer is open
    OfferStatus status = OfferStatus::open;
    DateTime made;
    DateTime expires;

    AccountId PartnerOf(AccountId account) const { return buyer == account ? seller : buyer; }
};

OrderResult MakeOffer(Realm& realm, AccountId buyer, AccountId seller, std::int64_t itemId,
                      const std::optional<Money>& price);
OrderResult AcceptOffer(Realm& realm, AccountId seller, std::int64_t offer);
OrderResult DeclineOffer(Realm& realm, AccountId seller, std::int64_t offer);
OrderResult WithdrawOffer(Realm& realm, AccountId buyer, std::int64_t offer);

std::optional<Offer> FindOffer(Realm& realm, std::int64_t id);
/// Open ones first, and then the latest.
std::vector<Offer> OffersOf(Realm& realm, AccountId player);

void ExpireOffers(Realm& realm);

void InstallOffers(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
