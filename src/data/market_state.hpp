// What players deal in with each other, as the server sends it: the market, the notice board,
// trade, mail and friends.
#pragma once

#include <cstdint>
#include <optional>

#include "data/enumeration.hpp"
#include "data/hero_item.hpp"
#include "data/record.hpp"

namespace Orvessa::Keepwright {

/// Silver; the premium currency, which the town calls gems; and gold, which players do not trade.
/// The names are the codes that the market's records and requests carry.
ENUMERATION(Currency, bac, knb, vang);

/// No deal may name a higher price.
inline constexpr std::int64_t kHighestPrice = 1'000'000'000;

/// The seller's fee: this percentage, rounded up, but never the whole price.
constexpr std::int64_t FeeOn(std::int64_t price, int percent) {
    // In two parts, so that no price overflows.
    const std::int64_t fee = price / 100 * percent + (price % 100 * percent + 99) / 100;
    return price == 1 ? 0 : fee;
}

// ---- Market

/// The first field of a request `MARKET`. Three strings follow, and the client's own request id.
/// What the strings hold is noted here; numbers are decimal text.
enum class MarketOperation {
    View = 1,       ///< category; -; "catalog" to get the catalogue too
    List,           ///< item id; currency; price
    Withdraw,       ///< listing id
    Buy,            ///< listing id; the category on view
    Refresh,        ///< -; category
    Request,        ///< catalogue key; currency; price
    Fill,           ///< request id; item id
    CancelRequest,  ///< request id
};

struct ZarnMarketListing {
    std::int64_t id = 0;
    std::string seller;
    bool mine = false;
    std::string currency = "bac";
    std::int64_t price = 0;
    int expiresSec = 0;  ///< below 0 once it is gone, until the page is asked for again
    std::string category;
    ZarnItem item;
};
RECORD(ZarnMarketListing, id, seller, mine, currency, price, expiresSec, category, item);

/// Somebody wants an item, and has deposited the price.
struct ZarnBuyReq {
    std::int64_t id = 0;
    std::string buyer;
    bool mine = false;
    std::string itemKey;
    std::string itemName;
    std::string rarity = "trang";
    std::string category;
    std::string currency = "bac";
    std::int64_t price = 0;
    int expiresSec = 0;
    std::int64_t myItemId = 0;  ///< an item of the player that would fill it, or 0
};
RECORD(ZarnBuyReq, id, buyer, mine, itemKey, itemName, rarity, category, currency, price,
       expiresSec, myItemId);

/// A kind of item that can be asked for.
struct ZarnCatalogEntry {
    std::string key;
    std::string name;
    std::string category;
    std::string rarity = "trang";
    std::int64_t price = 0;  ///< in silver, for which traders part with one; 0 from older servers
};
RECORD(ZarnCatalogEntry, key, name, category, rarity, price);

struct ZarnMarketState {
    bool hasResult = false;  ///< this answers an action
    bool ok = false;
    std::string message;
    std::int64_t knb = 0;
    std::int64_t silver = 0;
    std::string category = "vukhi";  ///< of `view`
    int nextRefreshSec = 0;
    int refreshCost = 0;  ///< in premium currency
    int taxPct = 0;
    int maxListings = 0;
    int maxRequests = 0;
    int listHours = 0;
    int viewPerCat = 0;
    int choLevel = 0;  ///< of the player's market building
    std::vector<ZarnMarketListing> view;
    std::vector<ZarnMarketListing> mine;
    std::vector<ZarnBuyReq> requests;
    std::vector<ZarnBuyReq> myRequests;
    std::vector<ZarnCatalogEntry> catalog;  ///< empty unless asked for
    std::vector<std::string> categories;
    std::vector<std::string> categoryNames;  ///< parallel to `categories`
};
RECORD(ZarnMarketState, hasResult, ok, message, knb, silver, category, nextRefreshSec, refreshCost,
       taxPct, maxListings, maxRequests, listHours, viewPerCat, choLevel, view, mine, requests,
       myRequests, catalog, categories, categoryNames);

// ---- Notice board: ads, watched items and the ticker

/// The first field of a request `RAO` and of its answer. Three strings follow in the request.
enum class AdsOperation {
    List = 1,     ///< category, or empty for all; search text; page from 0
    Post,         ///< "ban:" and an item id, or "mua:" and a catalogue key; currency:price;
                  ///< phrase:featured
    Watch,        ///< item key; "1" or "0"
    Delete,       ///< ad id
    Pushed = 9,   ///< answer only: an ad that the player should see
    Ticker = 10,  ///< answer only: the next line of the ticker
};

struct ZarnRaoPost {
    std::int64_t id = 0;
    std::int64_t acc = 0;  ///< the advertiser
    std::string seller;
    std::string kind = "ban";  ///< "ban" sells, "mua" wants
    std::string itemKey;
    std::string itemName;
    std::string category;
    std::string rarity = "trang";
    std::int64_t itemId = 0;  ///< of an ad that sells
    std::string serial;
    std::string currency = "bac";
    std::int64_t price = 0;
    int phrase = 0;
    std::string phraseText;
    bool featured = false;
    int ageSec = 0;
    int leftSec = 0;
    bool mine = false;
    std::string statText;
    bool suits = true;  ///< the reader's hero can use it, by sect and route
    std::string slot;   ///< of gear
};
RECORD(ZarnRaoPost, id, acc, seller, kind, itemKey, itemName, category, rarity, itemId, serial,
       currency, price, phrase, phraseText, featured, ageSec, leftSec, mine, statText, suits, slot);

struct ZarnRaoState {
    bool hasResult = false;  ///< this answers an action
    bool ok = false;
    std::string message;
    std::string category;
    std::string query;
    int page = 0;
    int pages = 1;
    int total = 0;
    std::vector<ZarnRaoPost> posts;  ///< newest first
    std::vector<std::string> watch;  ///< item keys
    std::vector<std::string> watchNames;
    int maxWatch = 10;
    int cooldownLeft = 0;
    int cost = 0;
    std::string costCur = "bac";
    int lifeMin = 30;
    int tickerSec = 15;
    bool featuredEnabled = false;
    int featuredCost = 0;
    int featuredCooldownLeft = 0;
    std::vector<std::string> phrases;  ///< the first stands for none
    std::int64_t silver = 0;
    std::optional<ZarnRaoPost> push;
    std::string pushReason;  ///< "watch" for a watched item
    std::string ticker;
};
RECORD(ZarnRaoState, hasResult, ok, message, category, query, page, pages, total, posts, watch,
       watchNames, maxWatch, cooldownLeft, cost, costCur, lifeMin, tickerSec, featuredEnabled,
       featuredCost, featuredCooldownLeft, phrases, silver, push, pushReason, ticker);

// ---- Private messages and price offers

/// The first field of a request `PM`. Three strings follow.
enum class MailOperation {
    List = 1,
    Open,      ///< partner
    Phrase,    ///< partner; index of the phrase, from 1
    Have,      ///< partner; item id
    Offer,     ///< seller; item id; currency:price
    Accept,    ///< offer id
    Decline,   ///< offer id
    Withdraw,  ///< offer id
};

struct ZarnPmThread {
    std::int64_t partner = 0;
    std::string name;
    std::string last;
    int unread = 0;
    int openOffers = 0;
    int ageMin = 0;
    bool online = false;
};
RECORD(ZarnPmThread, partner, name, last, unread, openOffers, ageMin, online);

struct ZarnPmMsg {
    std::int64_t id = 0;
    bool mine = false;
    std::string kind = "phrase";  ///< "phrase", "have", "offer" or "system"
    std::string text;
    int ageMin = 0;
    std::int64_t itemId = 0;
    std::optional<ZarnItem> item;  ///< that the partner has, while it is still there
    std::int64_t offerId = 0;
};
RECORD(ZarnPmMsg, id, mine, kind, text, ageMin, itemId, item, offerId);

struct ZarnOffer {
    std::int64_t id = 0;
    bool iAmBuyer = false;
    std::string buyer;
    std::string seller;
    std::int64_t buyerAcc = 0;
    std::int64_t sellerAcc = 0;
    std::string status = "open";  ///< "open", "accepted", "rejected", "cancelled" or "expired"
    std::string currency = "bac";
    std::int64_t price = 0;
    std::int64_t fee = 0;  ///< that the seller pays
    bool feeFree = false;
    int leftMin = 0;
    std::optional<ZarnItem> item;
};
RECORD(ZarnOffer, id, iAmBuyer, buyer, seller, buyerAcc, sellerAcc, status, currency, price, fee,
       feeFree, leftMin, item);

struct ZarnPmState {
    bool hasResult = false;  ///< this answers an action
    bool ok = false;
    std::string message;
    std::vector<ZarnPmThread> threads;
    int unreadTotal = 0;
    std::int64_t partner = 0;  ///< of the open conversation
    std::string partnerName;
    bool partnerOnline = false;
    std::vector<ZarnPmMsg> messages;  ///< oldest first
    std::vector<ZarnOffer> offers;
    std::vector<std::string> phrases;  ///< the first is not offered
    int feePct = 3;
    bool feeFreeWithPartner = false;
    std::string guildRule;
    int offerHours = 24;
    std::int64_t silver = 0;
    std::int64_t knb = 0;
    bool freeTextEnabled = false;
    /// Only in a notice, which comes unasked. It holds nothing else, but for `unreadTotal` when it
    /// stands for all letters that wait.
    std::string notify;
};
RECORD(ZarnPmState, hasResult, ok, message, threads, unreadTotal, partner, partnerName,
       partnerOnline, messages, offers, phrases, feePct, feeFreeWithPartner, guildRule, offerHours,
       silver, knb, freeTextEnabled, notify);

// ---- Trade between two players who are both online, and gifts between clan mates

/// The first field of a request `TRADE`. Three strings follow.
enum class TradeOperation {
    State = 1,
    Invite,   ///< account
    Accept,   ///< the invitation
    Cancel,   ///< an invitation, or the trade
    Offer,    ///< item ids with commas between; premium currency; silver
    Lock,     ///< "1" locks, "0" unlocks
    Confirm,  ///< once both have locked and the countdown is over
    Gift,     ///< account; item ids with commas between; premium currency:silver
};

/// Another player, in the list of those online or in that of the clan.
struct ZarnTradePeer {
    std::int64_t acc = 0;
    std::string name;
    bool on = false;
    int hours = 0;    ///< since this clan mate joined
    bool ok = false;  ///< gifts to this player are allowed
};
RECORD(ZarnTradePeer, acc, name, on, hours, ok);

struct ZarnTradeState {
    bool hasResult = false;  ///< this answers an action
    bool ok = false;
    std::string message;
    int sessionId = 0;
    std::string status;  ///< empty, "invited", "incoming" or "open"
    std::string partner;
    std::int64_t partnerAcc = 0;
    std::vector<ZarnItem> myItems;
    std::vector<ZarnItem> theirItems;
    std::int64_t myKnb = 0;
    std::int64_t myBac = 0;
    std::int64_t theirKnb = 0;
    std::int64_t theirBac = 0;
    bool myLocked = false;
    bool theirLocked = false;
    bool myConfirmed = false;
    bool theirConfirmed = false;
    float countdown = -1.0f;  ///< seconds until both may confirm; below 0 before both have locked
    int countdownTotal = 0;
    int taxPct = 0;
    int maxItems = 0;
    std::int64_t walletKnb = 0;
    std::int64_t walletBac = 0;
    std::vector<ZarnTradePeer> online;
    bool sameClan = false;
    bool feeFree = false;
    int clanHours = 0;
    int clanNeedHours = 72;
    bool giftAllowed = false;
    std::string guildRule;
    std::string clanName;
    std::vector<ZarnTradePeer> clanMates;
    std::string gift;  ///< the notice of a gift; comes unasked
};
RECORD(ZarnTradeState, hasResult, ok, message, sessionId, status, partner, partnerAcc, myItems,
       theirItems, myKnb, myBac, theirKnb, theirBac, myLocked, theirLocked, myConfirmed,
       theirConfirmed, countdown, countdownTotal, taxPct, maxItems, walletKnb, walletBac, online,
       sameClan, feeFree, clanHours, clanNeedHours, giftAllowed, guildRule, clanName, clanMates,
       gift);

inline constexpr int kMostFriends = 50;  ///< on one list

// ---- Friends. The list travels as plain fields, not as a record.

/// The first field of a request `FRIENDS`; a text and a long follow. The answer is the operation,
/// a message, the count of friends, and for each a long id, a name and an int that is 1 online.
enum class FriendsOperation {
    List = 1,
    Add,     ///< text: the character's name
    Remove,  ///< long: the account
};

}  // namespace Orvessa::Keepwright
