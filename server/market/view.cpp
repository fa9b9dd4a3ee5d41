/*
 * Builds the market screen's state for one player. The player's town and hero are read into a
 * Visitor, and listings and buy requests are then described from that player's side: which are his
 * own, what he can pay for, which he can fill. MarketFor settles the category first, because the
 * stall is drawn for the settled one. The stall and the requests are reordered before they go into
 * the state, so their order there is the order of usefulness to this player.
 */
#include "server/market/view.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "server/accounts/account.hpp"
#include "server/hero/item_view.hpp"
#include "server/market/buy_requests.hpp"
#include "server/market/rules.hpp"
#include "server/market/stall.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// The player who looks, read once.
struct Visitor {
    Realm& realm;
    Town town;
    Hero hero;

    // Town and hero are loaded once and not refreshed, so a Visitor must be made after any change
    // to the player's purse or bag that the view should show.
    Visitor(Realm& where, AccountId account)
        : realm(where), town(LoadTown(where, account)), hero(LoadHero(where, account)) {}

    // Rounded up: 0.2 seconds left gives 1, so a time still ahead never shows as 0.
    int SecondsTo(DateTime time) const {
        return CeilToInt((time - realm.clock.Now()).TotalSeconds());
    }
};

ZarnMarketListing Describe(const Visitor& visitor, const Listing& listing) {
    // A listing must still have its item in the hold of the same id; value() throws when there is
    // none.
    const OwnedItem item = HeldIn(visitor.realm, listing.id).item.value();
    return {.id = listing.id,
            .seller = NameOf(visitor.realm, listing.seller),
            .mine = listing.seller == visitor.hero.account,
            .currency = Data::ToString(listing.price.currency),
            .price = listing.price.amount,
            .expiresSec = visitor.SecondsTo(listing.expires),
            .category = listing.category,
            .item = ItemView(visitor.hero, visitor.town, item)};
}

ZarnBuyReq Describe(const Visitor& visitor, const BuyRequest& request) {
    const ItemKind& kind = ItemKindOf(visitor.realm, request.itemKey);
    ZarnBuyReq view{.id = request.id,
                    .buyer = NameOf(visitor.realm, request.buyer),
                    .mine = request.buyer == visitor.hero.account,
                    .itemKey = kind.key,
                    .itemName = kind.name,
                    .rarity = kind.rarity,
                    .category = CategoryOf(visitor.realm, kind),
                    .currency = Data::ToString(request.price.currency),
                    .price = request.price.amount,
                    .expiresSec = visitor.SecondsTo(request.expires)};
    // The id keeps its default unless the visitor carries an item of this kind and the request is
    // someone else's. RequestsFor reads an id above 0 as "can fill".
    if (const OwnedItem* item = PlainestOf(visitor.hero, kind.key); item && !view.mine) {
        view.myItemId = item->id;
    }
    return view;
}

// The type of the deal picks the Describe overload; callers name Described because it can't be
// deduced. Order is kept, so sorting done before this call survives.
template <class Described, class Deal>
std::vector<Described> DescribeAll(const Visitor& visitor, const std::vector<Deal>& deals) {
    std::vector<Described> views;
    for (const Deal& deal : deals) {
        views.push_back(Describe(visitor, deal));
    }
    return views;
}

/// What the visitor can pay comes first.
std::vector<ZarnMarketListing> StallOf(const Visitor& visitor, std::string_view category) {
    std::vector<Listing> stall = StallFor(visitor.realm, visitor.hero.account, category);
    // Stable, so each half keeps the order StallFor gave. With 100 silver, prices of 150, 80, 120
    // and 100 become 80, 100, 150, 120.
    std::ranges::stable_partition(stall, [&](const Listing& listing) {
        // A price in gems is held against the stock less givenGems: with 50 in stock and 20 given,
        // a price of 40 goes to the back.
        const std::int64_t has = listing.price.currency == Currency::bac
                                     ? visitor.hero.silver
                                     : visitor.town.stock.gems - visitor.town.givenGems;
        return listing.price.amount <= has;
    });
    return DescribeAll<ZarnMarketListing>(visitor, stall);
}

/// The screen has room for nine, so those that the visitor can fill come first.
std::vector<ZarnBuyReq> RequestsFor(const Visitor& visitor) {
    constexpr std::size_t kMostShown = 30;
    std::vector<ZarnBuyReq> requests =
        DescribeAll<ZarnBuyReq>(visitor, BuyRequestsOfOthers(visitor.realm, visitor.hero.account));
    // Must come before the cut, or a request he can fill in 40th place would be lost. It works on
    // the views because myItemId is known only there.
    std::ranges::stable_partition(requests,
                                  [](const ZarnBuyReq& request) { return request.myItemId > 0; });
    // The min matters: resizing to a flat 30 would pad a shorter list with blank requests.
    requests.resize(std::min(requests.size(), kMostShown));
    return requests;
}

// Depends on the realm alone, not on who looks.
std::vector<ZarnCatalogEntry> Catalogue(Realm& realm) {
    std::vector<ZarnCatalogEntry> entries;
    for (const ItemKind* kind : TradedKinds(realm)) {
        entries.push_back({.key = kind->key,
                           .name = kind->name,
                           .category = CategoryOf(realm, *kind),
                           .rarity = kind->rarity});
    }
    return entries;
}

}  // namespace

ZarnMarketState MarketFor(Realm& realm, AccountId player, std::string_view category,
                          bool withCatalogue) {
    const MarketRules& rules = MarketRulesOf(realm);
    // Null for an unknown category, and then the first one is shown, so the rules must hold at
    // least one category.
    const MarketCategory* known = FindById(rules.categories, category);
    const std::string& shown = known != nullptr ? known->id : rules.categories.front().id;
    Visitor visitor(realm, player);
    // At level 0 both limits below are 0 and WholeAt isn't asked; it is called only for levels
    // from 1 up.
    const int level = visitor.town.LevelOf(Data::BuildingID::cho);
    ZarnMarketState state{
        .knb = visitor.town.stock.gems,
        .silver = visitor.hero.silver,
        .category = shown,
        .nextRefreshSec = SecondsToNextStall(realm),
        .refreshCost = rules.refreshKnb,
        .taxPct = rules.feePercent,
        .maxListings = level > 0 ? WholeAt(rules.listings, level) : 0,
        .maxRequests = level > 0 ? WholeAt(rules.requests, level) : 0,
        .listHours = rules.listHours,
        .viewPerCat = rules.viewPerCategory,
        .choLevel = level,
        .view = StallOf(visitor, shown),
        .mine = DescribeAll<ZarnMarketListing>(visitor, ListingsBy(realm, player)),
        .requests = RequestsFor(visitor),
        .myRequests = DescribeAll<ZarnBuyReq>(visitor, BuyRequestsBy(realm, player))};
    if (withCatalogue) {
        state.catalog = Catalogue(realm);
    }
    // The two lists run in parallel: the name at an index belongs to the id at the same index.
    for (const MarketCategory& each : rules.categories) {
        state.categories.push_back(each.id);
        state.categoryNames.push_back(each.name);
    }
    return state;
}

}  // namespace Orvessa::Keepwright::Server
