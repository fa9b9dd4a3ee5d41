/*
 * Sets what computer players pay and ask, in silver. Both rest on the shop price, and the ask adds
 * 30 percent, so it stays above the bid for the same item.
 */
#include "server/merchants/prices.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Server {

namespace {

constexpr std::int64_t kShopPrices = 3;
constexpr std::int64_t kLowestBid = 10;
constexpr std::int64_t kAskPercent = 130;
constexpr std::int64_t kSilverForAGem = 50;

// A shop price of 20 bids 60; a price of 2 would bid 6 and is raised to 10.
std::int64_t BidAtPrice(int shopPrice) {
    return std::max(kLowestBid, shopPrice * kShopPrices);
}

/// Only gear of a tier and single items come out of chests.
std::int64_t BidForContent(Realm& realm, const Drop& drop) {
    return BidAtPrice(drop.tier.empty() ? ItemKindOf(realm, drop.key).price
                                        : TierOf(realm, drop.tier).price);
}

}  // namespace

std::int64_t HighestBid(const ItemKind& kind) {
    return BidAtPrice(kind.price);
}

std::int64_t LowestAsk(Realm& realm, const ItemKind& kind) {
    std::int64_t worth = HighestBid(kind);
    if (kind.supply != nullptr) {
        for (const Drop& drop : kind.supply->holds) {
            // A chest that bids 60 but may hold a drop that bids 200 counts as 200, and so asks
            // 260.
            worth = std::max(worth, BidForContent(realm, drop));
        }
    }
    // Multiplied before dividing, then rounded down: 15 asks 19.
    return worth * kAskPercent / 100;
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

}  // namespace Orvessa::Keepwright::Server
