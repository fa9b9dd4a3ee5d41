/*
 * Runs the market's two kinds of deal: items listed at a fixed price, and requests for a kind of
 * item with the price deposited. In both, what is offered lies in a hold whose id is the key of
 * the deal's row, so nobody can sell or spend it twice. Closing a deal releases the holds to the
 * other side, takes the fee from the seller's share and raises a MarketEvents event. Lookups skip
 * whatever has expired, and EndExpired later gives it back to its owner.
 */
#include "server/market/deals.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/receipts.hpp"
#include "server/market/rules.hpp"

namespace Orvessa::Keepwright::Server {

// ---- Listings

namespace {

constexpr const char* kListingGone = "Món này đã bán hoặc hết hạn.";

// Unlike a request, a listing stores its own price, because its hold contains the item and not
// money. No join with holds is needed.
std::vector<Listing> ReadListings(const std::vector<Row>& rows) {
    std::vector<Listing> listings;
    for (const Row& row : rows) {
        listings.push_back(
            {.id = row.Long("hold"),
             .seller = row.Long("seller"),
             .category = row.Text("category"),
             .itemKey = row.Text("item_key"),
             .price = {Data::ParseEnum<Currency>(row.Text("currency")).value(), row.Long("price")},
             .listed = row.Time("listed"),
             .expires = row.Time("expires")});
    }
    return listings;
}

}  // namespace

// Refuses a missing price or a full market before it takes the item, so those refusals leave the
// bag untouched.
OrderResult ListItem(Realm& realm, AccountId seller, std::int64_t itemId,
                     const std::optional<Money>& price) {
    if (!price) {
        return Refused("Giá bán không hợp lệ.");
    }
    const MarketRules& rules = MarketRulesOf(realm);
    // Level 0, no market building, counts as level 1 for this limit.
    const int limit = MostListings(realm, std::max(1, MarketLevel(realm, seller)));
    if (Count(ListingsBy(realm, seller)) >= limit) {
        return Refused(fmt::format("Chợ của bạn chỉ bán được {} món một lúc.", limit));
    }
    const std::optional<HoldId> hold = HoldItem(realm, seller, itemId, Cause::listing);
    if (!hold) {
        return Refused("Món này không bán được: không có trong túi, đang mặc hoặc bị khoá.");
    }
    // Read back from the hold, where the item now lies. The reply names this very piece, while the
    // row stores only its kind and category.
    const OwnedItem item = HeldIn(realm, *hold).item.value();
    const ItemKind& kind = ItemKindOf(realm, item.key);
    const DateTime now = realm.clock.Now();
    realm.db.Run("INSERT INTO listings VALUES (?, ?, ?, ?, ?, ?, ?, ?)", *hold, seller,
                 CategoryOf(realm, kind), kind.key, Data::ToString(price->currency), price->amount,
                 now, now + TimeSpan{rules.listHours * TimeSpan::kTicksPerHour});
    return Done(fmt::format("Đã đăng bán {} với giá {}.", ItemName(realm, item), Written(*price)));
}

// A listing of another player is answered like one that is gone.
OrderResult WithdrawListing(Realm& realm, AccountId seller, HoldId id) {
    const std::optional<Listing> listing = FindListing(realm, id);
    if (!listing || listing->seller != seller) {
        return Refused(kListingGone);
    }
    // Return hands back a receipt, and the note made from it decides the reply: only with an empty
    // note does the text say that the item is back in the bag.
    const std::string note = NoteOnWaiting(realm, {Return(realm, id, Cause::withdrawal).value()});
    return Done(note.empty() ? "Đã gỡ món hàng, đồ về lại túi." : "Đã gỡ món hàng." + note);
}

// Takes the buyer's money into a hold first. If that fails, the listing has not been touched and
// stays on sale.
OrderResult BuyListing(Realm& realm, AccountId buyer, HoldId id) {
    const std::optional<Listing> listing = FindListing(realm, id);
    if (!listing) {
        return Refused(kListingGone);
    }
    if (listing->seller == buyer) {
        return Refused("Đây là món bạn đang bán.");
    }
    const Money& price = listing->price;
    const std::optional<HoldId> payment = HoldMoney(realm, buyer, price, Cause::sale);
    if (!payment) {
        return Refused(ShortageOf(realm, buyer, price));
    }
    // Must come before the item's release below, since the name is read from the hold that the
    // release empties.
    const std::string name = ItemName(realm, HeldIn(realm, id).item.value());
    const std::int64_t fee = FeeOn(price.amount, MarketRulesOf(realm).feePercent);
    // The buyer pays the full price and the fee comes off the seller's share: 1000 with a fee of
    // 50 brings the seller 950, the sum the event reports.
    Release(realm, *payment, listing->seller, Cause::sale, fee);
    const std::string note = NoteOnWaiting(realm, {Release(realm, id, buyer, Cause::sale).value()});
    // Carries no note, as the buyer is the one who called and reads it in the reply.
    realm.State<MarketEvents>().sold.Raise(
        realm, {listing->seller, buyer, name, {price.currency, price.amount - fee}});
    return Done(fmt::format("Đã mua {} với giá {}.{}", name, Written(price), note));
}

std::optional<Listing> FindListing(Realm& realm, HoldId id) {
    const std::vector<Listing> found = ReadListings(realm.db.Rows(
        "SELECT * FROM listings WHERE hold = ? AND expires > ?", id, realm.clock.Now()));
    return found.empty() ? std::nullopt : std::optional(found.front());
}

std::vector<Listing> ListingsBy(Realm& realm, AccountId seller) {
    return ReadListings(
        realm.db.Rows("SELECT * FROM listings WHERE seller = ? AND expires > ? ORDER BY hold DESC",
                      seller, realm.clock.Now()));
}

// Orders by rising hold id, the reverse of ListingsBy, and leaves out the buyer's own goods.
std::vector<Listing> ListingsFor(Realm& realm, AccountId buyer, std::string_view category) {
    return ReadListings(realm.db.Rows(
        "SELECT * FROM listings WHERE category = ? AND seller != ? AND expires > ? ORDER BY hold",
        category, buyer, realm.clock.Now()));
}

// ---- Buy requests

namespace {

constexpr const char* kRequestGone = "Tin cầu mua này không còn nữa.";

// Expects rows joined with holds, which supply the currency and amount that the request's table
// lacks.
std::vector<BuyRequest> ReadRequests(const std::vector<Row>& rows) {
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

/// A request pays for a plain piece.
bool Meets(const OwnedItem& item, std::string_view key) {
    return item.key == key && !item.IsForged();
}

// False for an item that is not among the owner's movable ones, and for a forged one even when the
// kind is right.
bool MayFill(Realm& realm, AccountId owner, std::int64_t itemId, std::string_view key) {
    Hero hero = LoadHero(realm, owner);
    const OwnedItem* item = FindMovable(hero, itemId);
    return item != nullptr && Meets(*item, key);
}

}  // namespace

// The deposit is the last thing that can be refused, so no refusal leaves money held without a
// request.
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
    // The limit grows out of the buyer's market level through the requests rule. Here level 0 is
    // passed on as it is, not raised to 1 as for listings.
    const int limit = WholeAt(rules.requests, MarketLevel(realm, buyer));
    if (Count(BuyRequestsBy(realm, buyer)) >= limit) {
        return Refused(fmt::format("Chợ của bạn chỉ cầu mua được {} món một lúc.", limit));
    }
    const std::optional<HoldId> deposit = HoldMoney(realm, buyer, *price, Cause::request);
    if (!deposit) {
        return Refused(ShortageOf(realm, buyer, *price));
    }
    const DateTime now = realm.clock.Now();
    // The columns have no names here, so the values must follow the order in AddDealSchema.
    // Requests stay up for the same listHours as listings.
    realm.db.Run("INSERT INTO buy_requests VALUES (?, ?, ?, ?, ?)", *deposit, buyer, kind->key, now,
                 now + TimeSpan{rules.listHours * TimeSpan::kTicksPerHour});
    return Done(fmt::format("Đã cầu mua {}, ký gửi {}.", kind->name, Written(*price)));
}

// Reads the request before giving the deposit back, because the reply still needs its price
// afterwards.
OrderResult CancelBuyRequest(Realm& realm, AccountId buyer, HoldId id) {
    const std::optional<BuyRequest> request = FindBuyRequest(realm, id);
    if (!request || request->buyer != buyer) {
        return Refused(kRequestGone);
    }
    Return(realm, id, Cause::refund);
    return Done(fmt::format("Đã huỷ cầu mua, hoàn {}.", Written(request->price)));
}

// The item goes to the buyer first and the deposit to the seller second. Both ids and the price
// come from the local copy of the request, which outlasts its row.
OrderResult FillBuyRequest(Realm& realm, AccountId seller, HoldId id, std::int64_t itemId) {
    const std::optional<BuyRequest> request = FindBuyRequest(realm, id);
    if (!request) {
        return Refused(kRequestGone);
    }
    if (request->buyer == seller) {
        return Refused("Đây là tin cầu mua của bạn.");
    }
    if (!MayFill(realm, seller, itemId, request->itemKey)) {
        return Refused("Bạn không có món mà họ cần.");
    }
    const ItemKind& kind = ItemKindOf(realm, request->itemKey);
    const Money& price = request->price;
    const std::int64_t fee = FeeOn(price.amount, MarketRulesOf(realm).feePercent);
    const Money received{price.currency, price.amount - fee};
    // MayFill has just found the item movable, which HoldOne relies on here: without a hold,
    // value() throws. The receipt is kept for the buyer's note.
    const Receipt delivered = Release(realm, HoldOne(realm, seller, itemId, Cause::sale).value(),
                                      request->buyer, Cause::sale)
                                  .value();
    Release(realm, id, seller, Cause::sale, fee);
    // The buyer did not make this call and sees no reply, so the note on their bag travels with
    // the event.
    realm.State<MarketEvents>().filled.Raise(
        realm, {seller, request->buyer, kind.name, received, NoteOnWaiting(realm, {delivered})});
    return Done(fmt::format("Đã bán {}, nhận {}.", kind.name, Written(received)));
}

// Uses expires > now where EndExpired uses expires <= now, so a request is either live or due for
// return, with no moment in between.
std::optional<BuyRequest> FindBuyRequest(Realm& realm, HoldId id) {
    const std::vector<BuyRequest> found = ReadRequests(
        realm.db.Rows("SELECT * FROM buy_requests JOIN holds ON hold = id WHERE hold = ? AND "
                      "expires > ?",
                      id, realm.clock.Now()));
    return found.empty() ? std::nullopt : std::optional(found.front());
}

std::vector<BuyRequest> BuyRequestsBy(Realm& realm, AccountId buyer) {
    return ReadRequests(
        realm.db.Rows("SELECT * FROM buy_requests JOIN holds ON hold = id WHERE buyer = ? "
                      "AND expires > ? ORDER BY hold DESC",
                      buyer, realm.clock.Now()));
}

std::vector<BuyRequest> BuyRequestsOfOthers(Realm& realm, AccountId seller) {
    return ReadRequests(
        realm.db.Rows("SELECT * FROM buy_requests JOIN holds ON hold = id WHERE buyer != ? "
                      "AND expires > ? ORDER BY hold DESC",
                      seller, realm.clock.Now()));
}

// Forged pieces are out already, so roll alone decides: of rolls 7, 3 and 3 the first 3 is taken.
// The pointer leads into hero.items and holds only as long as they stay unchanged.
const OwnedItem* PlainestOf(const Hero& hero, std::string_view itemKey) {
    const OwnedItem* plainest = nullptr;
    for (const OwnedItem& item : hero.items) {
        if (Meets(item, itemKey) && !item.worn && MayChangeHands(item.key) &&
            (plainest == nullptr || item.roll < plainest->roll)) {
            plainest = &item;
        }
    }
    return plainest;
}

// ---- Both

namespace {

// The rows were all read beforehand, so returning a hold, which drops its deal's row, does not
// disturb the loop.
void ReturnAll(Realm& realm, const std::vector<Row>& expired, Cause cause) {
    for (const Row& row : expired) {
        Return(realm, row.Long("hold"), cause);
    }
}

}  // namespace

// Deleting a hold or an account deletes the deals that refer to it. As the hold is the primary
// key, it can back one listing and one request at most.
void AddDealSchema(Realm& realm) {
    realm.schema.Add("listings", {R"(CREATE TABLE listings (
        hold INTEGER PRIMARY KEY REFERENCES holds ON DELETE CASCADE,
        seller INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        category TEXT NOT NULL,
        item_key TEXT NOT NULL,
        currency TEXT NOT NULL,
        price INTEGER NOT NULL,
        listed INTEGER NOT NULL,
        expires INTEGER NOT NULL
    );
    CREATE INDEX listings_by_category ON listings (category);
    CREATE INDEX listings_by_seller ON listings (seller))"});
    realm.schema.Add("buy_requests", {R"(CREATE TABLE buy_requests (
        hold INTEGER PRIMARY KEY REFERENCES holds ON DELETE CASCADE,
        buyer INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        item_key TEXT NOT NULL,
        posted INTEGER NOT NULL,
        expires INTEGER NOT NULL
    );
    CREATE INDEX buy_requests_by_buyer ON buy_requests (buyer))"});
}

// Gives back at most 20 listings and 20 requests per call, which bounds the work of one call. With
// 45 expired listings, the third call finishes; until then the lookups already hide the rest.
void EndExpired(Realm& realm) {
    const DateTime now = realm.clock.Now();
    ReturnAll(realm, realm.db.Rows("SELECT hold FROM listings WHERE expires <= ? LIMIT 20", now),
              Cause::withdrawal);
    ReturnAll(realm,
              realm.db.Rows("SELECT hold FROM buy_requests WHERE expires <= ? LIMIT 20", now),
              Cause::refund);
}

}  // namespace Orvessa::Keepwright::Server
