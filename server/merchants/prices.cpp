#include "server/merchants/prices.hpp"

#include <algorithm>

namespace Orvessa::Keepwright::Server {

constexpr std::int64_t kShopPrices = 3;
constexpr std::int64_t kLowestBid = 10;
constexpr std::int64_t kAskPercent = 130;
constexpr std::int64_t kSilverForAGem = 50;

std::int64_t HighestBid(const ItemKind& kind) {
    return std::max(kLowestBid, kind.price * kShopPrices);
}

std::int64_t LowestAsk(const ItemKind& kind) {
    return HighestBid(kind) * kAskPercent / 100;
}

std::int64_t BidFor(Realm& realm, const OwnedItem& item) {
    return HighestBid(ItemKindOf(realm, item.key)) * item.stack;
}

std::int64_t AskFor(Realm& realm, const OwnedItem& item) {
    return LowestAsk(ItemKindOf(realm, item.key)) * item.stack;
}

std::int64_t SilverWorth(const Money& money) {
    return money.currency == Currency::knb ? money.amount * kSilverForAGem : money.amount;
}

}  // namespace Orvessa::Keepwright::Server
