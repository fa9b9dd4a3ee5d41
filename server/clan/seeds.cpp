/*
 * Plants clans for trying things out, from the table clan_seeds. "clans" fills listed clans with
 * bots that are still free, "clanwar" gives the planted player a clan with applicants and sets a
 * rival clan searching for a war, and "clanbattle" builds on that and moves the war past its
 * preparation. PlantClan is the common step that turns a list of accounts into a clan.
 */
#include "server/clan/seeds.hpp"

#include "data/constants.hpp"
#include "server/army/seeds.hpp"
#include "server/battle/bots.hpp"
#include "server/clan/war_search.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// A team of the first size that wars allow.
constexpr std::size_t kTeamSize = Data::clanWarAvailableCounts.front();

struct ClanSeed {
    Data::Clan clan;                   ///< its name is plain text
    int bots = 1;                      ///< taken from the seed "bots"
    std::vector<std::string> members;  ///< or made anew
};
RECORD(ClanSeed, clan, bots, members);

/// server/tables/clan_seeds.json.
struct ClanSeeds {
    // Used by PlantListed; the other three fields serve PlantRivals.
    std::vector<ClanSeed> listed;
    ClanSeed own;
    ClanSeed rival;
    std::vector<std::string> applicants;
};
RECORD(ClanSeeds, listed, own, rival, applicants);

/// The first leads, then come a co-leader and an elder.
ClanId PlantClan(Realm& realm, const Data::Clan& settings, std::span<const AccountId> members) {
    // The list must not be empty, as its first account becomes the leader.
    const ClanId clan = FoundClan(realm, members.front(), settings);
    for (std::size_t index = 1; index < members.size(); ++index) {
        const Data::ClanRank rank = index == 1   ? Data::ClanRank::coleader
                                    : index == 2 ? Data::ClanRank::elder
                                                 : Data::ClanRank::member;
        AddMember(realm, clan, members[index], rank);
    }
    realm.db.Run("UPDATE clans SET level = ?, xp = ?, trophies = ? WHERE id = ?", settings.level,
                 settings.xp, settings.trophies, clan);
    return clan;
}

void PlantListed(Realm& realm, const ClanSeeds& table) {
    // The bots have to exist before clans can be filled with them.
    realm.seeds.Plant("bots");
    for (const ClanSeed& seed : table.listed) {
        std::vector<AccountId> members;
        // Runs anew for each clan, so bots placed by an earlier round are out. With 5 bots each,
        // the first clan gets the five with the most trophies and the second the next five. Bots
        // with an open join request are left alone.
        for (const Row& row : realm.db.Rows(R"(
                 SELECT account FROM bots JOIN towns USING (account)
                 WHERE account NOT IN (SELECT account FROM clan_members)
                     AND account NOT IN (SELECT account FROM join_requests)
                 ORDER BY trophies DESC LIMIT ?)",
                                            seed.bots)) {
            members.push_back(row.Long("account"));
        }
        // When no free bots remain there is nobody to lead, and the clan is skipped.
        if (!members.empty()) {
            PlantClan(realm, seed.clan, members);
        }
    }
}

std::vector<AccountId> CreatePeers(Realm& realm, const std::vector<std::string>& names) {
    // The bots get the hall level of the planted player, so that they are his equals.
    const int hallLevel = LoadTown(realm, PlantPlayer(realm)).HallLevel();
    std::vector<AccountId> bots;
    for (const std::string& name : names) {
        // Each bot is less built up than the one before: 1.0, 0.85, 0.7, 0.55, 0.4, and from the
        // sixth on 0.3.
        const double maturity = std::max(0.3, 1.0 - 0.15 * static_cast<double>(bots.size()));
        bots.push_back(CreateBot(realm, name, {.hallLevel = hallLevel, .maturity = maturity}));
    }
    return bots;
}

void PlantRivals(Realm& realm, const ClanSeeds& table) {
    std::vector<AccountId> own = CreatePeers(realm, table.own.members);
    // Put in front so that PlantClan makes the player the leader.
    own.insert(own.begin(), PlantPlayer(realm));
    const ClanId clan = PlantClan(realm, table.own.clan, own);
    for (const AccountId applicant : CreatePeers(realm, table.applicants)) {
        realm.db.Run("INSERT INTO join_requests VALUES (NULL, ?, ?, ?)", clan, applicant,
                     realm.clock.Now());
    }

    const std::vector<AccountId> rivals = CreatePeers(realm, table.rival.members);
    PlantClan(realm, table.rival.clan, rivals);
    // Only the rivals search here; the player's clan is left free to start its own search, as
    // PlantBattleDay does.
    StartWarSearch(realm, rivals.front(), rivals);
}

void PlantBattleDay(Realm& realm) {
    realm.seeds.Plant("clanwar");
    const AccountId leader = PlantPlayer(realm);
    std::vector<AccountId> team = MembersOf(realm, MembershipOf(realm, leader).value().clan);
    // The highest ranks come first in MembersOf, so the cut keeps the leader in the team.
    team.resize(kTeamSize);
    StartWarSearch(realm, leader, team);
    // Moves the start back by the whole preparation time. If that were 24 hours, a war starting at
    // noon would count from noon the day before.
    realm.db.Run("UPDATE wars SET start = start - ? WHERE id = ?",
                 Data::clanWarPrepHours * TimeSpan::kTicksPerHour,
                 WarPostOf(realm, leader).value().war);
}

}  // namespace

void AddClanSeeds(Realm& realm) {
    const ClanSeeds& table = realm.tables.Get<ClanSeeds>("clan_seeds");
    // Refers to the table held by the realm, not to a copy, so it stays usable after this function
    // returns.
    const auto plantListed = [&table](Realm& seeded) { PlantListed(seeded, table); };
    realm.seeds.Add("clans", plantListed, Seeds::Of::World);
    realm.seeds.Add("clanwar", [&table](Realm& seeded) { PlantRivals(seeded, table); });
    realm.seeds.Add("clanbattle", PlantBattleDay);
}

}  // namespace Orvessa::Keepwright::Server
