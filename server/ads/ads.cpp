/*
 * Takes orders to post, delete and watch, and keeps ads in the database until they are deleted,
 * expire or lose their item. A post goes from parsing through the checks and the fee to Store,
 * then to AnnounceAd with its id and times filled in. The times of a player's last ads are kept in
 * ad_times, apart from the ads, so deleting an ad does not shorten the wait for the next. Queries
 * that list ads leave out expired rows themselves and do not depend on ExpireAds having run.
 */
#include "server/ads/ads.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "server/ads/board.hpp"
#include "server/battle/testers.hpp"
#include "server/ledger/holds.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// What an ad is about.
struct Subject {
    AdKind kind = AdKind::ban;
    std::string itemKey;
    std::optional<OwnedItem> item;
};

// Reads "ban:123" as kind ban and item id 123 among the player's own items, and a mua target as an
// item key that must exist and be allowed to change hands. An unknown kind passes neither test and
// gives nothing.
std::optional<Subject> SubjectIn(Realm& realm, AccountId account, std::string_view target) {
    const auto [kindName, what] = CutAtColon(target);
    const auto kind = Data::ParseEnum<AdKind>(kindName);
    if (kind == AdKind::mua && MayChangeHands(what) && FindItemKind(realm, what) != nullptr) {
        return Subject{*kind, std::string(what)};
    }
    Hero hero = LoadHero(realm, account);
    const OwnedItem* item = FindMovable(hero, IdIn(what));
    if (kind == AdKind::ban && item != nullptr) {
        // The item is copied, as the hero it was found in ends with this call.
        return Subject{*kind, item->key, *item};
    }
    return std::nullopt;
}

// The kind is stored as a number, so reordering AdKind would change what saved rows mean. The
// currency is stored by name, and an unknown one makes value() throw.
std::vector<Ad> Read(const std::vector<Row>& rows) {
    std::vector<Ad> ads;
    for (const Row& row : rows) {
        Ad& ad = ads.emplace_back(Ad{
            .id = row.Long("id"),
            .account = row.Long("account"),
            .kind = static_cast<AdKind>(row.Int("kind")),
            .itemKey = row.Text("item_key"),
            .price = {Data::ParseEnum<Currency>(row.Text("currency")).value(), row.Long("price")},
            .phrase = row.Int("phrase"),
            .featured = row.Int("featured") != 0,
            .posted = row.Time("posted"),
            .expires = row.Time("expires")});
        if (!row.IsNull("item")) {
            ad.item = Data::FromJson<OwnedItem>(row.Text("item"));
        }
    }
    return ads;
}

/// Gives it its id and its times.
void Store(Realm& realm, Ad& ad) {
    const TimeSpan life{AdRulesOf(realm).lifeMinutes * TimeSpan::kTicksPerMinute};
    ad.posted = realm.clock.Now();
    ad.expires = ad.posted + life;
    const std::optional<std::string> item =
        ad.item ? std::optional(Data::ToJson(*ad.item)) : std::nullopt;
    ad.id = realm.db.Insert(
        R"(INSERT INTO ads (account, kind, item_key, item, currency, price, phrase, featured, posted,
                            expires)
           VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?))",
        ad.account, ad.kind, ad.itemKey, item, Data::ToString(ad.price.currency), ad.price.amount,
        ad.phrase, ad.featured, ad.posted, ad.expires);
    // One row per account: a later ad overwrites posted, while featured keeps its old time because
    // the conflict clause does not name it.
    realm.db.Run(R"(INSERT INTO ad_times (account, posted) VALUES (?, ?)
                    ON CONFLICT (account) DO UPDATE SET posted = excluded.posted)",
                 ad.account, ad.posted);
    // Must come after the upsert, which makes sure there is a row and has just put this ad's time
    // into posted.
    if (ad.featured) {
        realm.db.Run("UPDATE ad_times SET featured = posted WHERE account = ?", ad.account);
    }
}

// Rounds up, so 0 means the wait is truly over: with a cooldown of 60 and 12.3 seconds passed,
// 47.7 becomes 48; after 75 seconds, -15 becomes 0.
int SecondsLeft(Realm& realm, DateTime since, int cooldownSeconds) {
    const double passed = (realm.clock.Now() - since).TotalSeconds();
    return std::max(0, CeilToInt(cooldownSeconds - passed));
}

/// Why that player cannot post another ad now, or nothing.
std::string Hindrance(Realm& realm, AccountId account, bool featured) {
    if (featured && !IsTester(realm, account)) {
        return "Chỉ tài khoản thử nghiệm mới đăng được tin nổi bật.";
    }
    if (const int seconds = SecondsToNextAd(realm, account); seconds > 0) {
        constexpr int kMinute = 60;
        return fmt::format("Mỗi người 1 tin / {} phút. Chờ thêm {} giây.",
                           AdRulesOf(realm).cooldownSeconds / kMinute, seconds);
    }
    const int seconds = featured ? SecondsToNextFeaturedAd(realm, account) : 0;
    return seconds > 0 ? fmt::format("Tin nổi bật phải chờ thêm {} giây.", seconds) : "";
}

}  // namespace

const AdRules& AdRulesOf(Realm& realm) {
    return realm.tables.Get<AdRules>("ads");
}

// Finds an expired ad too, as long as its row has not been swept away.
std::optional<Ad> FindAd(Realm& realm, std::int64_t id) {
    const std::vector<Ad> found = Read(realm.db.Rows("SELECT * FROM ads WHERE id = ?", id));
    return found.empty() ? std::nullopt : std::optional(found.front());
}

std::vector<Ad> DrawAdsOfPeople(Realm& realm, DateTime postedBy, int most) {
    return Read(realm.db.Rows(R"(
        SELECT * FROM ads WHERE posted <= ? AND expires > ?
            AND account NOT IN (SELECT account FROM bots)
        ORDER BY random() LIMIT ?)",
                              postedBy, realm.clock.Now(), most));
}

std::vector<Ad> AdsBy(Realm& realm, AccountId account) {
    return Read(
        realm.db.Rows("SELECT * FROM ads WHERE account = ? AND expires > ? ORDER BY id DESC",
                      account, realm.clock.Now()));
}

int SecondsToNextAd(Realm& realm, AccountId account) {
    const auto row = realm.db.FirstRow("SELECT posted FROM ad_times WHERE account = ?", account);
    return row ? SecondsLeft(realm, row->Time("posted"), AdRulesOf(realm).cooldownSeconds) : 0;
}

// A player who has posted only plain ads has a row whose featured is null. The query skips it, so
// the wait is 0, as for one who never posted.
int SecondsToNextFeaturedAd(Realm& realm, AccountId account) {
    const auto row = realm.db.FirstRow(
        "SELECT featured FROM ad_times WHERE account = ? AND featured IS NOT NULL", account);
    return row ? SecondsLeft(realm, row->Time("featured"), AdRulesOf(realm).featuredCooldownSeconds)
               : 0;
}

OrderResult PostAd(Realm& realm, AccountId account, std::string_view target,
                   const std::optional<Money>& price, std::string_view extras) {
    const AdRules& rules = AdRulesOf(realm);
    const auto [phraseIndex, featuredFlag] = CutAtColon(extras);
    const int phrase = Parse::Int(phraseIndex).value_or(0);
    const bool featured = featuredFlag == "1";
    const std::optional<Subject> subject = SubjectIn(realm, account, target);
    // The range check matters later: DescribeAd looks the phrase up with at(), which throws for an
    // index outside the list.
    if (!subject || !price || !InRange(phrase, rules.phrases)) {
        return Refused("Tin rao không hợp lệ: hãy chọn lại món và giá.");
    }
    if (const std::string hindrance = Hindrance(realm, account, featured); !hindrance.empty()) {
        return Refused(hindrance);
    }
    // The fee is in bac whatever currency the ad asks for: with silver 100 and featuredSilver 400,
    // a plain ad costs 100 and a featured one 500.
    const Money cost{Currency::bac, rules.silver + (featured ? rules.featuredSilver : 0)};
    if (!Take(realm, account, cost, Cause::ad)) {
        return Refused(fmt::format("Bạn không đủ {}.", Written(cost)));
    }
    Ad ad{.account = account,
          .kind = subject->kind,
          .itemKey = subject->itemKey,
          .item = subject->item,
          .price = *price,
          .phrase = phrase,
          .featured = featured};
    // Store comes first because it sets the id and the times that AnnounceAd sends out.
    Store(realm, ad);
    AnnounceAd(realm, ad);
    return Done("Đã đăng tin rao.");
}

OrderResult DeleteAd(Realm& realm, AccountId account, std::int64_t id) {
    // The account in the condition keeps players to their own ads: an order for another's ad
    // changes no row and is answered as if it were gone.
    return realm.db.Run("DELETE FROM ads WHERE id = ? AND account = ?", id, account) > 0
               ? Done("Đã gỡ tin rao. Phí đăng tin không hoàn lại.")
               : Refused("Tin rao này không còn nữa.");
}

std::vector<std::string> WatchedBy(Realm& realm, AccountId account) {
    std::vector<std::string> keys;
    for (const Row& row : realm.db.Rows(
             "SELECT item_key FROM watched_items WHERE account = ? ORDER BY rowid", account)) {
        keys.push_back(row.Text("item_key"));
    }
    return keys;
}

OrderResult WatchItem(Realm& realm, AccountId account, std::string_view itemKey, bool watch) {
    const ItemKind* kind = FindItemKind(realm, itemKey);
    if (kind == nullptr) {
        return Refused("Không có món này.");
    }
    // Handled before the limit, so a full list can still be shortened. Removing an item that is
    // not on it also answers Done.
    if (!watch) {
        realm.db.Run("DELETE FROM watched_items WHERE account = ? AND item_key = ?", account,
                     kind->key);
        return Done("Đã thôi theo dõi " + kind->name + ".");
    }
    const int most = AdRulesOf(realm).mostWatched;
    if (Count(WatchedBy(realm, account)) >= most) {
        return Refused(fmt::format("Chỉ theo dõi được {} món.", most));
    }
    // The table's UNIQUE pair makes a second watch of the same item do nothing.
    realm.db.Run("INSERT OR IGNORE INTO watched_items VALUES (?, ?)", account, kind->key);
    return Done("Đang theo dõi " + kind->name + ".");
}

// Runs over a list already read from the database, so the deletions do not disturb the loop.
// Wanted ads hold no item and stay.
void ReviewAds(Realm& realm, AccountId account) {
    for (const Ad& ad : AdsBy(realm, account)) {
        if (ad.item && !StillHas(realm, account, *ad.item)) {
            DeleteAd(realm, account, ad.id);
        }
    }
}

void ExpireAds(Realm& realm) {
    realm.db.Run("DELETE FROM ads WHERE expires <= ?", realm.clock.Now());
}

// The second step alters tables the first creates, so their order matters. Store does not name
// ticked, so each new ad starts at 0, still due for the ticker.
void AddAdSchema(Realm& realm) {
    realm.schema.Add("ads", {R"(CREATE TABLE ads (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        kind INTEGER NOT NULL,
        item_key TEXT NOT NULL,
        item TEXT,
        currency TEXT NOT NULL,
        price INTEGER NOT NULL,
        phrase INTEGER NOT NULL,
        posted INTEGER NOT NULL,
        expires INTEGER NOT NULL,
        ticked INTEGER NOT NULL DEFAULT 0  -- it has had its line of the ticker
    );
    CREATE INDEX ads_by_account ON ads (account);
    CREATE TABLE ad_times (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        posted INTEGER NOT NULL
    );
    CREATE TABLE watched_items (
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        item_key TEXT NOT NULL,
        UNIQUE (account, item_key)
    );)",
                             R"(ALTER TABLE ads ADD COLUMN featured INTEGER NOT NULL DEFAULT 0;
    ALTER TABLE ad_times ADD COLUMN featured INTEGER;  -- when the player last featured one
    )"});
}

}  // namespace Orvessa::Keepwright::Server
