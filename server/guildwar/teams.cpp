/*
 * Keeps the teams that clans send to war and finds rivals for them. A team is one row in
 * guild_teams with a row in guild_posts for each fighter; it waits while its war is 0. Officers
 * are checked by WhyNoTeam before RegisterTeam stores their choice, while clans led by a computer
 * player are entered by RegisterBotTeams. Waiting teams are then paired with one another, or after
 * a delay with a clan of computer players that is filled up until it matches. All of this state
 * lives in the database, so each pass starts from what the last one stored.
 */
#include "server/guildwar/teams.hpp"

#include <algorithm>
#include <cstdlib>
#include <set>

#include <fmt/format.h>

#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "data/constants.hpp"
#include "server/battle/bots.hpp"
#include "server/guildwar/activity.hpp"
#include "server/guildwar/bots.hpp"
#include "server/guildwar/rules.hpp"
#include "server/guildwar/wars.hpp"

namespace Orvessa::Keepwright::Server {

// ---- A team

namespace {

// The primary keys carry two rules: a clan has one team at a time, and an account holds one post
// at a time, whichever clan it is for. Posts refer to their team, so the team has to be inserted
// first, and deleting a team takes its posts along.
constexpr Sql kFirstStep = R"(
    CREATE TABLE guild_teams (
        clan INTEGER PRIMARY KEY REFERENCES clans ON DELETE CASCADE,
        size INTEGER NOT NULL,
        registered INTEGER NOT NULL,
        war INTEGER NOT NULL DEFAULT 0  -- of guild_wars
    );
    CREATE TABLE guild_posts (
        account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,
        clan INTEGER NOT NULL REFERENCES guild_teams ON DELETE CASCADE,
        place INTEGER NOT NULL,  -- from 1, the strongest town first
        orders_used INTEGER NOT NULL DEFAULT 0
    );
    CREATE INDEX guild_posts_by_clan ON guild_posts (clan, place);
)";

std::vector<GuildPost> PostsOf(Realm& realm, ClanId clan) {
    std::vector<GuildPost> posts;
    for (const Row& row :
         realm.db.Rows("SELECT * FROM guild_posts WHERE clan = ? ORDER BY place", clan)) {
        posts.push_back({.account = row.Long("account"), .ordersUsed = row.Int("orders_used")});
    }
    return posts;
}

GuildTeam TeamIn(Realm& realm, const Row& row) {
    const ClanId clan = row.Long("clan");
    return {.clan = clan,
            .size = row.Int("size"),
            .registered = row.Time("registered"),
            .war = row.Long("war"),
            .posts = PostsOf(realm, clan)};
}

// Looks at posts for any clan, so somebody who changed clans is still bound by the post he holds
// for the former one.
bool IsInATeam(Realm& realm, AccountId account) {
    return realm.db.FirstRow("SELECT 1 FROM guild_posts WHERE account = ?", account).has_value();
}

// The count must be exactly an allowed size; nothing is rounded down here, unlike in PickTeam.
bool IsTeamSize(std::size_t count) {
    return std::ranges::count(Data::clanWarAvailableCounts, static_cast<int>(count)) > 0;
}

bool IsLongEnoughIn(Realm& realm, AccountId member) {
    return TimeInClan(realm, member).TotalMinutes() >= GuildWarRulesOf(realm).memberMinutes;
}

/// A member of the clan, there for long enough, and free.
bool MayFight(Realm& realm, ClanId clan, AccountId member) {
    const std::optional<Membership> membership = MembershipOf(realm, member);
    // The ids may come straight from a client, so an account without a clan or from another one
    // has to fail here. The clan is compared before the time in it is asked for.
    return membership && membership->clan == clan && IsLongEnoughIn(realm, member) &&
           !IsInATeam(realm, member);
}

}  // namespace

// Null for an account that is not in the team. The pointer leads into `posts` and is good only as
// long as this team lives and its posts are left alone.
const GuildPost* GuildTeam::PostOf(AccountId account) const {
    return FindIn(posts, account, &GuildPost::account);
}

// Finds a team that waits as well as one that is at war, so a clan in a war counts as registered.
std::optional<GuildTeam> GuildTeamOf(Realm& realm, ClanId clan) {
    const auto row = realm.db.FirstRow("SELECT * FROM guild_teams WHERE clan = ?", clan);
    return row ? std::optional(TeamIn(realm, *row)) : std::nullopt;
}

std::vector<AccountId> EligibleMembers(Realm& realm, ClanId clan) {
    std::vector<AccountId> members = MembersOf(realm, clan);
    std::erase_if(members, [&](AccountId member) { return !MayFight(realm, clan, member); });
    return members;
}

// An empty text means that the team may be registered. RegisterTeam checks none of this itself, so
// requests from players must pass here first.
std::string WhyNoTeam(Realm& realm, AccountId officer, const std::vector<AccountId>& members) {
    const std::optional<ClanId> clan = ClanLedBy(realm, officer, Data::clanRanksWithWarPermission);
    if (!clan) {
        return "Chỉ Bang Chủ và Phó Bang Chủ được đăng ký đội.";
    }
    if (GuildTeamOf(realm, *clan)) {
        return "Bang đã đăng ký đội rồi.";
    }
    if (!IsTeamSize(members.size())) {
        return "Đội ra trận phải có 5, 10, 15 hoặc 20 người.";
    }
    // The set uncovers an id given twice: five ids with one repeated leave four. Such a list would
    // pass the size check and then break the primary key of guild_posts.
    const bool isProper = std::set(members.begin(), members.end()).size() == members.size() &&
                          std::ranges::all_of(members, [&](AccountId member) {
                              return MayFight(realm, *clan, member);
                          });
    return isProper ? "" : "Có người chưa đủ điều kiện ra trận.";
}

void RegisterTeam(Realm& realm, ClanId clan, const std::vector<AccountId>& members) {
    // The column `war` is left to its default of 0, which makes the team wait for a rival.
    realm.db.Run("INSERT INTO guild_teams (clan, size, registered) VALUES (?, ?, ?)", clan,
                 members.size(), realm.clock.Now());
    for (const AccountId member : members) {
        // Place 0 is a placeholder until all posts exist and can be ranked together.
        realm.db.Run("INSERT INTO guild_posts (account, clan, place) VALUES (?, ?, 0)", member,
                     clan);
    }
    // Ranks by hall level, then trophies, and the account settles ties, so places run from 1
    // without gaps or repeats. Halls of 9 with 300 trophies, 9 with 500 and 8 get places 2, 1 and
    // 3.
    realm.db.Run(R"(
        UPDATE guild_posts SET place = ranked.place
        FROM (SELECT account, row_number() OVER (ORDER BY hall_level DESC, trophies DESC, account)
                  AS place
              FROM towns WHERE account IN (SELECT account FROM guild_posts WHERE clan = ?1)) ranked
        WHERE guild_posts.account = ranked.account)",
                 clan);
    NoteActivity(realm, clan, fmt::format("Đã đăng ký ra trận: {} người", members.size()));
}

void AddTeamSchema(Realm& realm) {
    realm.schema.Add("guild_teams", {kFirstStep});
}

// ---- The way to a rival

namespace {

bool HasPlayerOnline(Realm& realm, ClanId clan) {
    return std::ranges::any_of(MembersOf(realm, clan), [&](AccountId member) {
        return !IsBot(realm, member) && realm.peers.IsOnline(member);
    });
}

/// As many of the clan as a war allows, its players first; none when it is short of people, or
/// while nobody would see the war.
std::vector<AccountId> PickTeam(Realm& realm, ClanId clan) {
    if (!HasPlayerOnline(realm, clan)) {
        return {};
    }
    std::vector<AccountId> members = EligibleMembers(realm, clan);
    // The partition is stable, so players and bots each keep their order from EligibleMembers.
    // Cutting the list below drops bots before it drops a player.
    const auto bots = std::ranges::stable_partition(
        members, [&](AccountId member) { return !IsBot(realm, member); });
    const bool hasPlayer = bots.begin() != members.begin();
    int size = 0;
    for (const int allowed : Data::clanWarAvailableCounts) {
        // The largest size that fits wins as the sizes rise: 17 eligible members give 15, and 4
        // give 0.
        size = hasPlayer && allowed <= Count(members) ? allowed : size;
    }
    members.resize(size);
    return members;
}

bool HasRested(Realm& realm, ClanId clan) {
    const std::optional<TimeSpan> rest = RestSinceWar(realm, clan);
    // A clan without an earlier war has no rest to measure and may register at once.
    return !rest || rest->TotalMinutes() >= GuildWarRulesOf(realm).restMinutes;
}

std::vector<TownSketch> TownsOf(Realm& realm, const GuildTeam& team) {
    std::vector<TownSketch> towns;
    // Posts come in order of place, so the strongest town is the first to be matched in MusterIn.
    for (const GuildPost& post : team.posts) {
        towns.push_back(SketchOf(realm, post.account));
    }
    return towns;
}

/// A clan of computer players, and how far it can match a team.
struct Muster {
    ClanId clan = 0;
    // Everybody in the clan, also those still posted elsewhere, because the limit on clan size
    // counts them too.
    int members = 0;
    std::vector<AccountId> team;
    std::vector<TownSketch> lacking;
};

/// Whoever still fights for a former clan is passed over.
Muster MusterIn(Realm& realm, ClanId clan, const std::vector<TownSketch>& wanted) {
    const std::vector<AccountId> members = MembersOf(realm, clan);
    Muster muster{.clan = clan, .members = Count(members)};
    std::vector<std::pair<AccountId, TownSketch>> free;
    for (const AccountId member : members) {
        if (!IsInATeam(realm, member)) {
            free.emplace_back(member, SketchOf(realm, member));
        }
    }
    // Takes the first free member that fits and does not go back on that choice. Removing him
    // keeps one member from standing in for two towns.
    for (const TownSketch& town : wanted) {
        const auto match = std::ranges::find_if(
            free, [&](const auto& member) { return IsCounterpart(member.second, town); });
        if (match == free.end()) {
            muster.lacking.push_back(town);
        } else {
            muster.team.push_back(match->first);
            free.erase(match);
        }
    }
    return muster;
}

/// The clan that lacks the fewest, of those that have room for them and were not among the last
/// rivals.
std::optional<Muster> BestMuster(Realm& realm, ClanId clan, const std::vector<TownSketch>& wanted) {
    constexpr int kLastRivals = 3;
    std::optional<Muster> best;
    // Leaves out clans that have a team and clans with even one player in them. The inner query
    // picks the opposite side of each recent war: for clan 7, wars 7 against 3 and 5 against 7
    // give 3 and 5. The limit counts wars, so two against the same rival use up two of the three.
    for (const Row& row : realm.db.Rows(R"(
             SELECT id FROM clans WHERE id NOT IN (SELECT clan FROM guild_teams) AND id NOT IN
                 (SELECT clan FROM clan_members WHERE account NOT IN (SELECT account FROM bots))
             AND id NOT IN (SELECT iif(clan1 = ?1, clan2, clan1) FROM wars
                            WHERE ?1 IN (clan1, clan2) ORDER BY id DESC LIMIT ?2)
             ORDER BY id)",
                                        clan, kLastRivals)) {
        Muster muster = MusterIn(realm, row.Long("id"), wanted);
        const bool hasRoom = muster.members + Count(muster.lacking) <= Data::clanMaxMembers;
        // Strictly fewer, so that among equals the clan with the lowest id stays.
        if (hasRoom && (!best || muster.lacking.size() < best->lacking.size())) {
            best = std::move(muster);
        }
    }
    return best;
}

void MusterRivalOf(Realm& realm, const GuildTeam& team) {
    const std::optional<Muster> muster = BestMuster(realm, team.clan, TownsOf(realm, team));
    if (!muster) {
        return;
    }
    // One recruit for each call. He is stored as a member, so the next call finds him as a match
    // and the clan lacks one fewer.
    if (!muster->lacking.empty()) {
        AddMember(realm, muster->clan, RecruitLike(realm, muster->lacking.front()),
                  Data::ClanRank::member);
        return;
    }
    // Nothing is lacking, so this team has one counterpart for each post of the other and the same
    // size.
    RegisterTeam(realm, muster->clan, muster->team);
    DeclareGuildWar(realm, team, GuildTeamOf(realm, muster->clan).value());
}

/// The teams that wait for a rival, the first to register first.
std::vector<GuildTeam> WaitingGuildTeams(Realm& realm) {
    std::vector<GuildTeam> teams;
    for (const Row& row :
         realm.db.Rows("SELECT * FROM guild_teams WHERE war = 0 ORDER BY registered")) {
        teams.push_back(TeamIn(realm, row));
    }
    return teams;
}

/// Hall levels: the strongest, the average, the weakest.
using TeamShape = std::array<int, 3>;

TeamShape ShapeOfTeam(Realm& realm, const GuildTeam& team) {
    // An aggregate without grouping returns one row in any case, so there is a value to take.
    const Row row = realm.db
                        .FirstRow(R"(
        SELECT max(hall_level) AS strongest, avg(hall_level) AS average, min(hall_level) AS weakest
        FROM guild_posts JOIN towns USING (account) WHERE clan = ?)",
                                  team.clan)
                        .value();
    return {row.Int("strongest"), RoundToInt(row.Real("average")), row.Int("weakest")};
}

/// Whether two teams would make a fair war.
bool AreAlike(Realm& realm, const GuildTeam& one, const GuildTeam& other) {
    const TeamShape first = ShapeOfTeam(realm, one);
    const TeamShape second = ShapeOfTeam(realm, other);
    const int gap = GuildWarRulesOf(realm).shapeGap;
    // Strongest, average and weakest are compared one by one. With a gap of 1, halls of 10, 8, 6
    // and 9, 8, 7 are alike, but 10, 8, 6 and 10, 8, 4 are not.
    return one.size == other.size && std::ranges::equal(first, second, [gap](int here, int there) {
               return std::abs(here - there) <= gap;
           });
}

}  // namespace

void PairTeams(Realm& realm) {
    const std::vector<GuildTeam> teams = WaitingGuildTeams(realm);
    for (auto team = teams.begin(); team != teams.end(); ++team) {
        // Starts behind the current team, so each pair is compared once and no team meets itself.
        // AreAlike gives the same result either way round.
        const auto rival = std::find_if(team + 1, teams.end(), [&](const GuildTeam& other) {
            return AreAlike(realm, *team, other);
        });
        if (rival != teams.end()) {
            DeclareGuildWar(realm, *team, *rival);
            return;  // The rest have their turn next time.
        }
    }
}

void RegisterBotTeams(Realm& realm) {
    for (const ClanId clan : ClansOfPlayers(realm)) {
        // The leader must be a computer player: where a player leads, registering stays his
        // decision.
        if (IsLedByBot(realm, clan) && !GuildTeamOf(realm, clan) && HasRested(realm, clan)) {
            if (const std::vector<AccountId> team = PickTeam(realm, clan); !team.empty()) {
                RegisterTeam(realm, clan, team);
            }
        }
    }
}

void MusterRivals(Realm& realm) {
    constexpr double kSecondsForPlayers = 12.0;  // Other players come first.
    // Going on after a declaration does no harm to this list, because a rival mustered here was
    // registered after the list was read.
    for (const GuildTeam& team : WaitingGuildTeams(realm)) {
        if ((realm.clock.Now() - team.registered).TotalSeconds() >= kSecondsForPlayers) {
            MusterRivalOf(realm, team);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
