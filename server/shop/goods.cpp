#include "server/shop/goods.hpp"

#include "core/lookup.hpp"
#include "server/battle/testers.hpp"
#include "server/hero/daily.hpp"
#include "server/ledger/purse.hpp"
#include "server/shop/effects.hpp"
#include "server/shop/month_card.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

int BoughtToday(Realm& realm, AccountId player, std::string_view good) {
    const auto row = realm.db.FirstRow(
        "SELECT count FROM premium_purchases WHERE account = ? AND good = ? AND day = ?", player,
        good, Today(realm));
    return row ? row->Int("count") : 0;
}

void CountPurchase(Realm& realm, AccountId player, std::string_view good) {
    realm.db.Run("REPLACE INTO premium_purchases VALUES (?, ?, ?, ?)", player, good, Today(realm),
                 BoughtToday(realm, player, good) + 1);
}

PremiumResult Refusal(std::string code, std::string message) {
    return {.message = std::move(message), .code = std::move(code)};
}

PremiumResult Buy(Realm& realm, AccountId player, const PremiumGood& good) {
    if (good.comingSoon) {
        return Refusal("NOT_FOR_SALE", "Món này sắp có.");
    }
    if (good.dailyLimit > 0 && BoughtToday(realm, player, good.id) >= good.dailyLimit) {
        return Refusal("LIMIT_REACHED", "Hôm nay bạn đã mua hết lượt món này.");
    }
    const Money price = good.Price();
    if (BalanceOf(realm, player, price.currency) < price.amount) {
        return Refusal("NOT_ENOUGH", fmt::format("Bạn không đủ {}.", Written(price)));
    }
    if (std::string refusal = Deliver(realm, player, good); !refusal.empty()) {
        return Refusal("NOT_NOW", std::move(refusal));
    }
    if (!Take(realm, player, price, Cause::shop)) {
        throw std::logic_error("a purse changed between two looks");
    }
    CountPurchase(realm, player, good.id);
    return {.ok = true, .message = "Đã mua " + good.name + ".", .code = "OK"};
}

/// Notes the balance before and after.
template <class Act>
PremiumResult WithBalance(Realm& realm, AccountId player, std::string_view id, const Act& act) {
    const std::int64_t before = BalanceOf(realm, player, Currency::knb);
    PremiumResult result = act();
    result.itemId = id;
    result.before = before;
    result.after = BalanceOf(realm, player, Currency::knb);
    return result;
}

}  // namespace

const PremiumRules& PremiumRulesOf(Realm& realm) {
    return realm.tables.Get<PremiumRules>("premium");
}

PremiumResult BuyGood(Realm& realm, AccountId player, std::string_view id) {
    const PremiumGood* good = FindById(PremiumRulesOf(realm).goods, id);
    return WithBalance(realm, player, id, [&] {
        return good == nullptr ? Refusal("NOT_FOR_SALE", "Không có món này.")
                               : Buy(realm, player, *good);
    });
}

PremiumResult GrantPack(Realm& realm, AccountId player, std::string_view id) {
    const ZarnPremiumPack* pack = FindById(PremiumRulesOf(realm).packs, id);
    return WithBalance(realm, player, id, [&] {
        if (pack == nullptr || !IsTester(realm, player)) {
            return Refusal("NOT_FOR_SALE", "Không có gói này.");
        }
        Give(realm, player, {Currency::knb, pack->amount}, Cause::shop);
        return PremiumResult{.ok = true,
                             .message = fmt::format("Đã cấp {} KNB để thử.", pack->amount),
                             .code = "OK"};
    });
}

PremiumResult ClaimMonthCard(Realm& realm, AccountId player) {
    return WithBalance(realm, player, "KNB_MONTH", [&] {
        if (MonthCardDays(realm, player) == 0) {
            return Refusal("NO_CARD", "Bạn chưa có Thẻ Tháng.");
        }
        if (!CanClaimMonthCard(realm, player)) {
            return Refusal("ALREADY_CLAIMED_TODAY", "Hôm nay bạn đã nhận rồi, mai quay lại nhé.");
        }
        const int amount = PremiumRulesOf(realm).monthCard.dailyKnb;
        NoteMonthCardClaim(realm, player);
        Give(realm, player, {Currency::knb, amount}, Cause::card);
        return PremiumResult{
            .ok = true, .message = fmt::format("Đã nhận {} KNB hôm nay.", amount), .code = "OK"};
    });
}

ZarnPremiumState ShopFor(Realm& realm, AccountId player) {
    const PremiumRules& rules = PremiumRulesOf(realm);
    ZarnPremiumState state{.balance = BalanceOf(realm, player, Currency::knb),
                           .devGrant = IsTester(realm, player),
                           .monthDays = MonthCardDays(realm, player),
                           .monthClaimable = CanClaimMonthCard(realm, player),
                           .monthDaily = rules.monthCard.dailyKnb};
    for (const PremiumGood& good : rules.goods) {
        const int bought = BoughtToday(realm, player, good.id);
        const bool isUsedUp = good.dailyLimit > 0 && bought >= good.dailyLimit;
        state.items.push_back({.id = good.id,
                               .name = good.name,
                               .desc = good.desc,
                               .price = good.price,
                               .usable = !good.comingSoon,
                               .state = isUsedUp ? "LIMIT_REACHED" : "",
                               .dailyLimit = good.dailyLimit,
                               .boughtToday = bought,
                               .icon = good.icon,
                               .gold = good.gold});
    }
    if (state.devGrant) {
        state.packs = rules.packs;
    }
    return state;
}

void AddShopSchema(Realm& realm) {
    realm.schema.Add("premium_shop", {R"(CREATE TABLE premium_purchases (
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        good TEXT NOT NULL,
        day TEXT NOT NULL,
        count INTEGER NOT NULL,
        PRIMARY KEY (account, good)
    ))"});
    AddMonthCardSchema(realm);
}

}  // namespace Orvessa::Keepwright::Server
