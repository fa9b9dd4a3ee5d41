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

constexpr int kMostGemsAtOnce = 100'000;

const ExchangeRules& RulesOf(Realm& realm) {
    return realm.tables.Get<ExchangeRules>("exchange");
}

/// The gold that went over the counter today.
struct Turnover {
    int sold = 0;
    int bought = 0;
};

Turnover TurnoverOf(Realm& realm, AccountId player) {
    const auto row = realm.db.FirstRow("SELECT * FROM exchange_days WHERE account = ? AND day = ?",
                                       player, Today(realm));
    return row ? Turnover{row->Int("sold"), row->Int("bought")} : Turnover();
}

void Store(Realm& realm, AccountId player, const Turnover& turnover) {
    realm.db.Run("REPLACE INTO exchange_days VALUES (?, ?, ?, ?)", player, Today(realm),
                 turnover.sold, turnover.bought);
}

/// The player must have room for what he gets.
OrderResult Swap(Realm& realm, AccountId player, const Money& paid, const Money& got) {
    if (!Take(realm, player, paid, Cause::exchange)) {
        return Refused(fmt::format("Bạn không đủ {}.", Written(paid)));
    }
    Give(realm, player, got, Cause::exchange);
    return Done(fmt::format("Đã đổi {} lấy {}.", Written(paid), Written(got)));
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
    if (gold < 1 || gold > left) {
        return OverTheLimit(left);
    }
    const OrderResult result = Swap(realm, player, {Currency::vang, gold},
                                    {Currency::bac, std::int64_t{gold} * rules.silverPerGold});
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
    if (RoomFor(realm, player, Currency::vang) < gold) {
        return Refused("Kho Vàng không đủ chỗ.");
    }
    const OrderResult result =
        Swap(realm, player, {Currency::bac, std::int64_t{gold} * rules.silverForGold},
             {Currency::vang, gold});
    turnover.bought += result.ok ? gold : 0;
    Store(realm, player, turnover);
    return result;
}

OrderResult TurnGemsToGold(Realm& realm, AccountId player, int gems) {
    if (gems < 1 || gems > kMostGemsAtOnce) {
        return Refused("Số KNB không hợp lệ.");
    }
    if (BalanceOf(realm, player, Currency::knb) < gems) {
        return Refused(fmt::format("Bạn không đủ {}.", Written(Money{Currency::knb, gems})));
    }
    const std::int64_t rate = GoldPerGem(realm);
    const std::int64_t used =
        std::min<std::int64_t>(gems, RoomFor(realm, player, Currency::vang) / rate);
    if (used < 1) {
        return Refused("Kho Vàng không đủ chỗ, KNB được giữ nguyên.");
    }
    OrderResult result = Swap(realm, player, {Currency::knb, used}, {Currency::vang, used * rate});
    if (used < gems) {
        result.message += fmt::format(" Kho Vàng hết chỗ, hoàn lại {}.",
                                      Written(Money{Currency::knb, gems - used}));
    }
    return result;
}

ZarnExchangeState ExchangeFor(Realm& realm, AccountId player) {
    const ExchangeRules& rules = RulesOf(realm);
    const Turnover turnover = TurnoverOf(realm, player);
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
