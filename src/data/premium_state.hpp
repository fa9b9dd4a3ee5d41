// The premium shop, gift codes, the money exchange and the decoration trees, as the server sends
// them.
#pragma once

#include "data/record.hpp"

namespace Orvessa::Keepwright {

/// The first field of a request `BAOCAC`. An id and the client's own request id follow.
enum class PremiumOperation {
    State = 1,
    Buy,         ///< a good
    Grant,       ///< a pack
    ClaimMonth,  ///< today's reward of the month card
};

/// One good.
struct ZarnPremiumItem {
    std::string id;
    std::string name;
    std::string desc;
    int price = 0;  ///< in premium currency
    bool usable = false;
    std::string state;   ///< why it cannot be bought now; empty when it can
    int dailyLimit = 0;  ///< 0 is none
    int boughtToday = 0;
    std::string icon;
    int gold = 0;  ///< above 0: the price, instead of `price`
};
RECORD(ZarnPremiumItem, id, name, desc, price, usable, state, dailyLimit, boughtToday, icon, gold);

/// Free premium currency, for testers.
struct ZarnPremiumPack {
    std::string id;
    int amount = 0;
    std::string label;
};
RECORD(ZarnPremiumPack, id, amount, label);

struct ZarnPremiumState {
    std::int64_t balance = 0;
    bool devGrant = false;  ///< the packs are on offer
    std::string paymentNote;
    std::vector<ZarnPremiumItem> items;
    std::vector<ZarnPremiumPack> packs;
    bool hasResult = false;  ///< this answers an action
    bool ok = false;
    std::string message;
    std::string itemId;
    std::int64_t before = 0;  ///< the balance before the action
    std::int64_t after = 0;
    std::string txId;
    bool replay = false;  ///< the request was a repetition, and did nothing new
    std::string code;
    int monthDays = 0;  ///< left on the month card
    bool monthClaimable = false;
    int monthDaily = 0;
};
RECORD(ZarnPremiumState, balance, devGrant, paymentNote, items, packs, hasResult, ok, message,
       itemId, before, after, txId, replay, code, monthDays, monthClaimable, monthDaily);

/// The answer to a gift code. The request `REDEEM` is 1, the code, and the client's own request id.
struct ZarnRedeemState {
    bool ok = false;
    std::string code;
    std::string message;
    std::string reward;
    std::int64_t kim = 0;  ///< premium currency
    bool replay = false;
};
RECORD(ZarnRedeemState, ok, code, message, reward, kim, replay);

/// The first field of a request `TIENTRANG`. The amount and the client's own request id follow,
/// both ints.
enum class ExchangeOperation {
    State = 1,
    GoldToSilver,  ///< gold to pay
    SilverToGold,  ///< gold to get
    GemsToGold,    ///< premium currency to pay
};
/// The most that one request can pay.
inline constexpr int kMostKnbForGold = 100'000;

struct ZarnExchangeState {
    bool hasResult = false;  ///< this answers an action
    bool ok = false;
    std::string message;
    int vangPerBac = 10;
    int vangFromBac = 7;
    int dayCap = 5000;
    int boughtToday = 0;    ///< gold turned into silver today
    int soldToday = 0;      ///< gold got for silver today
    int vangPerKnb = 1000;  ///< gold for one of the premium currency
    int bacPerVang = 8;     ///< silver got for one gold
    int bacForVang = 12;    ///< silver paid for one gold
    int dayVangBuy = 2000;  ///< the most of `boughtToday`
    int dayVangSell = 300;  ///< the most of `soldToday`
    std::int64_t silver = 0;
    std::int64_t gold = 0;
    std::int64_t knb = 0;
    int reqId = 0;  ///< the client's own id of the request that this answers
};
RECORD(ZarnExchangeState, hasResult, ok, message, vangPerBac, vangFromBac, dayCap, boughtToday,
       soldToday, vangPerKnb, bacPerVang, bacForVang, dayVangBuy, dayVangSell, silver, gold, knb,
       reqId);

/// The first field of a request `TREE`. A long and two ints follow.
enum class TreeOperation {
    State = 1,
    Chop,   ///< the building
    Plant,  ///< the stored tree; its cell
};

/// A tree in the player's store.
struct ZarnLandscapeItem {
    std::int64_t id = 0;
    std::string itemKey;
    int variant = 1;
};
RECORD(ZarnLandscapeItem, id, itemKey, variant);

struct ZarnTreeState {
    bool hasResult = false;  ///< this answers an action
    bool ok = false;
    std::string message;
    std::int64_t kim = 0;  ///< premium currency that the chop gave
    int rewardKim = 0;     ///< what the first chop of a tree gives
    std::vector<ZarnLandscapeItem> items;
    bool closedAlpha = true;
};
RECORD(ZarnTreeState, hasResult, ok, message, kim, rewardKim, items, closedAlpha);

}  // namespace Orvessa::Keepwright
