/*
 * Tells players who are online of new ads and runs the ticker, giving each recipient a description
 * made for that account. AnnounceAd leaves out the author; RunTicker picks at most one ad per
 * call, marks it in the database and sends it to everyone online, the author included. The time of
 * the last line lives in the realm's state.
 */
#include "server/ads/notices.hpp"

#include <algorithm>

#include "core/verbatim.hpp"
#include "server/ads/view.hpp"
#include "server/hero/item_name.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// When the last line went out. A restart may bring the next a little early.
struct TickerTime {
    DateTime last;
};

template <class Send>
void ForEveryoneOnline(Realm& realm, const Send& send) {
    std::vector<AccountId> accounts;
    for (const auto& [id, peer] : realm.peers.All()) {
        accounts.push_back(peer.signIn.account);
    }
    // The sort must come first, as unique removes only neighbours; an account with several peers
    // is then left in the list once.
    std::ranges::sort(accounts);
    const auto repeated = std::ranges::unique(accounts);
    accounts.erase(repeated.begin(), repeated.end());
    std::erase(accounts, 0);
    std::ranges::for_each(accounts, send);
}

std::string LineOf(Realm& realm, const ZarnRaoPost& post, const Ad& ad) {
    const char* does = post.kind == "ban" ? "rao bán" : "cần mua";
    const std::string phrase = post.phraseText.empty() ? "" : " · " + post.phraseText;
    // A wanted ad has no item of its own and uses the name of the kind.
    const std::string item = ad.item ? ItemName(realm, *ad.item) : post.itemName;
    return fmt::format("{} {} {} — {}{}", Verbatim(post.seller), does, item, Written(ad.price),
                       phrase);
}

}  // namespace

void AnnounceAd(Realm& realm, const Ad& ad) {
    ForEveryoneOnline(realm, [&](AccountId account) {
        if (account == ad.account) {
            return;
        }
        const std::vector<std::string> watched = WatchedBy(realm, account);
        const bool watches = std::ranges::count(watched, ad.itemKey) > 0;
        const ZarnRaoState news{.push = DescribeAd(realm, account, ad),
                                .pushReason = watches ? "watch" : "board"};
        realm.peers.Push(account, MakeMessage(RequestsID::RAO, AdsOperation::Pushed, news));
    });
}

void RunTicker(Realm& realm) {
    const AdRules& rules = AdRulesOf(realm);
    const DateTime now = realm.clock.Now();
    DateTime& last = realm.State<TickerTime>().last;
    if ((now - last).TotalSeconds() < rules.tickerSeconds) {
        return;
    }
    const auto row = realm.db.FirstRow(
        // Featured ones first, then players': the computer's ads can wait.
        R"(SELECT id FROM ads WHERE NOT ticked AND posted <= ? AND expires > ?
           ORDER BY featured DESC, account IN (SELECT account FROM bots), id)",
        now - TimeSpan::FromSeconds(rules.tickerDelaySeconds), now);
    if (!row) {
        return;
    }
    const std::int64_t id = row->Long("id");
    // Takes this ad out of the query above, so the next line is about another one.
    realm.db.Run("UPDATE ads SET ticked = 1 WHERE id = ?", id);
    // This writes through the reference into the realm's state and starts the next wait of
    // tickerSeconds; calls that find no ad leave the time alone.
    last = now;
    const std::vector<Ad> ads = AllAds(realm);
    const Ad& ad = *std::ranges::find(ads, id, &Ad::id);
    ForEveryoneOnline(realm, [&](AccountId account) {
        const ZarnRaoPost post = DescribeAd(realm, account, ad);
        const ZarnRaoState news{.push = post, .ticker = LineOf(realm, post, ad)};
        realm.peers.Push(account, MakeMessage(RequestsID::RAO, AdsOperation::Ticker, news));
    });
}

}  // namespace Orvessa::Keepwright::Server
