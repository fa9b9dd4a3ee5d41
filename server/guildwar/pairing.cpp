/*
 * Turns registered teams into wars. Clans led by a computer player are entered with the largest
 * team they can field, waiting teams are compared with one another, and a team that has waited
 * long enough gets a rival from a clan of computer players. The entry points keep nothing in
 * memory between calls: each reads clans and teams from the database anew. That lets the search
 * for a rival spread over several calls, each building on what the last one stored.
 */
#include "server/guildwar/pairing.hpp"

#include <algorithm>

#include "core/numbers.hpp"
#include "data/constants.hpp"
#include "server/battle/bots.hpp"
#include "server/guildwar/recruits.hpp"
#include "server/guildwar/rules.hpp"
#include "server/guildwar/wars.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

/// Other players come first.
constexpr double kSecondsForPlayers = 12.0;

/// As many of the clan as a war allows, its players first; none when it is short of people.
std::vector<AccountId> PickTeam(Realm& realm, ClanId clan) {
    std::vector<AccountId> members = EligibleMembers(realm, clan);
    const auto bots = std::ranges::stable_partition(
        members, [&](AccountId member) { return !IsBot(realm, member); });
    const bool hasPlayer = bots.begin() != members.begin();
    // Keeps the last allowed size that the eligible members can fill: with sizes 5, 10, 15 and 20
    // and 13 members it ends at 10. Without an eligible player it stays 0, and the empty result
    // means that no team is registered.
    int size = 0;
    for (const int allowed : Data::clanWarAvailableCounts) {
        size = hasPlayer && allowed <= Count(members) ? allowed : size;
    }
    members.resize(size);
    return members;
}

bool HasRested(Realm& realm, ClanId clan) {
    const std::optional<TimeSpan> rest = RestSinceWar(realm, clan);
    return !rest || rest->TotalMinutes() >= GuildWarRulesOf(realm).restMinutes;
}

// One entry for each post, repeats included: two halls of level 9 give 9 twice, and a rival has to
// match both.
std::vector<int> HallLevelsOf(Realm& realm, const GuildTeam& team) {
    std::vector<int> levels;
    for (const Row& row : realm.db.Rows(
             "SELECT hall_level FROM guild_posts JOIN towns USING (account) WHERE clan = ?",
             team.clan)) {
        levels.push_back(row.Int("hall_level"));
    }
    return levels;
}

/// A clan of computer players, and how far it can match a team.
struct Muster {
    ClanId clan = 0;
    int members = 0;
    std::vector<AccountId> team;
    std::vector<int> lacking;  ///< hall levels
};

/// Whoever still fights for a former clan is passed over.
Muster MusterIn(Realm& realm, ClanId clan, const std::vector<int>& wanted) {
    std::vector<Row> members = realm.db.Rows(R"(
        SELECT account, hall_level FROM clan_members JOIN towns USING (account)
        WHERE clan = ? AND account NOT IN (SELECT account FROM guild_posts))",
                                             clan);
    // Counts everybody in the clan, also those the query passes over, because they take up room
    // that recruits would need.
    Muster muster{.clan = clan, .members = Count(MembersOf(realm, clan))};
    for (const int level : wanted) {
        const auto match = std::ranges::find(
            members, level, [](const Row& member) { return member.Int("hall_level"); });
        if (match == members.end()) {
            muster.lacking.push_back(level);
        } else {
            muster.team.push_back(match->Long("account"));
            // A member can match one wanted hall only. For 9, 9 and 8 against free members with 9
            // and 8, two join the team and one 9 is lacking.
            members.erase(match);
        }
    }
    return muster;
}

/// The clan that lacks the fewest, of those that have room for them.
std::optional<Muster> BestMuster(Realm& realm, const std::vector<int>& wanted) {
    std::optional<Muster> best;
    for (const Row& row : realm.db.Rows(R"(
             SELECT id FROM clans WHERE id NOT IN (SELECT clan FROM guild_teams) AND id NOT IN
                 (SELECT clan FROM clan_members WHERE account NOT IN (SELECT account FROM bots))
             ORDER BY id)")) {
        Muster muster = MusterIn(realm, row.Long("id"), wanted);
        const bool hasRoom = muster.members + Count(muster.lacking) <= Data::clanMaxMembers;
        // A tie keeps the earlier clan, which has the lower id.
        if (hasRoom && (!best || muster.lacking.size() < best->lacking.size())) {
            best = std::move(muster);
        }
    }
    return best;
}

void MusterRivalOf(Realm& realm, const GuildTeam& team) {
    const std::optional<Muster> muster = BestMuster(realm, HallLevelsOf(realm, team));
    if (!muster) {
        return;
    }
    if (!muster->lacking.empty()) {
        // Adds one recruit and stops. The next call searches again and finds him among the
        // members, so a clan that lacks three declares war on the fourth call if nothing else
        // changes.
        AddMember(realm, muster->clan, RecruitOf(realm, muster->lacking.front()),
                  Data::ClanRank::member);
        return;
    }
    RegisterTeam(realm, muster->clan, muster->team);
    DeclareGuildWar(realm, team, GuildTeamOf(realm, muster->clan).value());
}

}  // namespace

void PairTeams(Realm& realm) {
    const std::vector<GuildTeam> teams = WaitingGuildTeams(realm);
    for (auto team = teams.begin(); team != teams.end(); ++team) {
        const auto rival = std::find_if(team + 1, teams.end(), [&](const GuildTeam& other) {
            return AreAlike(realm, *team, other);
        });
        if (rival != teams.end()) {
            // The list was read before this and is out of date now; going on could offer one of
            // the two a second war.
            DeclareGuildWar(realm, *team, *rival);
            return;  // The rest have their turn next time.
        }
    }
}

void RegisterBotTeams(Realm& realm) {
    for (const ClanId clan : ClansOfPlayers(realm)) {
        if (IsLedByBot(realm, clan) && !GuildTeamOf(realm, clan) && HasRested(realm, clan)) {
            if (const std::vector<AccountId> team = PickTeam(realm, clan); !team.empty()) {
                RegisterTeam(realm, clan, team);
            }
        }
    }
}

void MusterRivals(Realm& realm) {
    for (const GuildTeam& team : WaitingGuildTeams(realm)) {
        if ((realm.clock.Now() - team.registered).TotalSeconds() >= kSecondsForPlayers) {
            MusterRivalOf(realm, team);
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
