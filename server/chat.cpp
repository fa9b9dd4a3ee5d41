/*
 * Keeps the chat of clans: members send messages, poll for new ones and report those of others.
 * InstallChat ties the requests to Send, HandlePoll and Report, and all three take the channel
 * from ChannelOf, that is, from the sender's stored membership. Messages sit in an archive that
 * Send trims after each insert, while reports hold their own copy of the text.
 */
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/clan.hpp"
#include "data/constants.hpp"
#include "data/player_text.hpp"
#include "server/accounts/account.hpp"
#include "server/clan/clans.hpp"
#include "server/frame/request.hpp"
#include "server/frame/wording.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// A report refers to its message by a plain number without a foreign key, so trimming the archive
// leaves the report in place.
constexpr Sql kFirstStep = R"(
    CREATE TABLE IF NOT EXISTS chat_messages (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        clan INTEGER NOT NULL REFERENCES clans ON DELETE CASCADE,
        sender INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        time INTEGER NOT NULL,
        text TEXT NOT NULL
    );
    CREATE TABLE IF NOT EXISTS chat_reports (
        reporter INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        message INTEGER NOT NULL,
        sender INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        time INTEGER NOT NULL,
        text TEXT NOT NULL,  -- a copy: the message leaves the archive
        PRIMARY KEY (reporter, message)
    );
)";

/// server/tables/chat.json.
struct ChatRules {
    // Counted over the last 24 hours, not by calendar day. With 3, the fourth report within that
    // time is refused.
    int reportsADay = 0;
};
RECORD(ChatRules, reportsADay);

enum class SendStatus { NotSaved = 0, Saved = 1, Banned = 2, OnlyInAClan = 3 };
enum class ReportStatus { NoSuchMessage = 0, Filed = 1, TooMany = 2 };

const ChatRules& ChatRulesOf(Realm& realm) {
    return realm.tables.Get<ChatRules>("chat");
}

/// The sender's own clan, whichever clan the packet names.
std::optional<ClanId> ChannelOf(const Request& request, Data::ChatType type) {
    // Empty both for an account without a clan and for any type other than clan.
    const std::optional<Membership> membership = MembershipOf(request.realm, request.account);
    return membership && type == Data::ChatType::clan ? std::optional(membership->clan)
                                                      : std::nullopt;
}

/// As it was typed: the client doubles every apostrophe.
std::string CleanText(std::string_view encoded) {
    // Decoding comes first, as the doubled apostrophes are looked for in the decoded text: "it''s"
    // becomes "it's".
    return OneLine(Strings::Replace(Data::DecodeString(encoded), "''", "'"));
}

SendStatus Send(Request& request) {
    Realm& realm = request.realm;
    // The text stands before the type in the packet, so these two reads must keep their order.
    // They also come before any refusal.
    const std::string text = CleanText(request.packet.ReadString());
    const auto clan = ChannelOf(request, static_cast<Data::ChatType>(request.packet.ReadInt()));
    if (FindAccount(realm, request.account).value().banned) {
        return SendStatus::Banned;
    }
    if (!clan) {
        return SendStatus::OnlyInAClan;
    }
    if (text.empty()) {
        return SendStatus::NotSaved;
    }
    realm.db.Run("INSERT INTO chat_messages VALUES (NULL, ?, ?, ?, ?)", clan, request.account,
                 realm.clock.Now(), Unicode::Truncate(text, Data::longestChatMessage));
    // In SQLite, LIMIT -1 means no limit, so this picks everything after the newest messages that
    // may stay. With room for 50, the 51st newest goes.
    realm.db.Run(R"(DELETE FROM chat_messages WHERE id IN
                    (SELECT id FROM chat_messages WHERE clan = ? ORDER BY id DESC LIMIT -1 OFFSET ?))",
                 clan, Data::clanChatArchiveMaxMessages);
    return SendStatus::Saved;
}

void HandlePoll(Request& request) {
    const auto type = static_cast<Data::ChatType>(request.packet.ReadInt());
    // Only messages with a higher id are sent. AUTOINCREMENT does not give an id out twice, so
    // this mark stays good even after older messages are trimmed.
    const std::int64_t newestHeld = request.packet.ReadLong();
    const std::vector<Row> rows = request.realm.db.Rows(R"(
        SELECT chat_messages.*, name FROM chat_messages JOIN accounts ON accounts.id = sender
        WHERE clan = ? AND chat_messages.id > ? ORDER BY chat_messages.id)",
                                                        ChannelOf(request, type), newestHeld);
    std::vector<Data::CharMessage> messages;
    for (const Row& row : rows) {
        // Names and texts are stored decoded, so they are encoded again on the way out.
        messages.push_back({.id = row.Long("id"),
                            .accountID = row.Long("sender"),
                            .name = Data::EncodeString(row.Text("name")),
                            .type = Data::ChatType::clan,
                            .clanID = row.Long("clan"),
                            .message = Data::EncodeString(row.Text("text")),
                            .time = row.Time("time").Format("yyyy-MM-dd HH:mm:ss")});
    }
    request.Answer(messages, type);
}

ReportStatus Report(Request& request) {
    Realm& realm = request.realm;
    // A message from another clan or from the reporter is answered like one that does not exist.
    const std::optional<Row> message = realm.db.FirstRow(
        "SELECT * FROM chat_messages WHERE id = ? AND clan = ? AND sender != ?",
        request.packet.ReadLong(), ChannelOf(request, Data::ChatType::clan), request.account);
    if (!message) {
        return ReportStatus::NoSuchMessage;
    }
    // A count gives one row even when nothing matches, so the result can be used without a check.
    const Row recent =
        *realm.db.FirstRow("SELECT count(*) AS n FROM chat_reports WHERE reporter = ? AND time > ?",
                           request.account, realm.clock.Now() - TimeSpan{TimeSpan::kTicksPerDay});
    if (recent.Int("n") >= ChatRulesOf(realm).reportsADay) {
        return ReportStatus::TooMany;
    }
    // Reporting the same message twice meets the primary key: the first row stays as it was, and
    // the answer is still Filed.
    realm.db.Run("INSERT OR IGNORE INTO chat_reports VALUES (?, ?, ?, ?, ?)", request.account,
                 message->Long("id"), message->Long("sender"), realm.clock.Now(),
                 message->Text("text"));
    return ReportStatus::Filed;
}

}  // namespace

void InstallChat(Realm& realm) {
    ChatRulesOf(realm);  // a damaged table stops the start
    realm.schema.Add("chat", {kFirstStep});
    realm.router.On(RequestsID::GETCHATS, HandlePoll);
    // Banned accounts are let through here so that Send itself can answer them with Banned.
    realm.router.On(
        RequestsID::SENDCHAT, [](Request& request) { request.Answer(Send(request)); },
        Access::EvenBanned);
    realm.router.On(RequestsID::REPORTCHAT,
                    [](Request& request) { request.Answer(Report(request)); });
}

}  // namespace Orvessa::Keepwright::Server
