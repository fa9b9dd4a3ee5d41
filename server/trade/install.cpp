/*
 * Connects trade to the server by registering its request handler, its schema, a listener and two
 * timed jobs. AnswerTrade reads an order, Act passes it to the matching step, and the reply joins
 * the outcome with the player's trade.
 */
#include "server/topics.hpp"
#include "server/trade/steps.hpp"
#include "server/trade/trades.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr double kSecondsBetweenReviews = 1.0;

std::optional<Bundle> BundleIn(Realm& realm, AccountId owner, std::string_view items,
                               std::string_view knb, std::string_view bac) {
    return PackBundle(realm, owner, IdsIn(items), Parse::Int64(knb), Parse::Int64(bac));
}

/// Its two amounts share a string: "0:10".
std::optional<Bundle> GiftIn(Realm& realm, AccountId owner, const Order& order) {
    // The first amount is knb and the second bac, so the example means 0 knb and 10 bac. They
    // share a string because the receiver takes order.a and the items order.b.
    const auto [knb, bac] = CutAtColon(order.c);
    return BundleIn(realm, owner, order.b, knb, bac);
}

/// Nothing for a look.
std::optional<OrderResult> Act(Realm& realm, AccountId player, const Order& order) {
    switch (static_cast<TradeOperation>(order.operation)) {
        case TradeOperation::State:
            return std::nullopt;
        case TradeOperation::Invite:
            return InviteToTrade(realm, player, IdIn(order.a));
        case TradeOperation::Accept:
            return AcceptTrade(realm, player);
        case TradeOperation::Cancel:
            return CancelTrade(realm, player);
        case TradeOperation::Offer:
            // A bundle that could not be made is passed on as nothing, and OfferInTrade words the
            // refusal.
            return OfferInTrade(realm, player, BundleIn(realm, player, order.a, order.b, order.c));
        case TradeOperation::Lock:
            return LockTrade(realm, player, order.a == "1");
        case TradeOperation::Confirm:
            return ConfirmTrade(realm, player);
        case TradeOperation::Gift:
            return SendGift(realm, player, IdIn(order.a), GiftIn(realm, player, order));
    }
    // Reached by a number that names no operation, since the cast accepts it and no case matches.
    return Refused("Yêu cầu không hợp lệ.");
}

void AnswerTrade(Request& request) {
    const Order order = Order::ReadFrom(request.packet);
    // Act runs before TradeFor, so the reply shows the trade as the order has left it.
    const std::optional<OrderResult> outcome = Act(request.realm, request.account, order);
    request.Answer(order.operation, TradeFor(request.realm, request.account, outcome));
}

/// Nothing tells when premium currency is spent.
void ReviewAllOffers(Realm& realm) {
    for (const Trade& trade : AllTrades(realm)) {
        // ReviewOffer finds the trade anew by account, so the guest's review builds on what the
        // host's has just stored. It passes over mere invitations.
        ReviewOffer(realm, trade.host.account);
        ReviewOffer(realm, trade.guest.account);
    }
}

}  // namespace

void InstallTrade(Realm& realm) {
    TradeRulesOf(realm);  // a damaged table stops the start
    AddTradeSchema(realm);
    realm.router.On(RequestsID::TRADE, Telling(AnswerTrade));
    // Reviews an offer as soon as the event is raised; the job below catches the spending that
    // raises none.
    realm.State<HeroEvents>().belongingsChanged.Add(ReviewOffer);
    realm.jobs.Every(kSecondsBetweenReviews, ReviewAllOffers);
    realm.jobs.Every(kSecondsBetweenReviews, EndStaleTrades);
}

}  // namespace Orvessa::Keepwright::Server
