/*
 * Builds the market state that one player is shown and sells further pages of the stall. MarketFor
 * loads the player once as a Visitor, and the helpers turn listings and buy requests into views
 * from that snapshot. The stall is not stored: it is computed again from the current period, the
 * account and the number of refreshes paid, so the same inputs give the same goods. RefreshStall
 * merely raises that number, and the next MarketFor shows the new page.
 */
#include "server/market/stall.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "core/random.hpp"
#include "data/progression.hpp"
#include "server/accounts/account.hpp"
#include "server/hero/item_view.hpp"
#include "server/hero/skills.hpp"
#include "server/market/rules.hpp"
#include "server/merchants/stock.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// Serves as a divisor below, so refreshSeconds must be above zero.
std::int64_t PeriodTicks(Realm& realm) {
    return MarketRulesOf(realm).refreshSeconds * TimeSpan::kTicksPerSecond;
}

/// The stalls change for everybody when the next one begins.
std::int64_t PeriodNow(Realm& realm) {
    // Whole periods since tick zero: with refreshSeconds at 3600, second 7300 lies in period 2,
    // and so does every moment up to second 7200 + 3599.
    return realm.clock.Now().ticks / PeriodTicks(realm);
}

/// Since this period began.
int RefreshesPaid(Realm& realm, AccountId player, std::string_view category) {
    // There is one row per player and category, holding the count of the last period in which he
    // paid. Matching the period makes an older count read as 0 without any cleaning up.
    const auto row = realm.db.FirstRow(
        "SELECT paid FROM stall_refreshes WHERE account = ? AND category = ? AND period = ?",
        player, category, PeriodNow(realm));
    return row ? row->Int("paid") : 0;
}

/// Decides each listing's place in one draw. A new listing does not disturb the others.
std::uint32_t LotOf(std::uint64_t draw, HoldId listing) {
    // The sort in StallFor may ask for the same listing's lot many times, so the generator is
    // seeded afresh from the draw and the id and gives the same answer each time.
    Random dice(draw ^ (static_cast<std::uint64_t>(listing) << 20));
    dice.Next();
    return dice.Next();
}

/// The player who looks, read once.
struct Visitor {
    Realm& realm;
    Town town;
    Hero hero;

    Visitor(Realm& where, AccountId account)
        : realm(where), town(LoadTown(where, account)), hero(LoadHero(where, account)) {}

    int SecondsTo(DateTime time) const {
        // Rounded up, so that a deal with 0.2 seconds left shows 1 and not 0.
        return CeilToInt((time - realm.clock.Now()).TotalSeconds());
    }
};

ZarnMarketListing Describe(const Visitor& visitor, const Listing& listing) {
    // The listing's id is the hold's id, which leads to the actual item and not just its kind. The
    // view is made for the visitor's hero and town, not the seller's.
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
    // Names an item of the visitor's that could fill the request. It is left unset for his own
    // requests, and RequestsFor sorts by it.
    if (const OwnedItem* item = PlainestOf(visitor.hero, kind.key); item && !view.mine) {
        view.myItemId = item->id;
    }
    return view;
}

// The type of the deal picks the Describe overload; the type of the view cannot be deduced and
// must be named by the caller. The order of the deals is kept.
template <class Described, class Deal>
std::vector<Described> DescribeAll(const Visitor& visitor, const std::vector<Deal>& deals) {
    std::vector<Described> views;
    for (const Deal& deal : deals) {
        views.push_back(Describe(visitor, deal));
    }
    return views;
}

// A manual is of use if the hero's route teaches the skill and its level is still below the last
// entry of the level table. Gear must fit sect and route, and other supplies suit everybody.
// HasSect is tested first, so the sect and route are not asked of a hero without one.
bool IsOfUseTo(const Hero& hero, const Listing& listing) {
    const ItemKind& kind = ItemKindOf(hero.realm, listing.itemKey);
    if (kind.teaches != nullptr) {
        return hero.HasSect() && kind.teaches->IsTaughtOn(hero.routeId) &&
               hero.LevelOf(*kind.teaches) < Data::ZARN_SKILL_BY_VODUONG.back();
    }
    return !kind.IsGear() || (hero.HasSect() && kind.family->Fits(hero.OwnSect(), hero.OwnRoute()));
}

/// A draw from all that others sell, the same until the next refresh. Whoever pays for one turns to
/// the next page of the same draw, and so to other goods. What the hero can use is on the first.
std::vector<Listing> StallFor(const Visitor& visitor, std::string_view category) {
    Realm& realm = visitor.realm;
    const AccountId player = visitor.hero.account;
    // The period changes the draw for everybody, and adding the account gives players different
    // stalls in the same period.
    const std::uint64_t draw = Random(PeriodNow(realm)).Next() + static_cast<std::uint64_t>(player);
    std::vector<Listing> listings = ListingsFor(realm, player, category);
    std::ranges::sort(listings, {},
                      [draw](const Listing& listing) { return LotOf(draw, listing.id); });
    // Must be stable, or the order by lot would be lost within the two groups.
    std::ranges::stable_partition(
        listings, [&](const Listing& listing) { return IsOfUseTo(visitor.hero, listing); });
    if (const int most = MarketRulesOf(realm).viewPerCategory; Count(listings) > most) {
        const std::int64_t page = RefreshesPaid(realm, player, category);
        // With 25 listings and 10 to a page, two paid refreshes start at place 20 and show 20 to
        // 24, then 0 to 4. The remainder keeps the start within the list, and as the list is
        // longer than a page here, the resize only ever cuts.
        std::ranges::rotate(listings, listings.begin() + page * most % Count(listings));
        listings.resize(most);
    }
    return listings;
}

/// What the visitor can pay comes first.
std::vector<ZarnMarketListing> StallOf(const Visitor& visitor, std::string_view category) {
    std::vector<Listing> stall = StallFor(visitor, category);
    // Runs after the page has been cut, so the visitor's money changes the order of the goods but
    // not which ones he sees. For gems, givenGems do not count: with 50 gems and 20 of them given,
    // a price of 30 comes first and 31 does not.
    std::ranges::stable_partition(stall, [&](const Listing& listing) {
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
    // Sorting before the cut keeps a request that he can fill from being dropped behind 30 that he
    // cannot. The minimum matters because a plain resize would pad a shorter list with blank
    // requests.
    std::ranges::stable_partition(requests,
                                  [](const ZarnBuyReq& request) { return request.myItemId > 0; });
    requests.resize(std::min(requests.size(), kMostShown));
    return requests;
}

// Asks for the lowest price once per traded kind, which is why MarketFor builds this only on
// demand.
std::vector<ZarnCatalogEntry> Catalogue(Realm& realm) {
    std::vector<ZarnCatalogEntry> entries;
    for (const ItemKind* kind : TradedKinds(realm)) {
        entries.push_back({.key = kind->key,
                           .name = kind->name,
                           .category = CategoryOf(realm, *kind),
                           .rarity = kind->rarity,
                           .price = LowestAsk(realm, *kind)});
    }
    return entries;
}

int SecondsToNextStall(Realm& realm) {
    const std::int64_t period = PeriodTicks(realm);
    // With a period of 3600 seconds, second 7300 is 100 into it and leaves 3500. Right on the
    // boundary the result is the full period, not 0.
    return CeilToInt(TimeSpan{period - realm.clock.Now().ticks % period}.TotalSeconds());
}

}  // namespace

OrderResult RefreshStall(Realm& realm, AccountId player, std::string_view category) {
    const MarketRules& rules = MarketRulesOf(realm);
    if (FindById(rules.categories, category) == nullptr) {
        return Refused("Không có loại hàng này.");
    }
    // The first page is free, hence the 1. With 10 to a page and one refresh paid, 20 goods count
    // as seen, so it takes at least 21 listings to sell another page.
    const int pagesSeen = 1 + RefreshesPaid(realm, player, category);
    if (Count(ListingsFor(realm, player, category)) <= pagesSeen * rules.viewPerCategory) {
        return Refused("Bạn đã xem hết hàng ở mục này. Hãy chờ hàng mới.");
    }
    const Money price{Currency::knb, rules.refreshKnb};
    // Payment is the last check, so a refused refresh costs nothing.
    if (!Take(realm, player, price, Cause::refresh)) {
        return Refused(fmt::format("Bạn không đủ {}.", Written(price)));
    }
    // The first refresh inserts a row. Later ones hit the primary key and either add 1 or, if the
    // row is from another period, start again at 1. Both assignments see the old row, so the new
    // period does not disturb the comparison.
    realm.db.Run(R"(INSERT INTO stall_refreshes (account, category, paid, period)
                    VALUES (?1, ?2, 1, ?3)
                    ON CONFLICT DO UPDATE SET paid = iif(period = ?3, paid + 1, 1), period = ?3)",
                 player, category, PeriodNow(realm));
    return Done("Đã làm mới gian hàng.");
}

void AddStallSchema(Realm& realm) {
    // The key of account and category is what the upsert in RefreshStall conflicts on. SQLite
    // demands a default for a NOT NULL column added later, and 0 does not match the current
    // period, so such rows count as no refreshes.
    realm.schema.Add("stalls", {R"(CREATE TABLE stall_refreshes (
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        category TEXT NOT NULL,
        paid INTEGER NOT NULL,
        PRIMARY KEY (account, category)))",
                                "ALTER TABLE stall_refreshes ADD COLUMN period INTEGER NOT NULL "
                                "DEFAULT 0"});
}

ZarnMarketState MarketFor(Realm& realm, AccountId player, std::string_view category,
                          bool withCatalogue) {
    const MarketRules& rules = MarketRulesOf(realm);
    const MarketCategory* known = FindById(rules.categories, category);
    // The fallback needs at least one category in the table. The state carries the id actually
    // shown, so the caller can tell when its own was not known.
    const std::string& shown = known != nullptr ? known->id : rules.categories.front().id;
    Visitor visitor(realm, player);
    // Without the building both limits below are 0, but the stall, the requests and the player's
    // own deals are still filled in.
    const int level = visitor.town.LevelOf(Data::BuildingID::cho);
    ZarnMarketState state{
        .knb = visitor.town.stock.gems,
        .silver = visitor.hero.silver,
        .category = shown,
        .nextRefreshSec = SecondsToNextStall(realm),
        .refreshCost = rules.refreshKnb,
        .taxPct = rules.feePercent,
        .maxListings = MostListings(realm, level),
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
    for (const MarketCategory& each : rules.categories) {
        state.categories.push_back(each.id);
        state.categoryNames.push_back(each.name);
    }
    return state;
}

}  // namespace Orvessa::Keepwright::Server
