// What a player can do in a trade. Whatever one does, the other is told.
#pragma once

#include "server/ledger/orders.hpp"
#include "server/trade/trades.hpp"

namespace Orvessa::Keepwright::Server {

/// It takes the place of an invitation that the host has not answered, or that was not answered. To
/// whoever has invited the host, it is the answer.
OrderResult InviteToTrade(Realm& realm, AccountId host, AccountId guest);
OrderResult AcceptTrade(Realm& realm, AccountId guest);
/// An invitation too.
OrderResult CancelTrade(Realm& realm, AccountId account);
OrderResult OfferInTrade(Realm& realm, AccountId account, const std::optional<Bundle>& offer);
OrderResult LockTrade(Realm& realm, AccountId account, bool lock);
OrderResult ConfirmTrade(Realm& realm, AccountId account);

/// Free, at once and for good, between clan mates of long standing.
OrderResult SendGift(Realm& realm, AccountId from, AccountId to, const std::optional<Bundle>& gift);

/// Takes out of the player's offer what he no longer has.
void ReviewOffer(Realm& realm, AccountId account);
/// Ends invitations that have lapsed, and trades that a partner has left.
void EndStaleTrades(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
