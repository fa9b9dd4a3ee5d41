/*
 * Exchanges gold for silver both ways, within daily limits, and KNB for gold without one. Buying
 * gold goes through `BuyFitting`, which cuts the order down to what the player's stores can take,
 * while selling goes straight to `Swap`. The gold sold and bought is kept per player for the
 * current day, and `ExchangeFor` reports it with the rates and balances.
 */
#include <algorithm>

#include "server/frame/wording.hpp"
#include "server/hero/daily.hpp"
#include "server/ledger/purse.hpp"
#include "server/shop/shop.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// server/tables/exchange.json.
struct ExchangeRules {
    int goldPerGem = 0;
    int silverPerGold = 0;  ///< that a player gets
    int silverForGold = 0;  ///< that a player pays
    int goldSoldADay = 0;
    int goldBoughtADay = 0;
};
RECORD(ExchangeRules, goldPerGem, silverPerGold, silverForGold, goldSoldADay, goldBoughtADay);

const ExchangeRules& RulesOf(Realm& realm) {
    return realm.tables.Get<ExchangeRules>("exchange");
}

/// The gold that went over the counter today.
struct Turnover {
    int sold = 0;
    int bought = 0;
};

// A row from an earlier day does not match, so the limits begin anew each day without any
// clearing.
Turnover TurnoverOf(Realm& realm, AccountId player) {
    const auto row = realm.db.FirstRow("SELECT * FROM exchange_days WHERE account = ? AND day = ?",
                                       player, Today(realm));
    return row ? Turnover{row->Int("sold"), row->Int("bought")} : Turnover();
}

void Store(Realm& realm, AccountId player, const Turnover& turnover) {
    // The account alone is the key, so today's row replaces that of an earlier day.
    realm.db.Run("REPLACE INTO exchange_days VALUES (?, ?, ?, ?)", player, Today(realm),
                 turnover.sold, turnover.bought);
}

/// The player must have room for what he gets.
OrderResult Swap(Realm& realm, AccountId player, const Money& paid, const Money& got) {
    // Taking comes first: when the player cannot pay, nothing has been given yet.
    if (!Take(realm, player, paid, Cause::exchange)) {
        return Refused(fmt::format("Bạn không đủ {}.", Written(paid)));
    }
    Give(realm, player, got, Cause::exchange);
    return Done(fmt::format("Đã đổi {} lấy {}.", Written(paid), Written(got)));
}

/// Gold for another currency, in the smallest portion that can be had.
struct Portion {
    Money price;
    std::int64_t gold = 0;
};

// Counts whole portions. With room for 250 gold and portions of 100, an order of 5 gives 2, and
// the last 50 stay free.
std::int64_t CountFitting(Realm& realm, AccountId player, const Portion& portion, int wanted) {
    return std::min<std::int64_t>(wanted, RoomFor(realm, player, Currency::vang) / portion.gold);
}

/// The player keeps the price of what his stores have no room for.
OrderResult BuyFitting(Realm& realm, AccountId player, const Portion& portion, int wanted) {
    const auto [currency, price] = portion.price;
    // The player must be able to pay for the whole order, even if just a part of it will fit.
    if (const Money all{currency, price * wanted};
        BalanceOf(realm, player, currency) < all.amount) {
        return Refused(fmt::format("Bạn không đủ {}.", Written(all)));
    }
    const std::int64_t bought = CountFitting(realm, player, portion, wanted);
    if (bought < 1) {
        return Refused("Kho Vàng không đủ chỗ.");
    }
    // Just the fitting part is charged. Of 5 portions at 1 KNB with room for 2, he pays 2 KNB, and
    // the message names the other 3 as returned although they never left his purse.
    OrderResult result =
        Swap(realm, player, {currency, price * bought}, {Currency::vang, portion.gold * bought});
    if (bought < wanted) {
        result.message += fmt::format(" Kho Vàng hết chỗ, hoàn lại {}.",
                                      Written(Money{currency, price * (wanted - bought)}));
    }
    return result;
}

OrderResult OverTheLimit(int left) {
    return Refused(fmt::format("Hôm nay chỉ còn đổi được {} Vàng.", Written(left)));
}

}  // namespace

int GoldPerGem(Realm& realm) {
    return RulesOf(realm).goldPerGem;
}

OrderResult SellGold(Realm& realm, AccountId player, int gold) {
    const ExchangeRules& rules = RulesOf(realm);
    Turnover turnover = TurnoverOf(realm, player);
    const int left = rules.goldSoldADay - turnover.sold;
    // An amount below 1 gets the same answer as one over the limit, with what is left for today.
    if (gold < 1 || gold > left) {
        return OverTheLimit(left);
    }
    const OrderResult result = Swap(realm, player, {Currency::vang, gold},
                                    {Currency::bac, std::int64_t{gold} * rules.silverPerGold});
    // A refused sale adds 0, and the row is then stored with the old count.
    turnover.sold += result.ok ? gold : 0;
    Store(realm, player, turnover);
    return result;
}

OrderResult BuyGold(Realm& realm, AccountId player, int gold) {
    const ExchangeRules& rules = RulesOf(realm);
    Turnover turnover = TurnoverOf(realm, player);
    const int left = rules.goldBoughtADay - turnover.bought;
    if (gold < 1 || gold > left) {
        return OverTheLimit(left);
    }
    // A portion is a single gold here, so the count of portions is also the gold that goes into
    // the turnover.
    const Portion portion{.price = {Currency::bac, rules.silverForGold}, .gold = 1};
    // Counted before the purchase, because the bought gold takes up the very room that is
    // measured. With room for 30, an order of 50 adds 30 to the turnover, so the missing 20 do not
    // use up the day's limit.
    const std::int64_t fitting = CountFitting(realm, player, portion, gold);
    const OrderResult result = BuyFitting(realm, player, portion, gold);
    turnover.bought += result.ok ? static_cast<int>(fitting) : 0;
    Store(realm, player, turnover);
    return result;
}

// One KNB is the smallest portion and brings `goldPerGem` gold. A KNB whose gold would fit just in
// part is not exchanged, and the daily turnover is not touched.
OrderResult TurnGemsToGold(Realm& realm, AccountId player, int gems) {
    if (gems < 1 || gems > kMostKnbForGold) {
        return Refused("Số KNB không hợp lệ.");
    }
    return BuyFitting(realm, player, {.price = {Currency::knb, 1}, .gold = GoldPerGem(realm)},
                      gems);
}

ZarnExchangeState ExchangeFor(Realm& realm, AccountId player) {
    const ExchangeRules& rules = RulesOf(realm);
    const Turnover turnover = TurnoverOf(realm, player);
    // These names are seen from the counter: what it bought is what the player sold. The daily
    // limits are crossed in the same way, so changing one pair without the other would show a
    // count against the wrong limit.
    return {.boughtToday = turnover.sold,
            .soldToday = turnover.bought,
            .vangPerKnb = rules.goldPerGem,
            .bacPerVang = rules.silverPerGold,
            .bacForVang = rules.silverForGold,
            .dayVangBuy = rules.goldSoldADay,
            .dayVangSell = rules.goldBoughtADay,
            .silver = BalanceOf(realm, player, Currency::bac),
            .gold = BalanceOf(realm, player, Currency::vang),
            .knb = BalanceOf(realm, player, Currency::knb)};
}

void AddExchangeSchema(Realm& realm) {
    RulesOf(realm);  // a damaged table stops the start
    realm.schema.Add("exchange", {R"(CREATE TABLE exchange_days (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        day TEXT NOT NULL,
        sold INTEGER NOT NULL,  -- gold, by the player
        bought INTEGER NOT NULL
    ))"});
}

}  // namespace Orvessa::Keepwright::Server
