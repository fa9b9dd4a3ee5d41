/*
 * Builds ready-made guild war situations in the database under seed names. They stack: a clan
 * without a team is the base, a war adds a rival clan, two teams and a shifted start, and combat
 * or victory add recorded hits on top. The ordinary functions of play do nearly all the writing,
 * and only joining dates and the start of the war are changed directly. The order matters, since
 * teams need their clans and hits need the posts of a declared war.
 */
#include "server/guildwar/seeds.hpp"

#include "core/numbers.hpp"
#include "data/constants.hpp"
#include "server/accounts/seeds.hpp"
#include "server/guildwar/recruits.hpp"
#include "server/guildwar/rewards.hpp"
#include "server/guildwar/rules.hpp"
#include "server/guildwar/wars.hpp"
#include "server/hero/luck.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// Includes the leader. It must not be below kTeamSize, because RegisterStrongest cuts the member
// list to that size and would otherwise fill it up with empty ids.
constexpr int kMembers = 24;
constexpr int kTeamSize = Data::clanWarAvailableCounts.back();

/// A leader's clan, whose other members are as strong or a little weaker. They are the same in
/// every database.
ClanId PlantGuild(Realm& realm, AccountId leader, const std::string& name, int hallLevel) {
    // Reset before anything is rolled, so earlier use of the dice has no effect. The seed is the
    // length of the name in bytes, so names of equal length start from the same dice.
    LuckOf(realm) = Random(name.size());
    const ClanId clan = FoundClan(realm, leader,
                                  {.name = name,
                                   .joinType = Data::ClanJoinType::TakingJoinRequests,
                                   .patternColor = "F2C94C",
                                   .backgroundColor = "8B1A1A"});
    for (int member = 1; member < kMembers; ++member) {
        // With 24 members, 1 to 11 have the leader's hall level and 12 to 23 are one below it, but
        // not below 1.
        const int weaker = member < kMembers / 2 ? 0 : 1;
        AddMember(realm, clan, RecruitOf(realm, std::max(1, hallLevel - weaker)),
                  member == 1 ? Data::ClanRank::coleader : Data::ClanRank::member);
    }
    constexpr std::int64_t kDaysAgo = 4;
    // Nobody should count as a newcomer under the rule on memberMinutes. The column holds ticks,
    // hence the factor.
    realm.db.Run("UPDATE clan_members SET joined = joined - ? WHERE clan = ?",
                 kDaysAgo * TimeSpan::kTicksPerDay, clan);
    return clan;
}

ClanId PlantTeamlessGuild(Realm& realm) {
    realm.seeds.Plant("guildteam");
    // Relies on PlantPlayer giving the same account that the seed above has made leader.
    return MembershipOf(realm, PlantPlayer(realm)).value().clan;
}

void RegisterStrongest(Realm& realm, ClanId clan) {
    std::vector<AccountId> team = MembersOf(realm, clan);
    team.resize(kTeamSize);
    RegisterTeam(realm, clan, team);
}

/// A war that begins in so many minutes, or began as many ago.
GuildWar PlantWar(Realm& realm, double minutesAhead) {
    const ClanId clan = PlantTeamlessGuild(realm);
    const int hallLevel = LoadTown(realm, PlantPlayer(realm)).HallLevel();
    const ClanId rival = PlantGuild(realm, RecruitOf(realm, hallLevel), "Hắc Phong Hội", hallLevel);
    RegisterStrongest(realm, clan);
    RegisterStrongest(realm, rival);
    DeclareGuildWar(realm, GuildTeamOf(realm, clan).value(), GuildTeamOf(realm, rival).value());
    // A negative number moves the start into the past. The war is read again afterwards, since the
    // copy from before holds the old start.
    realm.db.Run("UPDATE guild_wars SET start = start + ? WHERE id = ?",
                 TimeSpan::FromSeconds(minutesAhead * 60.0).ticks, GuildWarOf(realm, clan)->id);
    return GuildWarOf(realm, clan).value();
}

/// Attacks by the weakest of one side, on the bases opposite.
void PlantHits(Realm& realm, const GuildWar& war, std::span<const GuildHit> hits) {
    int place = kTeamSize;
    for (GuildHit hit : hits) {
        // Counts down from the end of the posts: three hits use indexes 19, 18 and 17 of a team of
        // 20. There must be no more hits than posts.
        --place;
        hit.attacker = war.us.posts.at(place).account;
        hit.defender = war.them.posts.at(place).account;
        RecordHit(realm, war, hit);
    }
}

void PlantCombat(Realm& realm) {
    const GuildWarRules& rules = GuildWarRulesOf(realm);
    const GuildWar war = PlantWar(realm, -(rules.gatherMinutes + rules.scoutMinutes));
    constexpr GuildHit kOurs[] = {{.merit = 68, .percentage = 52, .tookHall = true},
                                  {.merit = 19, .percentage = 43},
                                  {.merit = 100, .percentage = 100, .tookHall = true}};
    constexpr GuildHit kTheirs[] = {{.merit = 31, .percentage = 69},
                                    {.merit = 74, .percentage = 64, .tookHall = true}};
    PlantHits(realm, war, kOurs);
    // Loaded from the rival's clan, so that its posts are "us" and supply the attackers.
    PlantHits(realm, GuildWarOf(realm, war.them.clan).value(), kTheirs);
}

void PlantVictory(Realm& realm) {
    const GuildWar war = PlantWar(realm, 0);
    // A single hit against none decides the war for the player's clan.
    constexpr GuildHit kOurs[] = {{.merit = 68, .percentage = 52, .tookHall = true}};
    PlantHits(realm, war, kOurs);
    ConcludeGuildWar(realm, war);
}

void PlantBossHunt(Realm& realm) {
    constexpr int kParticipants = 10;
    const ClanId clan = PlantTeamlessGuild(realm);
    std::vector<AccountId> members = MembersOf(realm, clan);
    members.resize(kParticipants);
    for (const AccountId member : members) {
        CountParticipant(realm, clan, member);
    }
}

}  // namespace

void AddGuildWarSeeds(Realm& realm) {
    constexpr double kLongAhead = 60.0;  // The stage is not over before anybody has looked.
    // PlantTeamlessGuild plants this seed by its name, so both texts must agree.
    realm.seeds.Add("guildteam", [](Realm& seeded) {
        const AccountId player = PlantPlayer(seeded);
        PlantGuild(seeded, player, "Rồng Tiên Hội", LoadTown(seeded, player).HallLevel());
    });
    realm.seeds.Add("guildgathering", [](Realm& seeded) { PlantWar(seeded, kLongAhead); });
    realm.seeds.Add("guildcombat", PlantCombat);
    realm.seeds.Add("guildwon", PlantVictory);
    realm.seeds.Add("guildboss", PlantBossHunt);
}

}  // namespace Orvessa::Keepwright::Server
