// Private messages between buyers and sellers, and price offers.
#pragma once

#include "data/hero_item.hpp"

namespace Orvessa::Keepwright {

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
    std::string notify;  ///< only in a notice, which comes unasked and holds nothing else
};
RECORD(ZarnPmState, hasResult, ok, message, threads, unreadTotal, partner, partnerName,
       partnerOnline, messages, offers, phrases, feePct, feeFreeWithPartner, guildRule, offerHours,
       silver, knb, freeTextEnabled, notify);

}  // namespace Orvessa::Keepwright
