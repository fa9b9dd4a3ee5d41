// Messages between two players. Nobody types: the texts are preset, or the server's.
#pragma once

#include "server/ledger/orders.hpp"

namespace Orvessa::Keepwright::Server {

ENUMERATION(MessageKind, phrase, have, offer, system);

struct Message {
    AccountId sender = 0;
    AccountId receiver = 0;
    MessageKind kind = MessageKind::phrase;
    std::string text;
    std::string textToReceiver = {};               ///< what he reads instead; mostly empty
    std::optional<OwnedItem> item = std::nullopt;  ///< that the sender has to sell
    std::int64_t offer = 0;
    bool isKnown = false;      ///< the receiver has heard of it in another way, and finds it read
    std::string subject = {};  ///< by which `MarkSettled` finds it; nobody reads it
    std::int64_t id = 0;
    DateTime sent = {};
};

/// server/tables/mail.json.
struct MailRules {
    int offerHours = 0;
    int mostOpenOffers = 0;  ///< that one buyer has made
    /// The first is not offered. Append only: traders know them by their places.
    std::vector<std::string> phrases;
    std::vector<std::string> tradersAnswers;  ///< to each phrase, while they wait for a bid
};
RECORD(MailRules, offerHours, mostOpenOffers, phrases, tradersAnswers);

const MailRules& MailRulesOf(Realm& realm);

inline constexpr const char* kMailboxIsFull =
    "Họ còn quá nhiều thư chưa đọc. Hãy viết lại khi họ đã đọc.";
/// Too much is unread, of this sender or of all. To be asked before whatever a player may send at
/// will; news of sales, gifts and decisions always arrive.
bool HasFullMailbox(Realm& realm, AccountId receiver, AccountId sender);

/// Stores it, and tells a receiver who is online in a notice, unless he knows.
void SendMessage(Realm& realm, const Message& message);

OrderResult SendPhrase(Realm& realm, AccountId sender, AccountId receiver, int phrase);
/// Tells a buyer that the sender has the item.
OrderResult SendHave(Realm& realm, AccountId sender, AccountId receiver, std::int64_t itemId);

/// The latest between the two, oldest first.
std::vector<Message> MessagesBetween(Realm& realm, AccountId one, AccountId other);
int CountUnread(Realm& realm, AccountId reader);
void MarkRead(Realm& realm, AccountId reader, AccountId partner);
/// Letters on that subject are no news any more: 0 stands for every sender, or every receiver.
void MarkSettled(Realm& realm, AccountId sender, AccountId receiver, std::string_view subject);

/// What one of the two reads.
const std::string& TextFor(const Message& message, AccountId reader);

/// One conversation in the list.
struct Thread {
    AccountId partner = 0;
    std::string last;
    DateTime time;
    int unread = 0;
};

/// The latest first.
std::vector<Thread> ThreadsOf(Realm& realm, AccountId player);

void AddMessageSchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
