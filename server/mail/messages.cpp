/*
 * Stores letters between two players in one table and reads them back as single conversations, a
 * list of threads and unread counts. What a player sends at will passes WhyNotTo first, while
 * SendMessage itself makes no check and writes whatever it is given. It then pushes a notice,
 * unless the message is marked as known. A row keeps one text for both sides or a second one for
 * the receiver, and TextFor and the query in ThreadsOf must choose between them alike. The `read`
 * column drives the unread counts, the mailbox limits and the settling of subjects.
 */
#include "server/mail/messages.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "core/verbatim.hpp"
#include "data/market_state.hpp"
#include "server/accounts/account.hpp"
#include "server/frame/realm.hpp"
#include "server/hero/hero.hpp"
#include "server/ledger/holds.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Why no letter can go to that player, or nothing.
std::string WhyNotTo(Realm& realm, AccountId sender, AccountId receiver) {
    // An empty string means that the letter may go, so callers test the result with `empty()`.
    if (sender == receiver || !FindAccount(realm, receiver)) {
        return "Không gửi thư cho người này được.";
    }
    return HasFullMailbox(realm, receiver, sender) ? kMailboxIsFull : "";
}

// `isKnown` and `subject` are not read back and keep their defaults. A loaded message therefore
// doesn't tell whether it was read, and storing it again would lose its subject.
Message Read(const Row& row) {
    Message message{.sender = row.Long("sender"),
                    .receiver = row.Long("receiver"),
                    .kind = static_cast<MessageKind>(row.Int("kind")),
                    .text = row.Text("text"),
                    .textToReceiver = row.Text("text_to_receiver"),
                    .offer = row.Long("offer"),
                    .id = row.Long("id"),
                    .sent = row.Time("sent")};
    if (!row.IsNull("item")) {
        message.item = Data::FromJson<OwnedItem>(row.Text("item"));
    }
    return message;
}

}  // namespace

const MailRules& MailRulesOf(Realm& realm) {
    return realm.tables.Get<MailRules>("mail");
}

// An aggregate without GROUP BY gives one row even when no letter matches, so `value()` has a row
// to take. The limits are reached at equality: with 19 unread letters from this sender another may
// go, with 20 it may not, and 200 from all senders together stop everyone who asks here.
bool HasFullMailbox(Realm& realm, AccountId receiver, AccountId sender) {
    constexpr int kMostUnread = 200;
    constexpr int kMostOfOneSender = 20;
    const Row unread = realm.db
                           .FirstRow(R"(SELECT count(*) AS all_letters, sum(sender = ?) AS of_sender
                                        FROM messages WHERE receiver = ? AND NOT read)",
                                     sender, receiver)
                           .value();
    return unread.Int("all_letters") >= kMostUnread || unread.Int("of_sender") >= kMostOfOneSender;
}

// The time comes from the realm's clock and the id from the database, so `sent` and `id` in the
// given message are ignored. `isKnown` goes into the `read` column, which keeps such a letter out
// of the unread counts from the start.
void SendMessage(Realm& realm, const Message& message) {
    const std::optional<std::string> item =
        message.item ? std::optional(Data::ToJson(*message.item)) : std::nullopt;
    realm.db.Run(R"(INSERT INTO messages
                        (sender, receiver, kind, text, text_to_receiver, item, offer, sent, read,
                         subject)
                    VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?))",
                 message.sender, message.receiver, message.kind, message.text,
                 message.textToReceiver, item, message.offer, realm.clock.Now(), message.isKnown,
                 message.subject);
    if (message.isKnown) {
        return;
    }
    const std::string sender = Verbatim(NameOf(realm, message.sender));
    // The notice shows the receiver's version of the text, which can differ from what the sender
    // reads.
    const ZarnPmState notice{.notify =
                                 fmt::format("{}: {}", sender, TextFor(message, message.receiver))};
    realm.peers.Push(message.receiver, MakeMessage(RequestsID::PM, MailOperation::List, notice));
}

OrderResult SendPhrase(Realm& realm, AccountId sender, AccountId receiver, int phrase) {
    const std::vector<std::string>& phrases = MailRulesOf(realm).phrases;
    if (std::string why = WhyNotTo(realm, sender, receiver); !why.empty()) {
        return Refused(std::move(why));
    }
    // The number is used directly as an index. Place 0 exists in the table but is refused here, so
    // with five phrases the numbers 1 to 4 can be sent.
    if (phrase < 1 || !InRange(phrase, phrases)) {
        return Refused("Không có câu mẫu này.");
    }
    SendMessage(realm, {.sender = sender, .receiver = receiver, .text = phrases[phrase]});
    return Done("Đã gửi.");
}

OrderResult SendHave(Realm& realm, AccountId sender, AccountId receiver, std::int64_t itemId) {
    if (std::string why = WhyNotTo(realm, sender, receiver); !why.empty()) {
        return Refused(std::move(why));
    }
    Hero hero = LoadHero(realm, sender);
    const OwnedItem* item = FindMovable(hero, itemId);
    if (item == nullptr) {
        return Refused("Bạn không có món này để bán.");
    }
    // The letter carries a copy of the item as it is now. MakeOffer later accepts such a copy as
    // proof that the seller showed the item to this buyer, so a letter without `item` would not
    // open the way to an offer.
    SendMessage(realm, {.sender = sender,
                        .receiver = receiver,
                        .kind = MessageKind::have,
                        .text = "Tôi có " + ItemName(realm, *item) + " để bán.",
                        .item = *item});
    return Done("Đã báo cho họ.");
}

// The result refers to a string inside `message`, so the message must outlive it. Any reader but
// the sender counts as the receiver.
const std::string& TextFor(const Message& message, AccountId reader) {
    return reader == message.sender || message.textToReceiver.empty() ? message.text
                                                                      : message.textToReceiver;
}

std::vector<Message> MessagesBetween(Realm& realm, AccountId one, AccountId other) {
    std::vector<Message> messages;
    // Descending order with the limit picks the newest 20, and the reversal below puts them in
    // reading order: of letters 1 to 25, it returns 6 to 25. AND binds tighter than OR, so the
    // condition covers both directions without brackets.
    std::ranges::transform(realm.db.Rows(R"(SELECT * FROM messages
                         WHERE sender = ?1 AND receiver = ?2 OR sender = ?2 AND receiver = ?1
                         ORDER BY id DESC LIMIT 20)",
                                         one, other),
                           std::back_inserter(messages), Read);
    std::ranges::reverse(messages);
    return messages;
}

int CountUnread(Realm& realm, AccountId reader) {
    return realm.db
        .FirstRow("SELECT count(*) AS count FROM messages WHERE receiver = ? AND NOT read", reader)
        .value()
        .Int("count");
}

// Touches just the letters from partner to reader; what the reader wrote stays unread until the
// partner opens it.
void MarkRead(Realm& realm, AccountId reader, AccountId partner) {
    realm.db.Run("UPDATE messages SET read = 1 WHERE receiver = ? AND sender = ? AND NOT read",
                 reader, partner);
}

// `?2 IN (0, sender)` holds when the argument is 0 or equals the column. Sender 0 with receiver 7
// thus settles the subject for player 7, whoever wrote. Letters sent without a subject share the
// empty one, so pass a real subject.
void MarkSettled(Realm& realm, AccountId sender, AccountId receiver, std::string_view subject) {
    realm.db.Run(R"(UPDATE messages SET read = 1 WHERE NOT read AND subject = ?1
                    AND ?2 IN (0, sender) AND ?3 IN (0, receiver))",
                 subject, sender, receiver);
}

std::vector<Thread> ThreadsOf(Realm& realm, AccountId player) {
    std::vector<Thread> threads;
    // The other columns of a row with max() are those of the latest message.
    for (const Row& row : realm.db.Rows(R"(
             SELECT iif(sender = ?1, receiver, sender) AS partner,
                 iif(sender = ?1 OR text_to_receiver = '', text, text_to_receiver) AS text, sent,
                 max(id) AS latest,
                 sum(receiver = ?1 AND NOT read) AS unread
             FROM messages WHERE sender = ?1 OR receiver = ?1
             GROUP BY partner ORDER BY latest DESC)",
                                        player)) {
        threads.push_back({.partner = row.Long("partner"),
                           .last = row.Text("text"),
                           .time = row.Time("sent"),
                           .unread = row.Int("unread")});
    }
    return threads;
}

void AddMessageSchema(Realm& realm) {
    // The steps build on each other: the first creates the table without the columns that later
    // ones add, so their order must stay. Kinds are stored as numbers, which ties `kind = 3` to
    // the order of MessageKind. `substr(text, 8)` skips a prefix of seven characters, as SQLite
    // counts characters in text, not bytes. Within one UPDATE the right-hand sides see the old
    // row, so both texts can be derived from the same original.
    realm.schema.Add("messages",
                     {R"(CREATE TABLE messages (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        sender INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        receiver INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        kind INTEGER NOT NULL,
        text TEXT NOT NULL,
        item TEXT,
        offer INTEGER NOT NULL,
        sent INTEGER NOT NULL,
        read INTEGER NOT NULL DEFAULT 0
    );
    CREATE INDEX messages_by_sender ON messages (sender, receiver);
    CREATE INDEX messages_by_receiver ON messages (receiver, sender);)",
                      // These told the sender that he had bought from himself.
                      R"(UPDATE messages SET text =
        replace(replace(text, ' của bạn, bạn nhận ', ' ở chợ, người bán nhận '),
                ' theo tin cầu mua của bạn.', ' theo tin cầu mua.')
    WHERE kind = 3)",
                      R"(CREATE INDEX unread_messages ON messages (receiver, sender)
    WHERE NOT read)",
                      // Sellers read of their own sale that "the seller" gets the money.
                      R"(
    ALTER TABLE messages ADD COLUMN text_to_receiver TEXT NOT NULL DEFAULT '';
    UPDATE messages SET text_to_receiver =
        'Đã bán ' || replace(substr(text, 8), ', người bán nhận ', ', bạn nhận ')
    WHERE kind = 3 AND text LIKE 'Đã mua % ở chợ, người bán nhận %';
    UPDATE messages SET text_to_receiver = 'Đã mua ' || substr(text, 8),
        text = replace(text, ', người bán nhận ', ', bạn nhận ')
    WHERE kind = 3 AND text LIKE 'Đã bán % theo tin cầu mua, người bán nhận %';)",
                      // Letters on a clan were found again by its name, which can change.
                      R"(
    ALTER TABLE messages ADD COLUMN subject TEXT NOT NULL DEFAULT '';
    UPDATE messages SET subject = coalesce(
        (SELECT 'application/' || id FROM clans WHERE text = 'Xin vào bang ' || char(0x2068) ||
            name || char(0x2069) || '. Duyệt ở Bang Hội · Đơn xin gia nhập.'),
        (SELECT 'admission/' || id FROM clans WHERE text = 'Đã nhận vào bang ' || char(0x2068) ||
            name || char(0x2069) || '.'), '')
    WHERE kind = 3 AND NOT read;)"});
    // Ids grow with each insert, so the lowest ones are the oldest letters and a run looks at a
    // limited batch of them. Unread letters are deleted as well.
    KeepForAMonth(realm, R"(DELETE FROM messages WHERE sent < ?
        AND id IN (SELECT id FROM messages ORDER BY id LIMIT ?))");
}

}  // namespace Orvessa::Keepwright::Server
