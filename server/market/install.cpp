#include "server/market/install.hpp"

#include "server/market/building.hpp"
#include "server/market/buy_requests.hpp"
#include "server/market/expiry.hpp"
#include "server/market/listings.hpp"
#include "server/market/rules.hpp"
#include "server/market/seeds.hpp"
#include "server/market/stall.hpp"
#include "server/market/view.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr double kSecondsBetweenClosings = 5.0;

/// What belongs to a player comes back also without a market building.
bool NeedsBuilding(MarketOperation operation) {
    return operation != MarketOperation::Withdraw && operation != MarketOperation::CancelRequest;
}

OrderResult Act(Realm& realm, AccountId player, const Order& order) {
    const auto operation = static_cast<MarketOperation>(order.operation);
    if (NeedsBuilding(operation) && MarketLevel(realm, player) < 1) {
        return Refused("Hãy xây CHỢ trong thành trước khi mua bán.");
    }
    switch (operation) {
        case MarketOperation::List:
            return ListItem(realm, player, IdIn(order.a), PriceIn(order.b, order.c));
        case MarketOperation::Withdraw:
            return WithdrawListing(realm, player, IdIn(order.a));
        case MarketOperation::Buy:
            return BuyListing(realm, player, IdIn(order.a));
        case MarketOperation::Refresh:
            return RefreshStall(realm, player, order.b);
        case MarketOperation::Request:
            return PostBuyRequest(realm, player, order.a, PriceIn(order.b, order.c));
        case MarketOperation::Fill:
            return FillBuyRequest(realm, player, IdIn(order.a), IdIn(order.b));
        case MarketOperation::CancelRequest:
            return CancelBuyRequest(realm, player, IdIn(order.a));
        default:
            return Refused("Yêu cầu không hợp lệ.");
    }
}

/// What each player looked at last: the answers to other orders show it again.
struct CategoriesOnView {
    std::map<AccountId, std::string> byPlayer;
};

std::string NoteCategory(Request& request, const Order& order) {
    std::string& category = request.realm.State<CategoriesOnView>().byPlayer[request.account];
    switch (static_cast<MarketOperation>(order.operation)) {
        case MarketOperation::View:
            return category = order.a;
        case MarketOperation::Buy:
        case MarketOperation::Refresh:
            return category = order.b;
        default:
            return category;
    }
}

void AnswerMarket(Request& request) {
    Realm& realm = request.realm;
    const Order order = Order::ReadFrom(request.packet);
    const std::string clientId = request.packet.ReadString();
    const bool onlyLooks = order.operation == static_cast<int>(MarketOperation::View);
    std::optional<OrderResult> outcome;
    if (!onlyLooks) {
        outcome =
            DoOnce(request, clientId, [&] { return Act(realm, request.account, order); }).result;
    }
    ZarnMarketState state = MarketFor(realm, request.account, NoteCategory(request, order),
                                      onlyLooks && order.c == "catalog");
    Report(outcome, state);
    request.Answer(order.operation, state);
}

void CloseDeals(Realm& realm) {
    TellingOwners(realm, [&] { EndExpired(realm); });
}

}  // namespace

void InstallMarket(Realm& realm) {
    MarketRulesOf(realm);  // a damaged table stops the start
    AddListingSchema(realm);
    AddBuyRequestSchema(realm);
    AddStallSchema(realm);
    AddMarketSeeds(realm);
    realm.router.On(RequestsID::MARKET, Telling(AnswerMarket));
    realm.jobs.Every(kSecondsBetweenClosings, CloseDeals);
}

}  // namespace Orvessa::Keepwright::Server
