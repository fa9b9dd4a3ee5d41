/*
 * Runs the premium shop: it lists goods, sells them, grants packs to testers and pays out the
 * month card. A purchase passes the daily limit and the balance, is delivered, and is then paid
 * for and counted. Goods are carts for the town's stores, items, or services found by id. The
 * public actions that answer with a `PremiumResult` run inside `WithBalance`, which adds the KNB
 * balance around them.
 */
#include <algorithm>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "data/economy.hpp"
#include "server/army/troops.hpp"
#include "server/battle/testers.hpp"
#include "server/frame/wording.hpp"
#include "server/hero/daily.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/receipts.hpp"
#include "server/ledger/purse.hpp"
#include "server/shop/shop.hpp"
#include "server/tower.hpp"
#include "server/town/storage.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// One that gives an item names it. The others are among the `kServices`.
struct PremiumGood {
    std::string id;
    std::string name;
    std::string desc;  ///< with the names of numbers that stand elsewhere: see `Description`
    int price = 0;     ///< in premium currency, unless there is one in gold
    int gold = 0;
    int dailyLimit = 0;  ///< 0 is none
    std::string icon;
    std::string item;
    bool isCart = false;  ///< of gold and provisions, which are worth its price

    // A gold price above 0 takes precedence, and `price` is then not charged.
    Money Price() const {
        return gold > 0 ? Money{Currency::vang, gold} : Money{Currency::knb, price};
    }
};
RECORD(PremiumGood, id, name, desc, price, gold, dailyLimit, icon, item, isCart);

struct MonthCard {
    int days = 0;
    int dailyKnb = 0;
};
RECORD(MonthCard, days, dailyKnb);

/// server/tables/premium.json.
struct PremiumRules {
    std::vector<PremiumGood> goods;
    std::vector<ZarnPremiumPack> packs;
    MonthCard monthCard;
};
RECORD(PremiumRules, goods, packs, monthCard);

const PremiumRules& PremiumRulesOf(Realm& realm) {
    return realm.tables.Get<PremiumRules>("premium");
}

// A count from another day does not match and reads as 0.
int BoughtToday(Realm& realm, AccountId player, std::string_view good) {
    const auto row = realm.db.FirstRow(
        "SELECT count FROM premium_purchases WHERE account = ? AND good = ? AND day = ?", player,
        good, Today(realm));
    return row ? row->Int("count") : 0;
}

void CountPurchase(Realm& realm, AccountId player, std::string_view good) {
    // Account and good are the key, without the day. The first purchase of a new day therefore
    // replaces the old row with a count of 1.
    realm.db.Run("REPLACE INTO premium_purchases VALUES (?, ?, ?, ?)", player, good, Today(realm),
                 BoughtToday(realm, player, good) + 1);
}

/// What its player has not fetched yet; nothing without a card.
std::optional<Row> CardOf(Realm& realm, AccountId player) {
    return realm.db.FirstRow("SELECT * FROM month_cards WHERE account = ? AND days > 0", player);
}

// A card whose days are used up keeps its row but gives 0 here, the same as no card.
int MonthCardDays(Realm& realm, AccountId player) {
    const auto card = CardOf(realm, player);
    return card ? card->Int("days") : 0;
}

/// Once a day while the card lasts.
bool CanClaimMonthCard(Realm& realm, AccountId player) {
    const auto card = CardOf(realm, player);
    return card && card->Text("claimed") != Today(realm);
}

// The row stays when the last day is used, and with it the day of the last reward. A card extended
// later that same day thus cannot be claimed a second time before tomorrow.
void UseUpDayOfMonthCard(Realm& realm, AccountId player) {
    realm.db.Run("UPDATE month_cards SET claimed = ?, days = days - 1 WHERE account = ?",
                 Today(realm), player);
}

/// Refuses where the same costs less at the building itself.
std::string FinishLongestWork(Realm& realm, AccountId player) {
    // Used unchecked: this runs for a good with that very id, which `BuyGood` took from the same
    // table.
    const std::int64_t price = FindById(PremiumRulesOf(realm).goods, "KNB_BUILD")->price;
    std::string refusal = "Không có công trình nào đang xây.";
    EditTown(realm, player, [&](Town& town) {
        // Idle buildings count as ending at the default time, so they lose to those at work. When
        // nothing is being built the search still gives a building, and the check of `work` below
        // ends the matter.
        const auto end = [](const TownBuilding& building) {
            return building.work ? building.work->end : DateTime();
        };
        const auto longest = std::ranges::max_element(town.buildings, {}, end);
        if (longest == town.buildings.end() || !longest->work) {
            return;
        }
        // Rounded up, so 90.2 seconds left are priced as 91.
        const int left = CeilToInt((longest->work->end - town.time).TotalSeconds());
        const int atBuilding = Data::ZarnInstantCost(left, longest->work->seconds);
        // Equal prices go through. With a good at 50 KNB, work that would cost 30 at the building
        // is refused, and work that would cost 50 is finished.
        if (atBuilding < price) {
            refusal = fmt::format("Bấm XONG NGAY ở công trình chỉ tốn {}.",
                                  Written(Money{Currency::knb, atBuilding}));
            return;
        }
        FinishWork(town, *longest);
        refusal.clear();
    });
    return refusal;
}

std::string FinishAllTraining(Realm& realm, AccountId player) {
    return FinishTraining(realm, player) ? "" : "Không có lính nào đang huấn luyện.";
}

std::string AddTowerTime(Realm& realm, AccountId player) {
    Idling(realm, player).AddToken();
    return "";
}

std::string AddMonth(Realm& realm, AccountId player) {
    ExtendMonthCard(realm, player);
    return "";
}

// The ids must match those in the goods table. Deliverers share one signature, and an empty text
// from them means done.
constexpr struct {
    std::string_view good;
    std::string (*deliver)(Realm&, AccountId);
} kServices[] = {{"KNB_BUILD", FinishLongestWork},
                 {"KNB_TRAIN", FinishAllTraining},
                 {"KNB_UYTHAC", AddTowerTime},
                 {"KNB_MONTH", AddMonth}};

/// Half of a cart's worth is gold, and half provisions.
Goods LoadOf(Realm& realm, const PremiumGood& cart) {
    // Multiplied before it is halved: a cart of 50 KNB at 100 gold per KNB holds 2500 gold and
    // 2500 provisions. An odd product loses one half on each side.
    const int half = cart.price * GoldPerGem(realm) / 2;
    return {.gold = half, .elixir = half};
}

// A cart's text is made from its load, so it follows the exchange rate, and its own `desc` is not
// used.
std::string Description(Realm& realm, const PremiumGood& good) {
    if (!good.isCart) {
        constexpr int kHour = 3600;
        const MonthCard& card = PremiumRulesOf(realm).monthCard;
        // The text is a format string from the table. It may leave out any of these names, but an
        // unknown name throws when the shop is shown, and literal braces have to be doubled.
        return fmt::format(
            fmt::runtime(good.desc),
            fmt::arg("tokenHours", realm.tables.Get<TowerRules>("tower").tokenSeconds / kHour),
            fmt::arg("cardDays", card.days), fmt::arg("cardKnb", card.dailyKnb));
    }
    const Goods load = LoadOf(realm, good);
    return fmt::format("{} Vàng và {} Lương vào kho.", Written(load.gold), Written(load.elixir));
}

// All or nothing: if either gold or provisions do not fit, the town stays as it was and the
// refusal stands. With room for 3000 gold and 2000 provisions, a load of 2500 each is turned down.
std::string Unload(Realm& realm, AccountId player, const Goods& load) {
    std::string refusal = "Kho không đủ chỗ cho cả xe hàng.";
    EditTown(realm, player, [&](Town& town) {
        const Goods room = town.Capacity() - town.stock;
        if (room.gold >= load.gold && room.elixir >= load.elixir) {
            town.Grant(load);
            refusal.clear();
        }
    });
    return refusal;
}

struct Delivery {
    std::string refusal;  ///< why it cannot be done now; empty when it is done
    std::string note;     ///< see `NoteOnWaiting`
};

// A cart is recognised before an item, and an item before a service. A good that is none of them
// is refused, so it is not charged.
Delivery Deliver(Realm& realm, AccountId player, const PremiumGood& good) {
    if (good.isCart) {
        return {.refusal = Unload(realm, player, LoadOf(realm, good))};
    }
    if (!good.item.empty()) {
        return {.note = NoteOnWaiting(realm, {GiveNew(realm, player, good.item, Cause::shop)})};
    }
    const auto* service =
        std::ranges::find(kServices, good.id, [](const auto& entry) { return entry.good; });
    return {.refusal = service == std::end(kServices) ? "Món này chưa bán."
                                                      : service->deliver(realm, player)};
}

PremiumResult Refusal(std::string code, std::string message) {
    return {.message = std::move(message), .code = std::move(code)};
}

// Refusals come before the purse is touched. The limit is checked first, then the balance, and
// `Deliver` may still say no.
PremiumResult Buy(Realm& realm, AccountId player, const PremiumGood& good) {
    if (good.dailyLimit > 0 && BoughtToday(realm, player, good.id) >= good.dailyLimit) {
        return Refusal("LIMIT_REACHED", "Hôm nay bạn đã mua hết lượt món này.");
    }
    const Money price = good.Price();
    if (BalanceOf(realm, player, price.currency) < price.amount) {
        return Refusal("NOT_ENOUGH", fmt::format("Bạn không đủ {}.", Written(price)));
    }
    // Delivered before payment, so that a refusal such as full stores needs no refund. This relies
    // on the balance check above.
    Delivery delivery = Deliver(realm, player, good);
    if (!delivery.refusal.empty()) {
        return Refusal("NOT_NOW", std::move(delivery.refusal));
    }
    if (!Take(realm, player, price, Cause::shop)) {
        // The goods are already delivered here, so a failed payment cannot be answered as an
        // ordinary refusal.
        throw std::logic_error("a purse changed between two looks");
    }
    // Counted for goods without a limit too, since `ShopFor` shows how many were bought.
    CountPurchase(realm, player, good.id);
    return {
        .ok = true, .message = fmt::format("Đã mua {}.{}", good.name, delivery.note), .code = "OK"};
}

/// Notes the balance before and after.
template <class Act>
PremiumResult WithBalance(Realm& realm, AccountId player, std::string_view id, const Act& act) {
    // Both balances are in KNB. For a good that is paid in gold they come out equal.
    const std::int64_t before = BalanceOf(realm, player, Currency::knb);
    PremiumResult result = act();
    result.itemId = id;
    result.before = before;
    result.after = BalanceOf(realm, player, Currency::knb);
    return result;
}

/// A card used to end by the calendar. It keeps the days that were left when the server last ran,
/// begun ones included, without the one whose reward has been fetched.
constexpr Sql kCardsCountDays = R"(
    ALTER TABLE month_cards ADD COLUMN days INTEGER NOT NULL DEFAULT 0;
    UPDATE month_cards SET days = max(0, (until - reading + 863999999999) / 864000000000
        - (claimed = date(reading / 10000000 - 62135596800, 'unixepoch', 'localtime')))
        FROM clock;
    ALTER TABLE month_cards DROP COLUMN until;
)";

}  // namespace

// An unknown id is answered inside the wrapper as well, so the refusal carries the id and the
// balances.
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
        // Someone who is not a tester gets the same answer as for an unknown pack.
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
        // `CanClaimMonthCard` is false without a card as well, so this case has to be told apart
        // first to give the right reason.
        if (MonthCardDays(realm, player) == 0) {
            return Refusal("NO_CARD", "Bạn chưa có Thẻ Tháng.");
        }
        if (!CanClaimMonthCard(realm, player)) {
            return Refusal("ALREADY_CLAIMED_TODAY", "Hôm nay bạn đã nhận rồi, mai quay lại nhé.");
        }
        // The amount comes from today's table, so a change there also applies to cards bought
        // earlier.
        const int amount = PremiumRulesOf(realm).monthCard.dailyKnb;
        UseUpDayOfMonthCard(realm, player);
        Give(realm, player, {Currency::knb, amount}, Cause::card);
        return PremiumResult{
            .ok = true, .message = fmt::format("Đã nhận {} KNB hôm nay.", amount), .code = "OK"};
    });
}

// Adds the days to those still left: 5 left and a card of 30 make 35. A card already on record
// keeps its `claimed` day, so buying another does not allow a second reward today.
void ExtendMonthCard(Realm& realm, AccountId player) {
    realm.db.Run(R"(INSERT INTO month_cards VALUES (?1, '', ?2)
                    ON CONFLICT DO UPDATE SET days = days + ?2)",
                 player, PremiumRulesOf(realm).monthCard.days);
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
        // The same condition as in `Buy`, so what is shown as used up is also what would be
        // refused. A limit of 0 never uses up.
        const bool isUsedUp = good.dailyLimit > 0 && bought >= good.dailyLimit;
        // Both prices are passed on. A `gold` above 0 is the one that is charged.
        state.items.push_back({.id = good.id,
                               .name = good.name,
                               .desc = Description(realm, good),
                               .price = good.price,
                               .usable = true,
                               .state = isUsedUp ? "LIMIT_REACHED" : "",
                               .dailyLimit = good.dailyLimit,
                               .boughtToday = bought,
                               .icon = good.icon,
                               .gold = good.gold});
    }
    if (state.devGrant) {
        // The packs are left out for everybody else, in line with `GrantPack`.
        state.packs = rules.packs;
    }
    return state;
}

void AddShopSchema(Realm& realm) {
    PremiumRulesOf(realm);  // a damaged table stops the start
    // No day in the key: a player has at most one row per good, and the table does not grow with
    // the days.
    realm.schema.Add("premium_shop", {R"(CREATE TABLE premium_purchases (
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        good TEXT NOT NULL,
        day TEXT NOT NULL,
        count INTEGER NOT NULL,
        PRIMARY KEY (account, good)
    ))"});
    // The second step needs the table as the first leaves it, with `until` and without `days`, so
    // the first must not be brought up to date. Times there are in ten-millionths of a second,
    // 864000000000 to a day. Adding one less than a day before dividing rounds up: 2.5 days left
    // become 3, or 2 if that day's reward was fetched, as the comparison counts as 1. `max` keeps
    // ended cards at 0.
    realm.schema.Add("month_cards", {R"(CREATE TABLE month_cards (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        until INTEGER NOT NULL,
        claimed TEXT NOT NULL  -- the day of the last reward
    ))",
                                     kCardsCountDays});
}

}  // namespace Orvessa::Keepwright::Server
