#include "server/market/stall.hpp"

#include <algorithm>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "core/random.hpp"
#include "server/market/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

std::int64_t PeriodTicks(Realm& realm) {
    return MarketRulesOf(realm).refreshSeconds * TimeSpan::kTicksPerSecond;
}

int RefreshesPaid(Realm& realm, AccountId player, std::string_view category) {
    const auto row = realm.db.FirstRow(
        "SELECT paid FROM stall_refreshes WHERE account = ? AND category = ?", player, category);
    return row ? row->Int("paid") : 0;
}

/// Decides each listing's place in one draw. A new listing does not disturb the others.
std::uint32_t LotOf(std::uint64_t draw, HoldId listing) {
    Random dice(draw ^ (static_cast<std::uint64_t>(listing) << 20));
    dice.Next();
    return dice.Next();
}

}  // namespace

std::vector<Listing> StallFor(Realm& realm, AccountId player, std::string_view category) {
    const std::int64_t period = realm.clock.Now().ticks / PeriodTicks(realm);
    const std::uint64_t draw =
        Random(period * 1'000 + RefreshesPaid(realm, player, category)).Next() +
        static_cast<std::uint64_t>(player);
    std::vector<Listing> listings = ListingsFor(realm, player, category);
    std::ranges::sort(listings, {},
                      [draw](const Listing& listing) { return LotOf(draw, listing.id); });
    if (const int most = MarketRulesOf(realm).viewPerCategory; Count(listings) > most) {
        listings.resize(most);
    }
    return listings;
}

int SecondsToNextStall(Realm& realm) {
    const std::int64_t period = PeriodTicks(realm);
    return CeilToInt(TimeSpan{period - realm.clock.Now().ticks % period}.TotalSeconds());
}

OrderResult RefreshStall(Realm& realm, AccountId player, std::string_view category) {
    const MarketRules& rules = MarketRulesOf(realm);
    if (FindById(rules.categories, category) == nullptr) {
        return Refused("Không có loại hàng này.");
    }
    const Money price{Currency::knb, rules.refreshKnb};
    if (!Take(realm, player, price, Cause::refresh)) {
        return Refused(fmt::format("Bạn không đủ {}.", Written(price)));
    }
    realm.db.Run(R"(INSERT INTO stall_refreshes VALUES (?, ?, 1)
                    ON CONFLICT DO UPDATE SET paid = paid + 1)",
                 player, category);
    return Done("Đã làm mới gian hàng.");
}

void AddStallSchema(Realm& realm) {
    realm.schema.Add("stalls", {R"(CREATE TABLE stall_refreshes (
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        category TEXT NOT NULL,
        paid INTEGER NOT NULL,
        PRIMARY KEY (account, category)))"});
}

}  // namespace Orvessa::Keepwright::Server
