/*
 * Connects the notice board to the realm: its tables, its request handler, its listeners and its
 * two timed jobs. Each request either sets the player's filter or carries out an order, and both
 * are answered with the board, built afterwards so that it shows the effect. The filter is
 * remembered between requests and dropped when the player is gone.
 */
#include "server/ads/board.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr double kSecondsBetweenTickerLooks = 1.0;
constexpr double kSecondsBetweenExpiries = 10.0;

OrderResult Act(Realm& realm, AccountId player, const Order& order) {
    switch (static_cast<AdsOperation>(order.operation)) {
        case AdsOperation::Post:
            return PostAd(realm, player, order.a, PriceIn(order.b), order.c);
        case AdsOperation::Watch:
            return WatchItem(realm, player, order.a, order.b == "1");
        case AdsOperation::Delete:
            return DeleteAd(realm, player, IdIn(order.a));
        // Also catches numbers that match no operation, since the cast does not check them.
        default:
            return Refused("Yêu cầu không hợp lệ.");
    }
}

/// What each player looked at last: the answers to other orders show it again.
struct FiltersInUse {
    std::map<AccountId, BoardFilter> byPlayer;
};

void AnswerAds(Request& request) {
    const Order order = Order::ReadFrom(request.packet);
    // A player's first request creates an empty filter here: all ads, page 0.
    BoardFilter& filter = request.realm.State<FiltersInUse>().byPlayer[request.account];
    std::optional<OrderResult> outcome;
    if (order.operation == static_cast<int>(AdsOperation::List)) {
        filter = {order.a, order.b, Parse::Int(order.c).value_or(0)};
    } else {
        outcome = Act(request.realm, request.account, order);
    }
    ZarnRaoState state = BoardFor(request.realm, request.account, filter);
    Report(outcome, state);
    request.Answer(order.operation, state);
}

}  // namespace

void InstallAds(Realm& realm) {
    AdRulesOf(realm);  // a damaged table stops the start
    AddAdSchema(realm);
    realm.router.On(RequestsID::RAO, Telling(AnswerAds));
    // A change in belongings may have taken away an item that an ad offers.
    realm.State<HeroEvents>().belongingsChanged.Add(ReviewAds);
    ForgetWhenGone(realm, [](Realm& left, AccountId player) {
        left.State<FiltersInUse>().byPlayer.erase(player);
    });
    realm.jobs.Every(kSecondsBetweenTickerLooks, RunTicker);
    realm.jobs.Every(kSecondsBetweenExpiries, ExpireAds);
}

}  // namespace Orvessa::Keepwright::Server
