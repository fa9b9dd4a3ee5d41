/*
 * Redeems gift codes that are listed in a table. A typed code is looked up, its use is recorded
 * for the account, and then money and items are handed out and named in the answer. The record
 * comes before the payout, and its key decides whether the code was used already.
 */
#include <algorithm>

#include "core/strings.hpp"
#include "server/hero/receipts.hpp"
#include "server/ledger/purse.hpp"
#include "server/shop/shop.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// A row of server/tables/codes.json.
struct GiftCode {
    std::string code;
    int knb = 0;
    int silver = 0;
    std::vector<std::string> items;  ///< keys
};
RECORD(GiftCode, code, knb, silver, items);

const std::vector<GiftCode>& GiftCodes(Realm& realm) {
    return realm.tables.Get<std::vector<GiftCode>>("codes");
}

struct Payout {
    std::string goods;  ///< "100 KNB, Hộ Phù ×2"
    std::string note;   ///< see `NoteOnWaiting`
};

// Hands out the money first, then the items, and collects their names in that order. A currency
// with the amount 0 is neither booked nor named, so a code of 100 KNB without silver lists just
// the KNB and its items.
Payout PayOut(Realm& realm, AccountId player, const GiftCode& gift) {
    std::vector<std::string> parts;
    for (const Money& money : {Money{Currency::knb, gift.knb}, Money{Currency::bac, gift.silver}}) {
        if (money.amount > 0) {
            Give(realm, player, money, Cause::code);
            parts.push_back(Written(money));
        }
    }
    std::vector<Receipt> items;
    for (const std::string& key : gift.items) {
        items.push_back(GiveNew(realm, player, key, Cause::code));
    }
    std::ranges::move(NamesOf(realm, items), std::back_inserter(parts));
    return {Strings::Join(parts, ", "), NoteOnWaiting(realm, items)};
}

}  // namespace

Redemption RedeemGiftCode(Realm& realm, AccountId player, std::string_view typed) {
    const std::vector<GiftCode>& gifts = GiftCodes(realm);
    const auto gift = std::ranges::find_if(gifts, [&](const GiftCode& each) {
        // Spaces around the typed text and the case of its letters do not matter.
        return Strings::EqualsIgnoreCase(each.code, Strings::Trim(typed));
    });
    if (gift == gifts.end()) {
        return {.message = "Mã không đúng hoặc đã hết hạn.", .code = "UNKNOWN"};
    }
    // The primary key of account and code makes a second insert change no row, and 0 means already
    // used. The table's spelling is stored, not the typed one: otherwise "abc" and "ABC" would
    // count as two codes.
    if (realm.db.Run("INSERT OR IGNORE INTO codes_redeemed VALUES (?, ?)", player, gift->code) ==
        0) {
        return {.message = "Bạn đã dùng mã này rồi.", .code = "ALREADY_USED"};
    }
    const Payout paid = PayOut(realm, player, *gift);
    return {.ok = true,
            .message = fmt::format("Nhận được: {}.{}", paid.goods, paid.note),
            .code = "OK",
            .reward = paid.goods,
            .knb = gift->knb};
}

// One row stands for one use of a code by an account. Rows go with their account.
void AddCodeSchema(Realm& realm) {
    GiftCodes(realm);  // a damaged table stops the start
    realm.schema.Add("codes", {R"(CREATE TABLE codes_redeemed (
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        code TEXT NOT NULL,
        PRIMARY KEY (account, code)
    ))"});
}

}  // namespace Orvessa::Keepwright::Server
