#include <algorithm>

#include "core/lookup.hpp"
#include "server/accounts/seeds.hpp"
#include "server/clan/clans.hpp"
#include "server/frame/realm.hpp"
#include "server/hero/hero.hpp"
#include "server/market/deals.hpp"
#include "server/market/rules.hpp"
#include "server/market/stall.hpp"
#include "server/shop/shop.hpp"
#include "server/topics.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr struct {
    std::string_view key;
    int count = 0;
} kTradersGoods[] = {{"ITEM_DAO_BLUE", 1},     {"ITEM_HO_PHU", 3},       {"ITEM_TINH_THIET_1", 40},
                     {"ITEM_TINH_THIET_4", 8}, {"ITEM_TAY_LUYEN_1", 12}, {"ITEM_TAY_LUYEN_5", 12}};

void PlantTrader(Realm& realm) {
    realm.seeds.Plant("veteran");
    const AccountId player = PlantPlayer(realm);
    EditTown(realm, player, [](Town& town) {
        town.stock.gold = town.Capacity().gold / 2;  // room for what the exchange gives
        std::erase_if(town.buildings, [](const TownBuilding& building) {
            return building.kind == Data::BuildingID::cho;
        });
    });
    EditHero(realm, player, [](Hero& hero) {
        for (const auto& [key, count] : kTradersGoods) {
            for (int given = 0; given < count; ++given) {
                hero.Give(key);
            }
        }
    });
    ExtendMonthCard(realm, player);
}

void PlantClanMate(Realm& realm) {
    realm.seeds.Plant("clanwar");
    const ClanId clan = MembershipOf(realm, PlantPlayer(realm)).value().clan;
    realm.db.Run("UPDATE clan_members SET joined = joined - ? WHERE clan = ?",
                 MarketRulesOf(realm).clanHours * TimeSpan::kTicksPerHour, clan);
}

void PlantShopper(Realm& realm) {
    constexpr int kGems = 5;
    constexpr int kWorkSeconds = 4 * 3600;
    EditTown(realm, PlantPlayer(realm), [](Town& town) {
        town.stock.gems = kGems;
        const auto mine =
            std::ranges::find(town.buildings, Data::BuildingID::goldmine, &TownBuilding::kind);
        mine->work = Work{.end = town.time.AddSeconds(kWorkSeconds), .seconds = kWorkSeconds};
    });
}

/// "trader" is a veteran with goods to sell, stones for the forge and a new month card, but no
/// market building yet; "clanmate" has shared the clan of the seed "clanwar" for long enough to
/// make gifts; "shopper" has five ingots left and a mine that will be under construction for hours.
void AddMarketSeeds(Realm& realm) {
    realm.seeds.Add("trader", PlantTrader);
    realm.seeds.Add("clanmate", PlantClanMate);
    realm.seeds.Add("shopper", PlantShopper);
}

// ---- The request `MARKET`

/// What belongs to a player comes back also without a market building.
bool NeedsBuilding(MarketOperation operation) {
    return operation != MarketOperation::Withdraw && operation != MarketOperation::CancelRequest;
}

OrderResult Act(Realm& realm, AccountId player, const Order& order) {
    const auto operation = static_cast<MarketOperation>(order.operation);
    if (NeedsBuilding(operation) && MarketLevel(realm, player) < 1) {
        return Refused("Hãy xây CHỢ trong thành để mua bán tại đây.");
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
    constexpr int kGone = -1;
    for (ZarnMarketListing& shown : page.view) {
        if (const ZarnMarketListing* now = FindById(state.view, shown.id)) {
            shown = *now;
        } else if (!FindListing(realm, shown.id)) {
            shown.expiresSec = kGone;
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
    constexpr double kSecondsBetweenClosings = 5.0;
    MarketRulesOf(realm);  // a damaged table stops the start
    AddDealSchema(realm);
    AddStallSchema(realm);
    AddMarketSeeds(realm);
    realm.router.On(RequestsID::MARKET, Telling(AnswerMarket));
    ForgetWhenGone(realm, [](Realm& left, AccountId player) {
        left.State<PagesOnView>().byPlayer.erase(player);
    });
    realm.jobs.Every(kSecondsBetweenClosings, CloseDeals);
}

}  // namespace Orvessa::Keepwright::Server
