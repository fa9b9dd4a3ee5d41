#include "core/lookup.hpp"
#include "server/market/building.hpp"
#include "server/market/buy_requests.hpp"
#include "server/market/expiry.hpp"
#include "server/market/listings.hpp"
#include "server/market/rules.hpp"
#include "server/market/seeds.hpp"
#include "server/market/stall.hpp"
#include "server/market/view.hpp"
#include "server/topics.hpp"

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

/// The goods that a player has before him. None moves until he asks for a page, so that a second
/// press never buys another good than the first.
struct Page {
    std::string category;
    std::vector<ZarnMarketListing> view;
};

struct PagesOnView {
    std::map<AccountId, Page> byPlayer;
};

bool AsksForPage(MarketOperation operation) {
    return operation == MarketOperation::View || operation == MarketOperation::Refresh;
}

/// Opens the category that the order names. Another order than for a page finds the goods as they
/// are before it.
Page& TurnPage(Request& request, const Order& order) {
    const auto operation = static_cast<MarketOperation>(order.operation);
    const auto [entry, isFirst] =
        request.realm.State<PagesOnView>().byPlayer.try_emplace(request.account);
    Page& page = entry->second;
    std::string category = page.category;
    if (operation == MarketOperation::View) {
        category = order.a;
    } else if (operation == MarketOperation::Refresh || operation == MarketOperation::Buy) {
        category = order.b;
    }
    if (isFirst || page.category != category) {
        page = {.category = category};
        if (!AsksForPage(operation)) {
            page.view = MarketFor(request.realm, request.account, category, false).view;
        }
    }
    return page;
}

/// Brings it up to date, and marks the goods that are gone, whoever has bought them.
void Update(Realm& realm, Page& page, const ZarnMarketState& state) {
    for (ZarnMarketListing& shown : page.view) {
        if (const ZarnMarketListing* now = FindById(state.view, shown.id)) {
            shown = *now;
        } else if (!FindListing(realm, shown.id)) {
            shown.expiresSec = 0;
        }
    }
}

void AnswerMarket(Request& request) {
    Realm& realm = request.realm;
    const Order order = Order::ReadFrom(request.packet);
    const std::string clientId = request.packet.ReadString();
    const auto operation = static_cast<MarketOperation>(order.operation);
    const bool onlyLooks = operation == MarketOperation::View;
    Page& page = TurnPage(request, order);
    std::optional<OrderResult> outcome;
    if (!onlyLooks) {
        outcome =
            DoOnce(request, clientId, [&] { return Act(realm, request.account, order); }).result;
    }
    ZarnMarketState state =
        MarketFor(realm, request.account, page.category, onlyLooks && order.c == "catalog");
    Report(outcome, state);
    if (!AsksForPage(operation)) {
        Update(realm, page, state);
        state.view = page.view;
    }
    page.view = state.view;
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
