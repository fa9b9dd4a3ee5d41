/*
 * Builds the page of ads a player asks for and sends new ads and ticker lines to those online. For
 * a page, the matching ids are collected first, the counts and the page number are worked out from
 * them, and then just the ads on that page are loaded and described. Pushed ads go through the
 * same DescribeAd, once per recipient, because its result depends on who reads it. The ticker's
 * pace is kept in the realm's memory, its record of ads already shown in the database.
 */
#include "server/ads/board.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "core/verbatim.hpp"
#include "server/accounts/account.hpp"
#include "server/battle/testers.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/item_view.hpp"
#include "server/market/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kAdsPerPage = 8;

// Wanted ads and single items that are not gear give an empty text, and a stack of 5 gives "×5".
// Gear skips what is zero: plus 3, attack 40 and no health give "+3 · Công +40".
std::string StatsText(Realm& realm, const Ad& ad) {
    if (!ad.item) {
        return "";
    }
    if (!ItemKindOf(realm, ad.itemKey).IsGear()) {
        return ad.item->stack > 1 ? fmt::format("×{}", ad.item->stack) : "";
    }
    const GearStats stats = StatsOf(realm, *ad.item);
    std::vector<std::string> parts;
    if (ad.item->plus > 0) {
        parts.push_back(fmt::format("+{}", ad.item->plus));
    }
    if (stats.attack > 0) {
        parts.push_back(fmt::format("Công +{}", stats.attack));
    }
    if (stats.health > 0) {
        parts.push_back(fmt::format("Máu +{}", stats.health));
    }
    return Strings::Join(parts, " · ");
}

// Both lowerSeller and lowerQuery must come in lower case; only the item's name is lowered here.
// An empty category or query lets every ad through its half of the test.
bool Matches(Realm& realm, const ItemKind& kind, std::string_view lowerSeller,
             const BoardFilter& filter, std::string_view lowerQuery) {
    return (filter.category.empty() || CategoryOf(realm, kind) == filter.category) &&
           (lowerQuery.empty() || Strings::Contains(lowerSeller, lowerQuery) ||
            Strings::Contains(Unicode::ToLower(kind.name), lowerQuery));
}

/// Featured ads first, then the newest. The player's own are always among them.
std::vector<std::int64_t> AdsThatMatch(Realm& realm, AccountId player, const BoardFilter& filter) {
    constexpr std::size_t kMostListed = 200;
    const std::string lowerQuery = Unicode::ToLower(Strings::Trim(filter.query));
    std::vector<std::int64_t> ads;
    for (const Row& row : realm.db.Rows(R"(
             SELECT ads.id, account, item_key, lower_name FROM ads JOIN accounts
             ON accounts.id = account WHERE expires > ? ORDER BY featured DESC, ads.id DESC)",
                                        realm.clock.Now())) {
        // Once 200 ads are listed, others are skipped without being matched, but the loop goes on
        // for the player's own, so the list can grow past 200.
        if ((ads.size() < kMostListed || row.Long("account") == player) &&
            Matches(realm, ItemKindOf(realm, row.Text("item_key")), row.Text("lower_name"), filter,
                    lowerQuery)) {
            ads.push_back(row.Long("id"));
        }
    }
    return ads;
}

/// When the last line went out. A restart may bring the next a little early.
struct TickerTime {
    DateTime last;
};

// Calls send once per account, however many peers it has: accounts 7, 0, 7, 3 become 3, 7. Sorting
// is needed because unique drops only neighbours. The accounts are gathered before the first call,
// so send never runs in the middle of the walk over the peers.
template <class Send>
void ForEveryoneOnline(Realm& realm, const Send& send) {
    std::vector<AccountId> accounts;
    for (const auto& [id, peer] : realm.peers.All()) {
        accounts.push_back(peer.signIn.account);
    }
    std::ranges::sort(accounts);
    const auto repeated = std::ranges::unique(accounts);
    accounts.erase(repeated.begin(), repeated.end());
    std::erase(accounts, 0);
    std::ranges::for_each(accounts, send);
}

std::string LineOf(Realm& realm, const ZarnRaoPost& post, const Ad& ad) {
    const char* does = post.kind == "ban" ? "rao bán" : "cần mua";
    const std::string phrase = post.phraseText.empty() ? "" : " · " + post.phraseText;
    const std::string item = ad.item ? ItemName(realm, *ad.item) : post.itemName;
    return fmt::format("{} {} {} — {}{}", Verbatim(post.seller), does, item, Written(ad.price),
                       phrase);
}

ZarnRaoPost DescribeAd(Realm& realm, const Hero& reader, const Ad& ad) {
    const ItemKind& kind = ItemKindOf(realm, ad.itemKey);
    const DateTime now = realm.clock.Now();
    return {.id = ad.id,
            .acc = ad.account,
            .seller = NameOf(realm, ad.account),
            .kind = Data::ToString(ad.kind),
            .itemKey = kind.key,
            .itemName = kind.name,
            .category = CategoryOf(realm, kind),
            .rarity = kind.rarity,
            .itemId = ad.item ? ad.item->id : 0,
            .serial = ad.item ? SerialOf(ad.item->id) : "",
            .currency = Data::ToString(ad.price.currency),
            .price = ad.price.amount,
            .phrase = ad.phrase,
            .phraseText = AdRulesOf(realm).phrases.at(ad.phrase),
            .featured = ad.featured,
            .ageSec = FloorToInt((now - ad.posted).TotalSeconds()),
            .leftSec = CeilToInt((ad.expires - now).TotalSeconds()),
            .mine = ad.account == reader.account,
            .statText = StatsText(realm, ad),
            .suits = Suits(reader, kind),
            .slot = kind.IsGear() ? kind.family->slot : ""};
}

}  // namespace

ZarnRaoState BoardFor(Realm& realm, AccountId player, const BoardFilter& filter) {
    const AdRules& rules = AdRulesOf(realm);
    const Hero reader = LoadHero(realm, player);
    const std::vector<std::int64_t> ads = AdsThatMatch(realm, player, filter);
    // 17 ads make (17 + 7) / 8 = 3 pages; an empty board still has one, so that the clamp below
    // has a valid range.
    ZarnRaoState state{.category = filter.category,
                       .query = filter.query,
                       .pages = std::max(1, (Count(ads) + kAdsPerPage - 1) / kAdsPerPage),
                       .total = Count(ads),
                       .watch = WatchedBy(realm, player),
                       .maxWatch = rules.mostWatched,
                       .cooldownLeft = SecondsToNextAd(realm, player),
                       .cost = rules.silver,
                       .lifeMin = rules.lifeMinutes,
                       .tickerSec = rules.tickerSeconds,
                       .featuredEnabled = IsTester(realm, player),
                       .featuredCost = rules.featuredSilver,
                       .featuredCooldownLeft = SecondsToNextFeaturedAd(realm, player),
                       .phrases = rules.phrases,
                       .silver = reader.silver};
    state.page = Clamp(filter.page, 0, state.pages - 1);
    // On page 2 of 17 ads, first is 16 and last is 17, so one ad is shown.
    const int first = state.page * kAdsPerPage;
    const int last = std::min(state.total, first + kAdsPerPage);
    for (int i = first; i < last; ++i) {
        // FindAd ignores expiry, so an ad that runs out while the page is being built does not
        // make value() throw.
        state.posts.push_back(DescribeAd(realm, reader, FindAd(realm, ads[i]).value()));
    }
    for (const std::string& key : state.watch) {
        state.watchNames.push_back(ItemKindOf(realm, key).name);
    }
    return state;
}

void AnnounceAd(Realm& realm, const Ad& ad) {
    ForEveryoneOnline(realm, [&](AccountId account) {
        if (account == ad.account) {
            return;
        }
        const std::vector<std::string> watched = WatchedBy(realm, account);
        const bool watches = std::ranges::count(watched, ad.itemKey) > 0;
        const ZarnRaoState news{.push = DescribeAd(realm, LoadHero(realm, account), ad),
                                .pushReason = watches ? "watch" : "board"};
        realm.peers.Push(account, MakeMessage(RequestsID::RAO, AdsOperation::Pushed, news));
    });
}

void RunTicker(Realm& realm) {
    const AdRules& rules = AdRulesOf(realm);
    const DateTime now = realm.clock.Now();
    DateTime& last = realm.State<TickerTime>().last;
    // Calls come more often than lines are due, and this check spaces the lines: with
    // tickerSeconds 20, a call 5 seconds after the last line ends here.
    if ((now - last).TotalSeconds() < rules.tickerSeconds) {
        return;
    }
    // The test for bots gives 0 for players and 1 for bots, so players come first within the same
    // featured value, and then the lowest id wins.
    const auto row = realm.db.FirstRow(
        // Featured ones first, then players': the computer's ads can wait.
        R"(SELECT id FROM ads WHERE NOT ticked AND posted <= ? AND expires > ?
           ORDER BY featured DESC, account IN (SELECT account FROM bots), id LIMIT 1)",
        now - TimeSpan::FromSeconds(rules.tickerDelaySeconds), now);
    if (!row) {
        return;
    }
    const std::int64_t id = row->Long("id");
    realm.db.Run("UPDATE ads SET ticked = 1 WHERE id = ?", id);
    // Set only when a line goes out, so after a quiet spell the next ad need not wait
    // tickerSeconds again.
    last = now;
    const Ad ad = FindAd(realm, id).value();
    ForEveryoneOnline(realm, [&](AccountId account) {
        const ZarnRaoPost post = DescribeAd(realm, LoadHero(realm, account), ad);
        const ZarnRaoState news{.push = post, .ticker = LineOf(realm, post, ad)};
        realm.peers.Push(account, MakeMessage(RequestsID::RAO, AdsOperation::Ticker, news));
    });
}

}  // namespace Orvessa::Keepwright::Server
