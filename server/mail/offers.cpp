/*
 * Runs price offers from the moment a buyer's money is put on hold until it is paid out or
 * returned. An offer starts open and is closed once, by acceptance, refusal, withdrawal, expiry or
 * cancellation, and SetStatus clears its hold in the same statement. The stored item is a snapshot
 * of what the seller showed, and it is compared with the seller's belongings whenever these
 * change. Apart from the refunds for a deleted seller, each step also sends the other party a
 * letter that carries the offer's id.
 */
#include "server/mail/offers.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "server/accounts/account.hpp"
#include "server/ads/ads.hpp"
#include "server/frame/realm.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/receipts.hpp"
#include "server/ledger/holds.hpp"
#include "server/mail/messages.hpp"
#include "server/market/partners.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// One answer for an offer that is unknown, closed, past its time or somebody else's, so the player
// doesn't learn which.
constexpr const char* kGone = "Lời trả giá này không còn nữa.";

Offer Read(const Row& row) {
    return {.id = row.Long("id"),
            .buyer = row.Long("buyer"),
            .seller = row.Long("seller"),
            .item = Data::FromJson<OwnedItem>(row.Text("item")),
            .price = {Data::ParseEnum<Currency>(row.Text("currency")).value(), row.Long("price")},
            .hold = row.Long("hold"),
            .status = static_cast<OfferStatus>(row.Int("status")),
            .made = row.Time("made"),
            .expires = row.Time("expires")};
}

std::vector<Offer> ReadAll(const std::vector<Row>& rows) {
    std::vector<Offer> offers;
    std::ranges::transform(rows, std::back_inserter(offers), Read);
    return offers;
}

// Includes offers past their time that ExpireOffers has not closed yet. The rows are all read
// before the list is returned, so callers can close offers while they loop over it.
std::vector<Offer> OpenOffersTo(Realm& realm, AccountId seller) {
    return ReadAll(realm.db.Rows("SELECT * FROM offers WHERE seller = ? AND status = ?", seller,
                                 OfferStatus::open));
}

// Clears the hold in the row but not in `offer`. Refund and AcceptOffer rely on that, as they
// still need the number to move the money afterwards.
void SetStatus(Realm& realm, const Offer& offer, OfferStatus status) {
    realm.db.Run("UPDATE offers SET status = ?, hold = NULL WHERE id = ?", status, offer.id);
}

void Refund(Realm& realm, const Offer& offer, OfferStatus status) {
    // Closed before the money moves, so a search for open offers made during the return no longer
    // finds this one.
    SetStatus(realm, offer, status);
    TellingOwners(realm, [&] { Return(realm, offer.hold, Cause::refund); });
}

/// The buyer gets the money back, and the other party hears why.
void CallOff(Realm& realm, const Offer& offer, OfferStatus status, AccountId by,
             std::string_view why) {
    Refund(realm, offer, status);
    // `by` appears as the sender and the other side receives the letter, so whoever should hear
    // the news must not be passed as `by`.
    SendMessage(realm, {.sender = by,
                        .receiver = offer.PartnerOf(by),
                        .kind = MessageKind::system,
                        .text = fmt::format("{}: {}.", ItemName(realm, offer.item), why),
                        .offer = offer.id});
}

/// Only while it is open. One past its time waits for its refund.
std::optional<Offer> OpenOffer(Realm& realm, std::int64_t id) {
    std::optional<Offer> offer = FindOffer(realm, id);
    // An offer that expires exactly now is already refused, which matches the `expires <= ?` of
    // ExpireOffers: at any moment an open offer is either answerable or due for its refund.
    return offer && offer->status == OfferStatus::open && offer->expires > realm.clock.Now()
               ? offer
               : std::nullopt;
}

bool HasOpenOfferFor(Realm& realm, AccountId buyer, AccountId seller, std::int64_t itemId) {
    return std::ranges::any_of(OpenOffersTo(realm, seller), [&](const Offer& offer) {
        return offer.buyer == buyer && offer.item.id == itemId;
    });
}

// Offers past their time count until ExpireOffers closes them, as their money is still on hold.
int CountOpenOffersBy(Realm& realm, AccountId buyer) {
    return Count(realm.db.Rows("SELECT 1 FROM offers WHERE buyer = ? AND status = ?", buyer,
                               OfferStatus::open));
}

/// Gives its id.
std::int64_t Store(Realm& realm, AccountId buyer, AccountId seller, const OwnedItem& item,
                   const Money& price, HoldId hold) {
    // The clock is read once, so the two times differ by exactly the life of the offer: with
    // `offerHours` at 24, one made at 10:00 expires at 10:00 the next day. The end is stored, so a
    // later change of the table leaves existing offers alone.
    const DateTime now = realm.clock.Now();
    const TimeSpan life{MailRulesOf(realm).offerHours * TimeSpan::kTicksPerHour};
    return realm.db.Insert(
        R"(INSERT INTO offers (buyer, seller, item, currency, price, hold, status, made, expires)
           VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?))",
        buyer, seller, Data::ToJson(item), Data::ToString(price.currency), price.amount, hold,
        OfferStatus::open, now, now + life);
}

/// A deleted seller's buyers get their money back.
void RefundBuyersOf(Realm& realm, AccountId seller) {
    // Must run before the account's row is deleted. The offers go with it by ON DELETE CASCADE,
    // and with them the hold numbers needed to return the money.
    for (const Offer& offer : OpenOffersTo(realm, seller)) {
        Refund(realm, offer, OfferStatus::cancelled);
    }
}

/// The item as ads and letters of the seller show it to the buyer.
std::vector<OwnedItem> ShownTo(Realm& realm, AccountId buyer, AccountId seller,
                               std::int64_t itemId) {
    std::vector<OwnedItem> shown;
    for (const Ad& ad : AdsBy(realm, seller)) {
        if (ad.item) {
            shown.push_back(*ad.item);
        }
    }
    // MessagesBetween gives the latest 20 letters of both players, so an item shown in an older
    // one no longer counts unless an ad still shows it. The check of the sender leaves out items
    // that the buyer has told the seller about.
    for (const Message& message : MessagesBetween(realm, buyer, seller)) {
        if (message.item && message.sender == seller) {
            shown.push_back(*message.item);
        }
    }
    // Several entries can remain for one id, as an ad and a letter may have copied the item in
    // different states.
    std::erase_if(shown, [=](const OwnedItem& item) { return item.id != itemId; });
    return shown;
}

/// Cancels the offers for what the player no longer has.
void ReviewOffers(Realm& realm, AccountId seller) {
    for (const Offer& offer : OpenOffersTo(realm, seller)) {
        if (!StillHas(realm, seller, offer.item)) {
            CallOff(realm, offer, OfferStatus::cancelled, seller,
                    "món không còn như trước, tiền đã hoàn");
        }
    }
}

}  // namespace

// The checks come first and the hold last, so a refusal leaves no money on hold and no row behind.
OrderResult MakeOffer(Realm& realm, AccountId buyer, AccountId seller, std::int64_t itemId,
                      const std::optional<Money>& price) {
    if (buyer == seller || !FindAccount(realm, seller) || !price) {
        return Refused("Lời trả giá không hợp lệ.");
    }
    Hero owner = LoadHero(realm, seller);
    if (FindMovable(owner, itemId) == nullptr) {
        return Refused("Người bán không còn món này.");
    }
    std::vector<OwnedItem> shown = ShownTo(realm, buyer, seller, itemId);
    if (shown.empty()) {
        return Refused("Tin rao này không còn nữa.");
    }
    // Copies that no longer match the seller's belongings are dropped, and the largest remaining
    // stack is chosen. If copies with stacks of 10 and 5 both pass, the offer is for 10; if just
    // the 5 passes, it is for 5. With nothing left, `max_element` returns the end, which has to be
    // tested before `item` is used.
    std::erase_if(shown, [&](const OwnedItem& item) { return !StillHas(realm, seller, item); });
    const auto item = std::ranges::max_element(shown, {}, &OwnedItem::stack);
    if (item == shown.end()) {
        return Refused("Món này không còn như khi được rao.");
    }
    if (HasOpenOfferFor(realm, buyer, seller, itemId)) {
        return Refused("Bạn đã trả giá món này rồi. Muốn đổi giá, hãy HUỶ lời trả giá cũ.");
    }
    if (HasFullMailbox(realm, seller, buyer)) {
        return Refused(kMailboxIsFull);
    }
    const int most = MailRulesOf(realm).mostOpenOffers;
    // With a limit of 5, the fifth offer still goes through and the sixth is refused.
    if (CountOpenOffersBy(realm, buyer) >= most) {
        return Refused(fmt::format("Bạn đang có {} lời trả giá chờ trả lời.", most));
    }
    const std::optional<HoldId> hold = HoldMoney(realm, buyer, *price, Cause::offer);
    if (!hold) {
        return Refused(ShortageOf(realm, buyer, *price));
    }
    const std::string name = ItemName(realm, *item);
    // Store runs while the message is being built, so the row exists before the letter that refers
    // to it is written.
    SendMessage(realm, {.sender = buyer,
                        .receiver = seller,
                        .kind = MessageKind::offer,
                        .text = fmt::format("Trả giá {}: {}.", name, Written(*price)),
                        .offer = Store(realm, buyer, seller, *item, *price, *hold)});
    return Done(fmt::format("Đã gửi lời trả giá, ký gửi {}.", Written(*price)));
}

// The item isn't compared with the seller's belongings again here; that rests on ReviewOffers
// having cancelled offers that no longer fit.
OrderResult AcceptOffer(Realm& realm, AccountId seller, std::int64_t id) {
    const std::optional<Offer> offer = OpenOffer(realm, id);
    if (!offer || offer->seller != seller) {
        return Refused(kGone);
    }
    const Money& price = offer->price;
    // The fee comes out of the seller's side. If it is 50 on a price of 1000, the buyer still pays
    // the 1000 on hold and the seller is told of 950.
    const std::int64_t fee =
        FeeOn(price.amount, FeePercentBetween(realm, offer->buyer, offer->seller));
    const OwnedItem& item = offer->item;
    const std::string name = ItemName(realm, item);
    const std::string agreement = fmt::format("Đồng ý bán {} với giá {}.", name, Written(price));
    // Room is checked before the item moves, because afterwards the item itself would take up the
    // space. The result goes into the buyer's text alone, so the seller doesn't read a note about
    // the buyer's full bags.
    const Receipt delivered{item, !LoadHero(realm, offer->buyer).HasRoomFor(item)};
    // No longer open, it is not cancelled for the item that now leaves. Others are, and their
    // letters come after the one that says why.
    SetStatus(realm, *offer, OfferStatus::accepted);
    SendMessage(realm, {.sender = seller,
                        .receiver = offer->buyer,
                        .kind = MessageKind::system,
                        .text = agreement,
                        .textToReceiver = agreement + NoteOnWaiting(realm, {delivered}),
                        .offer = offer->id});
    constexpr int kNoFee = 0;
    // The item passes through a hold of its own on the way to the buyer. No fee is taken on it, as
    // the fee is charged on the money below.
    ReleaseBundle(realm, HoldBundle(realm, seller, {.items = {item}}, Cause::offer), offer->buyer,
                  Cause::offer, kNoFee);
    // Uses the hold number read at the start, since the row has already lost it.
    Release(realm, offer->hold, seller, Cause::offer, fee);
    return Done(fmt::format("Đã bán {}, nhận {}.", name,
                            Written(Money{price.currency, price.amount - fee})));
}

OrderResult DeclineOffer(Realm& realm, AccountId seller, std::int64_t id) {
    const std::optional<Offer> offer = OpenOffer(realm, id);
    if (!offer || offer->seller != seller) {
        return Refused(kGone);
    }
    CallOff(realm, *offer, OfferStatus::rejected, seller, "từ chối giá này, tiền đã hoàn");
    return Done("Đã từ chối.");
}

// Mirrors DeclineOffer for the other side: the buyer must match, and the seller gets the letter.
// Its text says nothing of money, which goes back to the buyer.
OrderResult WithdrawOffer(Realm& realm, AccountId buyer, std::int64_t id) {
    const std::optional<Offer> offer = OpenOffer(realm, id);
    if (!offer || offer->buyer != buyer) {
        return Refused(kGone);
    }
    CallOff(realm, *offer, OfferStatus::cancelled, buyer, "rút lại lời trả giá");
    return Done(fmt::format("Đã rút lời trả giá, hoàn {}.", Written(offer->price)));
}

// Finds offers in any state and for any asker, so callers must check the status and the parties
// themselves.
std::optional<Offer> FindOffer(Realm& realm, std::int64_t id) {
    const auto row = realm.db.FirstRow("SELECT * FROM offers WHERE id = ?", id);
    return row ? std::optional(Read(*row)) : std::nullopt;
}

std::vector<Offer> OffersOf(Realm& realm, AccountId player) {
    // `status != ?2` is 0 for open offers and 1 for the others, which sorts the open ones to the
    // top. The limit of 100 therefore cuts off old closed offers first.
    return ReadAll(realm.db.Rows(R"(SELECT * FROM offers WHERE buyer = ?1 OR seller = ?1
                                    ORDER BY status != ?2, id DESC LIMIT 100)",
                                 player, OfferStatus::open));
}

void ExpireOffers(Realm& realm) {
    // Closes at most 20 in one call. The others keep their money on hold until a later call, but
    // OpenOffer already refuses to act on them. The seller is given as the sender, so the buyer is
    // the one who hears of it.
    for (const Offer& offer :
         ReadAll(realm.db.Rows("SELECT * FROM offers WHERE status = ? AND expires <= ? LIMIT 20",
                               OfferStatus::open, realm.clock.Now()))) {
        CallOff(realm, offer, OfferStatus::expired, offer.seller, "hết hạn trả giá, tiền đã hoàn");
    }
}

void InstallOffers(Realm& realm) {
    // `hold` may be NULL because closing an offer clears it. `status` is stored as a number, so
    // the order of OfferStatus must not change under existing rows.
    realm.schema.Add("offers", {R"(CREATE TABLE offers (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        buyer INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        seller INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        item TEXT NOT NULL,
        currency TEXT NOT NULL,
        price INTEGER NOT NULL,
        hold INTEGER,
        status INTEGER NOT NULL,
        made INTEGER NOT NULL,
        expires INTEGER NOT NULL
    );
    CREATE INDEX offers_by_seller ON offers (seller, status);
    CREATE INDEX offers_by_buyer ON offers (buyer);)"});
    // An open one still holds its buyer's money.
    KeepForAMonth(realm, R"(DELETE FROM offers WHERE made < ? AND hold IS NULL
        AND id IN (SELECT id FROM offers ORDER BY id LIMIT ?))");
    // These two hooks keep offers in step with changes made elsewhere: the first when a player's
    // belongings change, the second when an account is about to go.
    realm.State<HeroEvents>().belongingsChanged.Add(ReviewOffers);
    realm.State<AccountEvents>().deleting.Add(RefundBuyersOf);
}

}  // namespace Orvessa::Keepwright::Server
