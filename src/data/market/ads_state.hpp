// The market's notice board: ads, watched items and the ticker.
#pragma once

#include <optional>

#include "data/record.hpp"

namespace Orvessa::Keepwright {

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
};
RECORD(ZarnRaoPost, id, acc, seller, kind, itemKey, itemName, category, rarity, itemId, serial,
       currency, price, phrase, phraseText, featured, ageSec, leftSec, mine, statText);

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

}  // namespace Orvessa::Keepwright
