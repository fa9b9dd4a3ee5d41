// A trade between two players who are both online, and gifts between clan mates.
#pragma once

#include "data/hero_item.hpp"

namespace Orvessa::Keepwright {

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

}  // namespace Orvessa::Keepwright
