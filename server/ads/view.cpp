/*
 * Turns stored ads into what one player sees. BoardFor describes each ad first and filters the
 * descriptions, so the search works on the very category and names that are shown; the matches are
 * then counted and cut down to one page. DescribeAd also serves callers that have a single ad to
 * send.
 */
#include "server/ads/view.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "server/accounts/account.hpp"
#include "server/battle/testers.hpp"
#include "server/hero/item_view.hpp"
#include "server/market/rules.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kAdsPerPage = 8;

// Gives an empty text for a wanted ad. Gear values that are zero are left out: attack 25 and
// health 60 without a plus give "Công +25 · Máu +60".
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

// The category must be equal, while the query may be part of either name. lowerQuery must already
// be in lower case, as only the names are lowered here.
bool Matches(const ZarnRaoPost& post, std::string_view category, std::string_view lowerQuery) {
    const auto names = [&](std::string_view text) {
        return Strings::Contains(Unicode::ToLower(text), lowerQuery);
    };
    return (category.empty() || post.category == category) &&
           (names(post.itemName) || names(post.seller));
}

}  // namespace

// The phrase is looked up with at(), which throws for an index beyond the list. PostAd checks the
// index when the ad is posted, so the phrases must not be shortened while stored ads still use the
// last ones.
ZarnRaoPost DescribeAd(Realm& realm, AccountId player, const Ad& ad) {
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
            .mine = ad.account == player,
            .statText = StatsText(realm, ad)};
}

ZarnRaoState BoardFor(Realm& realm, AccountId player, const BoardFilter& filter) {
    const AdRules& rules = AdRulesOf(realm);
    // Trimmed, so that spaces around the words do not spoil the match, and lowered once here
    // rather than for each ad.
    const std::string lowerQuery = Unicode::ToLower(Strings::Trim(filter.query));
    std::vector<ZarnRaoPost> posts;
    for (const Ad& ad : AllAds(realm)) {
        ZarnRaoPost post = DescribeAd(realm, player, ad);
        if (Matches(post, filter.category, lowerQuery)) {
            posts.push_back(std::move(post));
        }
    }
    ZarnRaoState state{.category = filter.category,
                       .query = filter.query,
                       .pages = std::max(1, (Count(posts) + kAdsPerPage - 1) / kAdsPerPage),
                       .total = Count(posts),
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
                       .silver = LoadHero(realm, player).silver};
    // Keeps a page number below 0 or past the end from giving iterators outside posts: with 2
    // pages, page 5 becomes 1.
    state.page = Clamp(filter.page, 0, state.pages - 1);
    const int first = state.page * kAdsPerPage;
    const int last = std::min(state.total, first + kAdsPerPage);
    // With 9 matches, page 1 runs from 8 to 9 and holds one ad; with none, both ends are 0 and the
    // page is empty.
    state.posts.assign(posts.begin() + first, posts.begin() + last);
    for (const std::string& key : state.watch) {
        state.watchNames.push_back(ItemKindOf(realm, key).name);
    }
    return state;
}

}  // namespace Orvessa::Keepwright::Server
