// The market: listings, buy requests and the catalogue, as the server sends them.
#pragma once

#include "data/hero_item.hpp"

namespace Orvessa::Keepwright {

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
    int expiresSec = 0;  ///< 0 once it is gone, until the player asks for the page again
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
};
RECORD(ZarnCatalogEntry, key, name, category, rarity);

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

}  // namespace Orvessa::Keepwright
