/*
 * Stores clans, their members, the waits before joining again and the requests to join. Other code
 * asks about membership through MembershipOf and the functions built on it, and changes it through
 * FoundClan, AddMember, RemoveMember and SetRank. The changes raise ClanEvents at set points, so
 * that listeners can act before a member or clan is gone. An account is in one clan at most,
 * because it is the primary key of clan_members.
 */
#include "server/clan/clans.hpp"

#include "core/numbers.hpp"
#include "core/unicode.hpp"
#include "data/constants.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// Deleting a clan takes its join requests along, but clan_members has no such rule, so the members
// must be gone first. The clan's name may be null, which lets FoundClan insert the row before its
// settings.
constexpr Sql kFirstStep = R"(
    CREATE TABLE IF NOT EXISTS clans (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        name TEXT,
        lower_name TEXT UNIQUE,
        join_type INTEGER,
        min_trophies INTEGER,
        min_hall_level INTEGER,
        pattern INTEGER,
        background INTEGER,
        pattern_color TEXT,
        background_color TEXT,
        level INTEGER NOT NULL DEFAULT 1,
        xp INTEGER NOT NULL DEFAULT 0,
        trophies INTEGER NOT NULL DEFAULT 0
    );
    CREATE TABLE IF NOT EXISTS clan_members (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        clan INTEGER NOT NULL REFERENCES clans,
        rank INTEGER NOT NULL,
        joined INTEGER NOT NULL
    );
    CREATE TABLE IF NOT EXISTS clan_waits (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        until INTEGER NOT NULL
    );
    CREATE TABLE IF NOT EXISTS join_requests (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        clan INTEGER NOT NULL REFERENCES clans ON DELETE CASCADE,
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        time INTEGER NOT NULL,
        UNIQUE (clan, account)
    );
)";
constexpr Sql kWithRefusals = R"(
    CREATE TABLE clan_refusals (
        clan INTEGER NOT NULL REFERENCES clans ON DELETE CASCADE,
        account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
        time INTEGER NOT NULL,  -- of the last one
        PRIMARY KEY (clan, account)
    );
)";

/// The first level asks for no experience, so nobody stays there.
constexpr Sql kFromTheSecondLevel = "UPDATE clans SET level = 2 WHERE level = 1";
// Given on insert, because the column's own default is still 1 and the update above touches only
// clans that exist when it runs.
constexpr int kFirstLevel = 2;

}  // namespace

std::optional<Membership> MembershipOf(Realm& realm, AccountId account) {
    const auto row = realm.db.FirstRow("SELECT * FROM clan_members WHERE account = ?", account);
    if (!row) {
        return std::nullopt;
    }
    return Membership{.clan = row->Long("clan"),
                      .rank = static_cast<Data::ClanRank>(row->Int("rank"))};
}

// Nobody is their own clan mate, and two accounts without a clan are not mates either.
bool AreClanMates(Realm& realm, AccountId one, AccountId other) {
    const std::optional<Membership> clan = MembershipOf(realm, one);
    const std::optional<Membership> otherClan = MembershipOf(realm, other);
    return one != other && clan && otherClan && clan->clan == otherClan->clan;
}

// Empty both without a clan and with a rank outside the list, so callers can't tell the two apart.
std::optional<ClanId> ClanLedBy(Realm& realm, AccountId account, std::span<const int> ranks) {
    const std::optional<Membership> membership = MembershipOf(realm, account);
    return membership && membership->IsAmong(ranks) ? std::optional(membership->clan)
                                                    : std::nullopt;
}

TimeSpan TimeInClan(Realm& realm, AccountId account) {
    const auto row =
        realm.db.FirstRow("SELECT joined FROM clan_members WHERE account = ?", account);
    // No time at all for an account without a clan.
    return row ? realm.clock.Now() - row->Time("joined") : TimeSpan();
}

int HoursInClan(Realm& realm, AccountId account) {
    // Only full hours count: 1 hour 59 minutes gives 1.
    return FloorToInt(TimeInClan(realm, account).TotalHours());
}

std::string NameOfClan(Realm& realm, ClanId clan) {
    const auto row = realm.db.FirstRow("SELECT name FROM clans WHERE id = ?", clan);
    return row ? row->Text("name") : "";
}

std::vector<AccountId> MembersOf(Realm& realm, ClanId clan) {
    std::vector<AccountId> members;
    // "rank = 0" is 1 for rank 0 and sorts it last; the others go from the lowest number up. Ranks
    // 2, 0 and 1 come out as 1, 2, 0. Among equals, whoever joined first leads, then the lower
    // account. RemoveMember takes its new leader from the front, so this order matters there.
    for (const Row& row : realm.db.Rows("SELECT account FROM clan_members WHERE clan = ? ORDER BY "
                                        "rank = 0, rank, joined, account",
                                        clan)) {
        members.push_back(row.Long("account"));
    }
    return members;
}

// The row comes first, because both calls after it need the new id. The name must have been judged
// before, as a taken one breaks the unique lower_name.
ClanId FoundClan(Realm& realm, AccountId leader, const Data::Clan& settings) {
    const ClanId clan = realm.db.Insert("INSERT INTO clans (level) VALUES (?)", kFirstLevel);
    StoreSettings(realm, clan, settings);
    AddMember(realm, clan, leader, Data::ClanRank::leader);
    return clan;
}

void StoreSettings(Realm& realm, ClanId clan, const Data::Clan& settings) {
    // Both spellings of the name are written together, since the search for taken names goes by
    // lower_name.
    realm.db.Run(R"(
        UPDATE clans SET name = ?, lower_name = ?, join_type = ?, min_trophies = ?,
            min_hall_level = ?, pattern = ?, background = ?, pattern_color = ?, background_color = ?
        WHERE id = ?)",
                 settings.name, Unicode::ToLower(settings.name), settings.joinType,
                 settings.minTrophies, settings.minTownhallLevel, settings.pattern,
                 settings.background, settings.patternColor, settings.backgroundColor, clan);
}

void AddMember(Realm& realm, ClanId clan, AccountId account, Data::ClanRank rank) {
    const DateTime now = realm.clock.Now();
    // Fails for an account that is still in a clan, because of the primary key.
    realm.db.Run("INSERT INTO clan_members VALUES (?, ?, ?, ?)", account, clan, rank, now);
    // The wait runs from joining, not from leaving. With a gap of 24 hours, a member who leaves
    // after 3 has 21 left to wait.
    realm.db.Run("REPLACE INTO clan_waits VALUES (?, ?)", account,
                 now + TimeSpan{Data::clanJoinTimeGapHours * TimeSpan::kTicksPerHour});
    // Read before the delete, which would lose the clans to tell. The events come after it, so
    // listeners find the requests already gone.
    const std::vector<Row> asked =
        realm.db.Rows("SELECT clan FROM join_requests WHERE account = ?", account);
    realm.db.Run("DELETE FROM join_requests WHERE account = ?", account);
    for (const Row& request : asked) {
        realm.State<ClanEvents>().withdrawn.Raise(realm, request.Long("clan"), account);
    }
}

void RemoveMember(Realm& realm, AccountId account) {
    const std::optional<Membership> membership = MembershipOf(realm, account);
    if (!membership) {
        return;
    }
    // Raised while the membership is still stored, so listeners can look up the clan.
    realm.State<ClanEvents>().leaving.Raise(realm, account);
    realm.db.Run("DELETE FROM clan_members WHERE account = ?", account);

    // The row is already deleted, so only the others are listed.
    const std::vector<AccountId> others = MembersOf(realm, membership->clan);
    if (others.empty()) {
        // Raised before the delete, while the clan's row can still be read.
        realm.State<ClanEvents>().disbanding.Raise(realm, membership->clan);
        realm.db.Run("DELETE FROM clans WHERE id = ?", membership->clan);
    } else if (membership->rank == Data::ClanRank::leader) {
        // Only a leader's departure needs an heir: the first in the order of MembersOf.
        SetRank(realm, others.front(), Data::ClanRank::leader);
    }
}

// Changes this one account and leaves the others' ranks alone, so handing over the lead also needs
// a call for the old leader. Without a membership, nothing changes.
void SetRank(Realm& realm, AccountId account, Data::ClanRank rank) {
    realm.db.Run("UPDATE clan_members SET rank = ? WHERE account = ?", rank, account);
}

DateTime NextJoinTime(Realm& realm, AccountId account) {
    const auto row = realm.db.FirstRow("SELECT until FROM clan_waits WHERE account = ?", account);
    // An account that has not joined a clan yet gets the default DateTime. A stored wait stays
    // after it has run out, so callers compare it with the clock.
    return row ? row->Time("until") : DateTime();
}

void AddClanSchema(Realm& realm) {
    // The later steps refer to tables that the first one makes, so the order must stay.
    realm.schema.Add("clans", {kFirstStep, kWithRefusals, kFromTheSecondLevel});
}

}  // namespace Orvessa::Keepwright::Server
