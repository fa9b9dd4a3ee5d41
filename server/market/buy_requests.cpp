/*
 * Lets players ask for a kind of item with the price paid in advance, and lets others fill such
 * requests. Posting puts the money into a hold, and the request's row uses that hold's id as its
 * own key. Cancelling returns the hold to the buyer; filling sends an item to the buyer and then
 * releases the money to the seller, less the fee. Every lookup skips requests whose time is up, so
 * an expired one counts as gone even while its row still exists.
 */
#include "server/market/buy_requests.hpp"

#include "core/numbers.hpp"
#include "server/market/building.hpp"
#include "server/market/events.hpp"
#include "server/market/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr const char* kGone = "Tin cầu mua này không còn nữa.";

// Needs rows joined with holds: buy_requests has no price, so currency and amount come from the
// hold. A currency text that does not parse makes value() throw.
std::vector<BuyRequest> Read(const std::vector<Row>& rows) {
    std::vector<BuyRequest> requests;
    for (const Row& row : rows) {
        requests.push_back(
            {.id = row.Long("hold"),
             .buyer = row.Long("buyer"),
             .itemKey = row.Text("item_key"),
             .price = {Data::ParseEnum<Currency>(row.Text("currency")).value(), row.Long("amount")},
             .posted = row.Time("posted"),
             .expires = row.Time("expires")});
    }
    return requests;
}

// Looks the item up afresh among the owner's movable ones, so an id that is not there gives false.
// The pointer leads into the local hero and must not leave this function.
bool IsOfKind(Realm& realm, AccountId owner, std::int64_t itemId, std::string_view key) {
    Hero hero = LoadHero(realm, owner);
    const OwnedItem* item = FindMovable(hero, itemId);
    return item != nullptr && item->key == key;
}

}  // namespace

// Makes all its checks before touching the money, so a request refused for its kind, price or
// number leaves nothing held.
OrderResult PostBuyRequest(Realm& realm, AccountId buyer, std::string_view itemKey,
                           const std::optional<Money>& price) {
    const ItemKind* kind = FindItemKind(realm, itemKey);
    if (kind == nullptr || !MayChangeHands(kind->key)) {
        return Refused("Không cầu mua được món này.");
    }
    if (!price) {
        return Refused("Giá mua không hợp lệ.");
    }
    const MarketRules& rules = MarketRulesOf(realm);
    const int limit = WholeAt(rules.requests, MarketLevel(realm, buyer));
    // Only unexpired requests count. With a limit of 3, the third is accepted and a fourth
    // refused.
    if (Count(BuyRequestsBy(realm, buyer)) >= limit) {
        return Refused(fmt::format("Chợ của bạn chỉ cầu mua được {} món một lúc.", limit));
    }
    const std::optional<HoldId> deposit = HoldMoney(realm, buyer, *price, Cause::request);
    if (!deposit) {
        return Refused(ShortageOf(realm, buyer, *price));
    }
    const DateTime now = realm.clock.Now();
    // Keyed by the deposit's hold, which ties the request to its money. The time it stays up is
    // the listHours rule, turned into ticks.
    realm.db.Run("INSERT INTO buy_requests VALUES (?, ?, ?, ?, ?)", *deposit, buyer, kind->key, now,
                 now + TimeSpan{rules.listHours * TimeSpan::kTicksPerHour});
    return Done(fmt::format("Đã cầu mua {}, ký gửi {}.", kind->name, Written(*price)));
}

// Someone else's request gets the same answer as one that is gone.
OrderResult CancelBuyRequest(Realm& realm, AccountId buyer, HoldId id) {
    const std::optional<BuyRequest> request = FindBuyRequest(realm, id);
    if (!request || request->buyer != buyer) {
        return Refused(kGone);
    }
    // No row is deleted here: the foreign key drops the request along with its hold. The price for
    // the reply comes from the copy read above.
    Return(realm, id, Cause::refund);
    return Done(fmt::format("Đã huỷ cầu mua, hoàn {}.", Written(request->price)));
}

OrderResult FillBuyRequest(Realm& realm, AccountId seller, HoldId id, std::int64_t itemId) {
    const std::optional<BuyRequest> request = FindBuyRequest(realm, id);
    if (!request) {
        return Refused(kGone);
    }
    if (request->buyer == seller) {
        return Refused("Đây là tin cầu mua của bạn.");
    }
    // Has to pass before HoldOne below, whose value() throws if no hold comes back.
    if (!IsOfKind(realm, seller, itemId, request->itemKey)) {
        return Refused("Bạn không có món mà họ cần.");
    }
    const ItemKind& kind = ItemKindOf(realm, request->itemKey);
    const Money& price = request->price;
    const std::int64_t fee = FeeOn(price.amount, MarketRulesOf(realm).feePercent);
    // The seller bears the fee, as the buyer has deposited the full price: a price of 1000 with a
    // fee of 50 pays out 950.
    const Money received{price.currency, price.amount - fee};
    Release(realm, HoldOne(realm, seller, itemId, Cause::sale).value(), request->buyer,
            Cause::sale);
    Release(realm, id, seller, Cause::sale, fee);
    realm.State<MarketEvents>().filled.Raise(realm, {seller, request->buyer, kind.name, received});
    return Done(fmt::format("Đã bán {}, nhận {}.", kind.name, Written(received)));
}

// The end is exclusive: at the very moment of expires, the request is no longer found.
std::optional<BuyRequest> FindBuyRequest(Realm& realm, HoldId id) {
    const std::vector<BuyRequest> found =
        Read(realm.db.Rows("SELECT * FROM buy_requests JOIN holds ON hold = id WHERE hold = ? AND "
                           "expires > ?",
                           id, realm.clock.Now()));
    return found.empty() ? std::nullopt : std::optional(found.front());
}

std::vector<BuyRequest> BuyRequestsBy(Realm& realm, AccountId buyer) {
    return Read(
        realm.db.Rows("SELECT * FROM buy_requests JOIN holds ON hold = id WHERE buyer = ? "
                      "AND expires > ? ORDER BY hold DESC",
                      buyer, realm.clock.Now()));
}

std::vector<BuyRequest> BuyRequestsOfOthers(Realm& realm, AccountId seller) {
    return Read(
        realm.db.Rows("SELECT * FROM buy_requests JOIN holds ON hold = id WHERE buyer != ? "
                      "AND expires > ? ORDER BY hold DESC",
                      seller, realm.clock.Now()));
}

const OwnedItem* PlainestOf(const Hero& hero, std::string_view itemKey) {
    // Pairs compare plus first and roll only on a tie, so plus 0 with roll 9 goes before plus 1
    // with roll 2.
    const auto worth = [](const OwnedItem& item) { return std::pair(item.plus, item.roll); };
    const OwnedItem* plainest = nullptr;
    for (const OwnedItem& item : hero.items) {
        // The strict comparison keeps the earlier item when two are equal. Worn items are passed
        // over.
        if (item.key == itemKey && !item.worn && MayChangeHands(item.key) &&
            (plainest == nullptr || worth(item) < worth(*plainest))) {
            plainest = &item;
        }
    }
    return plainest;
}

void AddBuyRequestSchema(Realm& realm) {
    realm.schema.Add("buy_requests", {R"(CREATE TABLE buy_requests (
        hold INTEGER PRIMARY KEY REFERENCES holds ON DELETE CASCADE,
        buyer INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        item_key TEXT NOT NULL,
        posted INTEGER NOT NULL,
        expires INTEGER NOT NULL
    );
    CREATE INDEX buy_requests_by_buyer ON buy_requests (buyer))"});
}

}  // namespace Orvessa::Keepwright::Server
