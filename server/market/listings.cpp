/*
 * Puts items up for sale at a fixed price and settles what becomes of them. ListItem moves an item
 * into a hold and stores a row under that hold's id; WithdrawListing and BuyListing then find the
 * row through FindListing and give up the hold, to the seller or to the buyer. The row hangs on
 * the hold by a cascading foreign key, so no function here deletes listings itself. The three
 * lookups compare the expiry with the realm's clock, so a listing whose time is up is out of reach
 * even while its row still exists.
 */
#include "server/market/listings.hpp"

#include "core/numbers.hpp"
#include "server/hero/item_name.hpp"
#include "server/market/building.hpp"
#include "server/market/events.hpp"
#include "server/market/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr const char* kGone = "Món này đã bán hoặc hết hạn.";

// Columns are read by name. The currency was stored as text by ListItem through ToString, and a
// text that does not parse makes value() throw instead of producing a listing with a wrong price.
std::vector<Listing> Read(const std::vector<Row>& rows) {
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

OrderResult ListItem(Realm& realm, AccountId seller, std::int64_t itemId,
                     const std::optional<Money>& price) {
    if (!price) {
        return Refused("Giá bán không hợp lệ.");
    }
    const MarketRules& rules = MarketRulesOf(realm);
    const int limit = WholeAt(rules.listings, MarketLevel(realm, seller));
    // ListingsBy leaves out expired listings, so these take up no place here.
    if (Count(ListingsBy(realm, seller)) >= limit) {
        return Refused(fmt::format("Chợ của bạn chỉ bán được {} món một lúc.", limit));
    }
    // The hold comes after the checks of price and number, so a refusal up to here leaves the item
    // where it was. From here on the item lies in the hold, and the hold's id serves as the
    // listing's id.
    const std::optional<HoldId> hold = HoldItem(realm, seller, itemId, Cause::listing);
    if (!hold) {
        return Refused("Món này không bán được: không có trong túi, đang mặc hoặc bị khoá.");
    }
    const OwnedItem item = HeldIn(realm, *hold).item.value();
    const ItemKind& kind = ItemKindOf(realm, item.key);
    const DateTime now = realm.clock.Now();
    // The values go in by position and must follow the column order in AddListingSchema. Both
    // times derive from one reading of the clock, so with listHours at 48 the listing expires
    // exactly 48 hours after it was listed.
    realm.db.Run("INSERT INTO listings VALUES (?, ?, ?, ?, ?, ?, ?, ?)", *hold, seller,
                 CategoryOf(realm, kind), kind.key, Data::ToString(price->currency), price->amount,
                 now, now + TimeSpan{rules.listHours * TimeSpan::kTicksPerHour});
    return Done(fmt::format("Đã đăng bán {} với giá {}.", ItemName(realm, item), Written(*price)));
}

OrderResult WithdrawListing(Realm& realm, AccountId seller, HoldId id) {
    const std::optional<Listing> listing = FindListing(realm, id);
    // Someone else's listing gets the same answer as one that is gone.
    if (!listing || listing->seller != seller) {
        return Refused(kGone);
    }
    Return(realm, id, Cause::withdrawal);
    return Done("Đã gỡ món hàng, đồ về lại túi.");
}

OrderResult BuyListing(Realm& realm, AccountId buyer, HoldId id) {
    const std::optional<Listing> listing = FindListing(realm, id);
    if (!listing) {
        return Refused(kGone);
    }
    if (listing->seller == buyer) {
        return Refused("Đây là món bạn đang bán.");
    }
    const Money& price = listing->price;
    // The buyer's money is set aside before anything changes hands, so a shortage ends the
    // purchase with the listing untouched.
    const std::optional<HoldId> payment = HoldMoney(realm, buyer, price, Cause::sale);
    if (!payment) {
        return Refused(ShortageOf(realm, buyer, price));
    }
    // The name has to be read while the item still lies in the hold; the releases below empty it.
    const std::string name = ItemName(realm, HeldIn(realm, id).item.value());
    const std::int64_t fee = FeeOn(price.amount, MarketRulesOf(realm).feePercent);
    Release(realm, *payment, listing->seller, Cause::sale, fee);
    Release(realm, id, buyer, Cause::sale);
    // The event tells the amount after the fee: with a price of 1000 and a fee of 50 it carries
    // 950, while the buyer's message names the full 1000.
    realm.State<MarketEvents>().sold.Raise(
        realm, {listing->seller, buyer, name, {price.currency, price.amount - fee}});
    return Done(fmt::format("Đã mua {} với giá {}.", name, Written(price)));
}

std::optional<Listing> FindListing(Realm& realm, HoldId id) {
    // The hold is the primary key, so at most one row comes back. The comparison is strict: at the
    // very moment of expiry the listing is no longer found.
    const std::vector<Listing> found = Read(realm.db.Rows(
        "SELECT * FROM listings WHERE hold = ? AND expires > ?", id, realm.clock.Now()));
    return found.empty() ? std::nullopt : std::optional(found.front());
}

std::vector<Listing> ListingsBy(Realm& realm, AccountId seller) {
    return Read(
        realm.db.Rows("SELECT * FROM listings WHERE seller = ? AND expires > ? ORDER BY hold DESC",
                      seller, realm.clock.Now()));
}

std::vector<Listing> ListingsFor(Realm& realm, AccountId buyer, std::string_view category) {
    return Read(realm.db.Rows(
        "SELECT * FROM listings WHERE category = ? AND seller != ? AND expires > ? ORDER BY hold",
        category, buyer, realm.clock.Now()));
}

void AddListingSchema(Realm& realm) {
    // Deleting a hold or the seller's account takes the listing with it. The two indexes serve
    // ListingsFor and ListingsBy.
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
}

}  // namespace Orvessa::Keepwright::Server
