/*
 * Keeps a clan's recent news and pays its members silver as more of them take part in a week's
 * war. CountParticipant drives the payments: it enters a member, counts the week's participants,
 * and has Pay go through everyone for each milestone reached. RewardOnce makes these repeated
 * passes harmless, since its table remembers who has had what. Weeks come from the server's clock,
 * so a new week begins with no participants.
 */
#include "server/guildwar/activity.hpp"

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "server/frame/wording.hpp"
#include "server/guildwar/news.hpp"
#include "server/guildwar/rules.hpp"
#include "server/hero/daily.hpp"
#include "server/ledger/purse.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr int kLinesKept = 10;

constexpr Sql kActivityStep = R"(
    CREATE TABLE guild_activity (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        clan INTEGER NOT NULL REFERENCES clans ON DELETE CASCADE,
        line TEXT NOT NULL
    );
    CREATE INDEX guild_activity_by_clan ON guild_activity (clan, id);
)";

// The primary keys do the work of "only once": INSERT OR IGNORE changes no row when the key
// exists, and the callers take that as their answer.
constexpr Sql kRewardStep = R"(
    CREATE TABLE guild_participants (
        clan INTEGER NOT NULL REFERENCES clans ON DELETE CASCADE,
        week INTEGER NOT NULL,
        account INTEGER NOT NULL,  -- no reference: a milestone stays reached
        PRIMARY KEY (clan, week, account)
    );
    CREATE TABLE guild_rewards (
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        week INTEGER NOT NULL,
        what TEXT NOT NULL,
        PRIMARY KEY (account, week, what)
    );
)";

std::vector<AccountId> ParticipantsOf(Realm& realm, ClanId clan) {
    std::vector<AccountId> participants;
    // The join drops participants whose account is gone. They still count towards a milestone, but
    // guild_rewards refers to accounts and could not take a row for them.
    for (const Row& row : realm.db.Rows(R"(
             SELECT account FROM guild_participants JOIN accounts ON id = account
             WHERE clan = ? AND week = ?)",
                                        clan, ThisWeek(realm))) {
        participants.push_back(row.Long("account"));
    }
    return participants;
}

/// Pays all who have taken part, also those who came after the milestone was reached.
void Pay(Realm& realm, ClanId clan, const Milestone& milestone) {
    for (const AccountId participant : ParticipantsOf(realm, clan)) {
        // The member count serves as the reward's name, so two milestones with equal counts would
        // pay only once. The key holds no clan: whoever changes clans within a week does not get
        // the same milestone again.
        if (RewardOnce(realm, participant, ThisWeek(realm), std::to_string(milestone.members),
                       milestone.silver)) {
            TellMember(realm, participant,
                       fmt::format("Đủ {} người tham chiến: bạn nhận {} Bạc.", milestone.members,
                                   Written(milestone.silver)));
        }
    }
}

}  // namespace

void NoteActivity(Realm& realm, ClanId clan, const std::string& line) {
    realm.db.Run("INSERT INTO guild_activity (clan, line) VALUES (?, ?)", clan, line);
    // Runs after the insert, so the new line is among those kept: of a clan's ids 1 to 11, only 1
    // goes. Other clans' lines are untouched.
    realm.db.Run(R"(
        DELETE FROM guild_activity WHERE clan = ?1 AND id NOT IN
            (SELECT id FROM guild_activity WHERE clan = ?1 ORDER BY id DESC LIMIT ?2))",
                 clan, kLinesKept);
}

// Newest first. It needs no limit, because NoteActivity trims the table with each line it adds.
std::vector<std::string> RecentActivity(Realm& realm, ClanId clan) {
    std::vector<std::string> lines;
    for (const Row& row :
         realm.db.Rows("SELECT line FROM guild_activity WHERE clan = ? ORDER BY id DESC", clan)) {
        lines.push_back(row.Text("line"));
    }
    return lines;
}

int WeekOf(DateTime time) {
    // The calendar's first day was a Monday, and the players' noon is on the same date in UTC.
    const DateTime noon = StartOfDay(time) + TimeSpan{TimeSpan::kTicksPerDay / 2};
    // Noon of day 6 gives 6.5 / 7, still week 0; noon of day 7 gives 7.5 / 7, which is week 1. So
    // the number changes on a Monday.
    return FloorToInt((noon - DateTime()).TotalDays() / 7.0);
}

int ThisWeek(Realm& realm) {
    return WeekOf(realm.clock.Now());
}

// Pays only if the insert added a row, and tells the caller so. The same account, week and name
// can therefore be passed again without a second payment.
bool RewardOnce(Realm& realm, AccountId account, int week, std::string_view what, int silver) {
    const bool isFirst = realm.db.Run("INSERT OR IGNORE INTO guild_rewards VALUES (?, ?, ?)",
                                      account, week, what) > 0;
    if (isFirst) {
        Give(realm, account, {Currency::bac, silver}, Cause::guild);
    }
    return isFirst;
}

// A member's first action of the week for this clan counts; further ones return early, before any
// milestone is looked at.
void CountParticipant(Realm& realm, ClanId clan, AccountId member) {
    const bool isNew = realm.db.Run("INSERT OR IGNORE INTO guild_participants VALUES (?, ?, ?)",
                                    clan, ThisWeek(realm), member) > 0;
    if (!isNew) {
        return;
    }
    const int participants = CountParticipants(realm, clan);
    for (const Milestone& milestone : GuildWarRulesOf(realm).milestones) {
        // Not only on equality, so that latecomers are paid too: with a milestone of 10, the 11th
        // participant sets off Pay for all 11, and RewardOnce passes over the ten who have had it.
        if (participants >= milestone.members) {
            Pay(realm, clan, milestone);
        }
        // Each new participant raises the count by one, so equality holds when the milestone is
        // reached, and the news is not repeated for latecomers.
        if (participants == milestone.members) {
            NoteActivity(realm, clan,
                         fmt::format("Đủ {} người tham chiến: mỗi người +{} Bạc.",
                                     milestone.members, Written(milestone.silver)));
        }
    }
}

int CountParticipants(Realm& realm, ClanId clan) {
    // count(*) gives a row even when nobody has taken part, so value() finds one, with 0.
    return realm.db
        .FirstRow("SELECT count(*) AS count FROM guild_participants WHERE clan = ? AND week = ?",
                  clan, ThisWeek(realm))
        .value()
        .Int("count");
}

void AddActivitySchema(Realm& realm) {
    realm.schema.Add("guild_activity", {kActivityStep});
    realm.schema.Add("guild_rewards", {kRewardStep});
}

}  // namespace Orvessa::Keepwright::Server
