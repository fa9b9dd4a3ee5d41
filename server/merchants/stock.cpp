#include "server/merchants/stock.hpp"

#include <algorithm>
#include <utility>

#include "core/numbers.hpp"
#include "server/ads/ads.hpp"
#include "server/hero/luck.hpp"
#include "server/hero/training.hpp"
#include "server/market/deals.hpp"
#include "server/market/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr std::int64_t kShopPrices = 3;
constexpr std::int64_t kLowestBid = 10;
constexpr std::int64_t kAskPercent = 130;
constexpr std::int64_t kSilverForAGem = 50;

std::int64_t BidAtPrice(int shopPrice) {
    return std::max(kLowestBid, shopPrice * kShopPrices);
}

/// Only gear of a tier and single items come out of chests.
std::int64_t BidForContent(Realm& realm, const Drop& drop) {
    return BidAtPrice(drop.tier.empty() ? ItemKindOf(realm, drop.key).price
                                        : TierOf(realm, drop.tier).price);
}

/// Nearly twice what a player sees at once, so that a refreshed view shows other goods. Together
/// they are no more than the smallest markets of all computer players may list.
constexpr int kListingsPerCategory = 18;
constexpr int kBuyRequests = 8;
constexpr std::pair<AdKind, int> kAds[] = {{AdKind::ban, 3}, {AdKind::mua, 2}};
constexpr int kWaresOfATrader = 6;

/// One that the item shop buys too, and more often a cheap one than a dear one.
const ItemKind& AnyKind(Realm& realm, std::string_view category = "") {
    std::vector<const ItemKind*> kinds = TradedKinds(realm);
    std::erase_if(kinds, [&](const ItemKind* kind) {
        return kind->price == 0 || (!category.empty() && CategoryOf(realm, *kind) != category);
    });
    Random& dice = LuckOf(realm);
    const int first = dice.Range(0, Count(kinds));
    return *kinds.at(std::min(first, dice.Range(0, Count(kinds))));
}

std::int64_t Vary(Realm& realm, std::int64_t price, float least, float most) {
    return std::max<std::int64_t>(
        1, ToInt64(static_cast<double>(price) * LuckOf(realm).Range(least, most)));
}

/// For the whole pile that new wares may have joined.
std::int64_t PriceOf(Realm& realm, AccountId owner, std::int64_t item, float most) {
    return Vary(realm, AskFor(realm, *LoadHero(realm, owner).FindItem(item)), 1, most);
}

/// What nobody buys from a trader leaves the game, the oldest first, and so does what waits for
/// room in his bag.
void ClearOut(Realm& realm, AccountId trader) {
    constexpr int kMostWares = 20;
    EditHero(realm, trader, [&](Hero& hero) {
        std::vector<OwnedItem> leaving = std::exchange(hero.waiting, {});
        while (hero.BagUsed() > kMostWares) {
            leaving.push_back(*std::ranges::find(hero.items, false, &OwnedItem::worn));
            hero.Remove(leaving.back().id);
        }
        for (const OwnedItem& item : leaving) {
            NoteItem(realm, Cause::bots, trader, kOutside, item);
        }
    });
}

/// Into his bag, however much players have sold him: the ware's id there.
std::int64_t Supply(Realm& realm, AccountId trader, const ItemKind& kind) {
    ClearOut(realm, trader);
    return GiveNew(realm, trader, kind.key, Cause::bots).id;
}

int CountOf(const std::vector<Row>& rows) {
    return rows.at(0).Int("count");
}

template <class Work>
void Repeat(int times, const Work& work) {
    for (int time = 0; time < times; ++time) {
        work();
    }
}

/// The one who does the least business of the kind that the statement sorts by.
AccountId IdlestBy(Realm& realm, Sql accounts) {
    return realm.db.FirstRow(accounts).value().Long("account");
}

void AddListing(Realm& realm, std::string_view category) {
    const AccountId seller = IdlestBy(realm, R"(
        SELECT account FROM bots
        ORDER BY (SELECT count(*) FROM listings WHERE seller = account), random())");
    const ItemKind& kind = AnyKind(realm, category);
    const std::int64_t item = Supply(realm, seller, kind);
    ListItem(realm, seller, item, Money{Currency::bac, PriceOf(realm, seller, item, 1.5f)});
}

void AddBuyRequest(Realm& realm) {
    const AccountId buyer = IdlestBy(realm, R"(
        SELECT account FROM bots
        ORDER BY (SELECT count(*) FROM buy_requests WHERE buyer = account), random())");
    const ItemKind& kind = AnyKind(realm);
    const Money price{Currency::bac, Vary(realm, HighestBid(kind), 0.8f, 1.0f)};
    Give(realm, buyer, price, Cause::bots);
    PostBuyRequest(realm, buyer, kind.key, price);
}

void AddAd(Realm& realm, AdKind adKind) {
    const AccountId author = IdlestBy(realm, R"(
        SELECT account FROM bots
        ORDER BY (SELECT posted FROM ad_times WHERE ad_times.account = bots.account), random())");
    const ItemKind& kind = AnyKind(realm);
    const AdRules& rules = AdRulesOf(realm);
    Give(realm, author, {Currency::bac, rules.silver}, Cause::bots);
    const std::string phrase = std::to_string(LuckOf(realm).Range(0, Count(rules.phrases)));
    if (adKind == AdKind::ban) {
        const std::int64_t item = Supply(realm, author, kind);
        PostAd(realm, author, fmt::format("ban:{}", item),
               Money{Currency::bac, PriceOf(realm, author, item, 1.4f)}, phrase);
    } else {
        PostAd(realm, author, "mua:" + kind.key, Money{Currency::bac, HighestBid(kind)}, phrase);
    }
}

void FillBag(Realm& realm, AccountId trader) {
    for (int wares = LoadHero(realm, trader).BagUsed(); wares < kWaresOfATrader; ++wares) {
        Supply(realm, trader, AnyKind(realm));
    }
}

}  // namespace

std::int64_t HighestBid(const ItemKind& kind) {
    return BidAtPrice(kind.price);
}

std::int64_t LowestAsk(Realm& realm, const ItemKind& kind) {
    std::int64_t worth = HighestBid(kind);
    if (kind.supply != nullptr) {
        for (const Drop& drop : kind.supply->holds) {
            worth = std::max(worth, BidForContent(realm, drop));
        }
    }
    // Silver buys as much gold, and nobody undercuts the library.
    const int library = kind.teaches == nullptr ? 0 : LeastPriceOfManual(realm, *kind.teaches);
    return std::max<std::int64_t>(worth * kAskPercent / 100, library);
}

std::int64_t BidFor(Realm& realm, const OwnedItem& item) {
    return HighestBid(ItemKindOf(realm, item.key)) * item.stack;
}

std::int64_t AskFor(Realm& realm, const OwnedItem& item) {
    return LowestAsk(realm, ItemKindOf(realm, item.key)) * item.stack;
}

std::int64_t SilverWorth(const Money& money) {
    return money.currency == Currency::knb ? money.amount * kSilverForAGem : money.amount;
}

void Restock(Realm& realm) {
    const std::vector<AccountId> traders = TradersOnline(realm);
    if (traders.empty()) {
        return;
    }
    for (const MarketCategory& category : MarketRulesOf(realm).categories) {
        const int listed = CountOf(
            realm.db.Rows("SELECT count(*) AS count FROM listings JOIN bots ON seller = account "
                          "WHERE category = ?",
                          category.id));
        Repeat(kListingsPerCategory - listed, [&] { AddListing(realm, category.id); });
    }
    const int requests = CountOf(
        realm.db.Rows("SELECT count(*) AS count FROM buy_requests JOIN bots ON buyer = account"));
    Repeat(kBuyRequests - requests, [&] { AddBuyRequest(realm); });
    for (const auto& [adKind, wanted] : kAds) {
        const int posted = CountOf(realm.db.Rows(
            "SELECT count(*) AS count FROM ads JOIN bots USING (account) WHERE kind = ?", adKind));
        Repeat(wanted - posted, [&, kind = adKind] { AddAd(realm, kind); });
    }
    std::ranges::for_each(traders, [&](AccountId trader) { FillBag(realm, trader); });
    // Anyone may have bought a bagful from players, and takes no more until it is emptied.
    ClearOut(realm, IdlestBy(realm, "SELECT account FROM bots ORDER BY random()"));
}

std::vector<AccountId> TradersOnline(Realm& realm) {
    std::vector<AccountId> traders;
    for (const Row& row : realm.db.Rows("SELECT account FROM bots ORDER BY account LIMIT 3")) {
        traders.push_back(row.Long("account"));
    }
    return traders;
}

}  // namespace Orvessa::Keepwright::Server
