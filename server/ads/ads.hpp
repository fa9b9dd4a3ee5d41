// The notice board: what players sell or want, for half an hour.
#pragma once

#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {

/// "ban" sells an item that stays with its owner, "mua" wants one.
ENUMERATION(AdKind, ban, mua);

struct Ad {
    std::int64_t id = 0;
    AccountId account = 0;
    AdKind kind = AdKind::ban;
    std::string itemKey;
    std::optional<OwnedItem> item;  ///< of an ad that sells, as it was when posted
    Money price;
    int phrase = 0;  ///< index into the rules' phrases
    bool featured = false;
    DateTime posted;
    DateTime expires;
};

/// server/tables/ads.json.
struct AdRules {
    int silver = 0;  ///< the price of an ad
    int lifeMinutes = 0;
    int cooldownSeconds = 0;  ///< between two ads of a player
    int tickerSeconds = 0;    ///< between two lines of the ticker
    int tickerDelaySeconds = 0;
    int mostWatched = 0;
    int featuredSilver = 0;  ///< what a featured ad costs more
    int featuredCooldownSeconds = 0;
    std::vector<std::string> phrases;  ///< for both kinds of ad; the first stands for none
};
RECORD(AdRules, silver, lifeMinutes, cooldownSeconds, tickerSeconds, tickerDelaySeconds,
       mostWatched, featuredSilver, featuredCooldownSeconds, phrases);

const AdRules& AdRulesOf(Realm& realm);

std::optional<Ad> FindAd(Realm& realm, std::int64_t id);
/// Some ads of people, drawn at random from those that were posted by then.
std::vector<Ad> DrawAdsOfPeople(Realm& realm, DateTime postedBy, int most);
std::vector<Ad> AdsBy(Realm& realm, AccountId account);
int SecondsToNextAd(Realm& realm, AccountId account);
int SecondsToNextFeaturedAd(Realm& realm, AccountId account);

/// `target` is "ban:" and an item id, or "mua:" and a key; `extras` the phrase, a colon, and "1"
/// for a featured ad, which only testers may post.
OrderResult PostAd(Realm& realm, AccountId account, std::string_view target,
                   const std::optional<Money>& price, std::string_view extras);
OrderResult DeleteAd(Realm& realm, AccountId account, std::int64_t id);

std::vector<std::string> WatchedBy(Realm& realm, AccountId account);
OrderResult WatchItem(Realm& realm, AccountId account, std::string_view itemKey, bool watch);

/// Takes down the ads for what the player no longer has.
void ReviewAds(Realm& realm, AccountId account);

void ExpireAds(Realm& realm);

void AddAdSchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
