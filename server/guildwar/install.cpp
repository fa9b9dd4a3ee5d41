/*
 * Connects the guild war to the realm: schemas, requests, timed jobs and seeds that plant
 * ready-made situations. A request first concludes the wars that are due, then registers a team or
 * leads to a base, and is answered with a freshly built state. The war seeds build on one another:
 * the player's clan comes first, then a rival, teams for both and a war whose start is moved, so
 * that the wanted stage is reached without waiting.
 */
#include <fmt/format.h>

#include "core/numbers.hpp"
#include "data/constants.hpp"
#include "server/accounts/seeds.hpp"
#include "server/battle/encounter.hpp"
#include "server/frame/realm.hpp"
#include "server/guildwar/activity.hpp"
#include "server/guildwar/attacks.hpp"
#include "server/guildwar/boss.hpp"
#include "server/guildwar/bots.hpp"
#include "server/guildwar/news.hpp"
#include "server/guildwar/rules.hpp"
#include "server/guildwar/teams.hpp"
#include "server/guildwar/view.hpp"
#include "server/guildwar/wars.hpp"
#include "server/hero/luck.hpp"
#include "server/ledger/orders.hpp"
#include "server/topics.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// ---- The request `GUILDWAR`

void Answer(Request& request, GuildWarOperation operation, const OrderResult& result) {
    // Built after the operation has run, so even a refusal shows the client the present state.
    ZarnGwarState state = GuildWarView(request.realm, request.account);
    state.ok = result.ok;
    state.message = result.message;
    request.Answer(operation, state);
}

OrderResult Register(Realm& realm, AccountId officer, const std::string& ids) {
    const std::vector<AccountId> members = IdsIn(ids);
    if (std::string reason = WhyNoTeam(realm, officer, members); !reason.empty()) {
        return Refused(std::move(reason));
    }
    // Relies on WhyNoTeam having turned away an officer without a clan, as value() throws on an
    // empty membership.
    RegisterTeam(realm, MembershipOf(realm, officer).value().clan, members);
    return Done(fmt::format("Đã đăng ký đội {} người. Đang tìm đối thủ.", members.size()));
}

/// The answer comes first: it makes the client ready for the base that follows.
void GoTo(Request& request, GuildWarOperation operation, AccountId base) {
    const bool attacks = operation == GuildWarOperation::Attack;
    if (attacks) {
        SettleLeftBattle(request.realm, request.account);  // It may have used the last order.
    }
    // Both checks give the reason for a refusal, or an empty string when the player may go on.
    const auto whyNot = attacks ? WhyNoAttack : WhyNoScouting;
    if (const std::string reason = whyNot(request.realm, request.account, base); !reason.empty()) {
        return Answer(request, operation, Refused(reason));
    }
    Answer(request, operation, Done(""));
    (attacks ? OfferAttack : ShowBase)(request, base);
}

void Handle(Request& request) {
    // The packet is read in order, number before text. A number that matches no case is answered
    // as State, not echoed.
    const auto operation = static_cast<GuildWarOperation>(request.packet.ReadInt());
    const std::string argument = request.packet.ReadString();
    switch (operation) {
        case GuildWarOperation::Register:
            return Answer(request, operation, Register(request.realm, request.account, argument));
        case GuildWarOperation::Attack:
        case GuildWarOperation::Scout:
            return GoTo(request, operation, IdIn(argument));
        default:
            return Answer(request, GuildWarOperation::State, Done(""));
    }
}

void RouteGuildWarRequests(Router& router) {
    router.On(RequestsID::GUILDWAR, [](Request& request) {
        // Comes first, so that no order is judged by a war whose time has run out.
        ConcludeDueGuildWars(request.realm);
        Handle(request);
    });
}

// ---- Seeds

constexpr int kMembers = 24;
constexpr int kTeamSize = Data::clanWarAvailableCounts.back();

/// A leader's clan, whose other members are as strong or a little weaker. They are the same in
/// every database.
ClanId PlantGuild(Realm& realm, AccountId leader, const std::string& name, int hallLevel) {
    // Restarts the realm's dice from the length of the name, which makes the draws for the
    // recruits below repeatable. Later draws from the same dice follow on from here.
    LuckOf(realm) = Random(name.size());
    const ClanId clan = FoundClan(realm, leader,
                                  {.name = name,
                                   .joinType = Data::ClanJoinType::TakingJoinRequests,
                                   .patternColor = "F2C94C",
                                   .backgroundColor = "8B1A1A"});
    // Starts at 1, as the leader is the first of the 24. With hall 5, members 1 to 11 get hall 5
    // and 12 to 23 get hall 4; a hall of 1 goes no lower.
    for (int member = 1; member < kMembers; ++member) {
        const int weaker = member < kMembers / 2 ? 0 : 1;
        AddMember(realm, clan, RecruitOf(realm, std::max(1, hallLevel - weaker)),
                  member == 1 ? Data::ClanRank::coleader : Data::ClanRank::member);
    }
    constexpr std::int64_t kDaysAgo = 4;
    // Runs after the loop to reach everybody, the leader included.
    realm.db.Run("UPDATE clan_members SET joined = joined - ? WHERE clan = ?",
                 kDaysAgo * TimeSpan::kTicksPerDay, clan);
    return clan;
}

ClanId PlantTeamlessGuild(Realm& realm) {
    realm.seeds.Plant("guildteam");
    // PlantPlayer is called here only to learn which account leads the clan.
    return MembershipOf(realm, PlantPlayer(realm)).value().clan;
}

void RegisterStrongest(Realm& realm, ClanId clan) {
    std::vector<AccountId> team = MembersOf(realm, clan);
    // Cuts the list to the team size. A smaller clan would be filled up with default ids, so
    // kMembers must not fall below kTeamSize.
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
    // Moves a war already declared: 60 sets its start an hour later, -60 an hour earlier. The war
    // is read again afterwards, as its stage depends on the start.
    realm.db.Run("UPDATE guild_wars SET start = start + ? WHERE id = ?",
                 TimeSpan::FromSeconds(minutesAhead * 60.0).ticks, GuildWarOf(realm, clan)->id);
    return GuildWarOf(realm, clan).value();
}

/// Attacks by the weakest of one side, on the bases opposite.
void PlantHits(Realm& realm, const GuildWar& war, std::span<const GuildHit> hits) {
    // Counts down from the end: in teams of 20 the first hit is by place 19 on place 19, the next
    // by 18 on 18.
    int place = kTeamSize;
    for (GuildHit hit : hits) {
        --place;
        hit.attacker = war.us.posts.at(place).account;
        hit.defender = war.them.posts.at(place).account;
        RecordHit(realm, war, hit);
    }
}

void PlantCombat(Realm& realm) {
    const GuildWarRules& rules = GuildWarRulesOf(realm);
    // Puts the start as far back as both earlier stages last, so combat is just beginning.
    const GuildWar war = PlantWar(realm, -(rules.gatherMinutes + rules.scoutMinutes));
    constexpr GuildHit kOurs[] = {{.merit = 68, .percentage = 52, .tookHall = true},
                                  {.merit = 19, .percentage = 43},
                                  {.merit = 100, .percentage = 100, .tookHall = true}};
    constexpr GuildHit kTheirs[] = {{.merit = 31, .percentage = 69},
                                    {.merit = 74, .percentage = 64, .tookHall = true}};
    PlantHits(realm, war, kOurs);
    // Read through the rival's clan to swap the sides, since PlantHits takes its attackers from
    // us.
    PlantHits(realm, GuildWarOf(realm, war.them.clan).value(), kTheirs);
}

void PlantVictory(Realm& realm) {
    const GuildWar war = PlantWar(realm, 0);
    // One hit against none gives the player's clan the win.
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

/// Each has the seed "player" lead a clan of 24. "guildteam": it has registered no team.
/// "guildgathering" and "guildcombat": it is in a war of 20, at the beginning of that stage.
/// "guildwon": it has won a war. "guildboss": ten members have taken part this week.
void AddGuildWarSeeds(Realm& realm) {
    constexpr double kLongAhead = 60.0;  // The stage is not over before anybody has looked.
    realm.seeds.Add("guildteam", [](Realm& seeded) {
        const AccountId player = PlantPlayer(seeded);
        PlantGuild(seeded, player, "Rồng Tiên Hội", LoadTown(seeded, player).HallLevel());
    });
    realm.seeds.Add("guildgathering", [](Realm& seeded) { PlantWar(seeded, kLongAhead); });
    realm.seeds.Add("guildcombat", PlantCombat);
    realm.seeds.Add("guildwon", PlantVictory);
    realm.seeds.Add("guildboss", PlantBossHunt);
}

}  // namespace

void InstallGuildWar(Realm& realm) {
    GuildWarRulesOf(realm);  // a damaged table stops the start
    AddActivitySchema(realm);
    AddTeamSchema(realm);
    InstallGuildWars(realm);
    InstallGuildBoss(realm);
    RouteGuildWarRequests(realm.router);
    constexpr double kSecondsBetweenPairings = 2.0;
    realm.jobs.Every(kSecondsBetweenPairings, PairTeams);
    InstallGuildCompany(realm);
    InstallGuildNews(realm);
    // Only puts the seeds under their names; each is planted when asked for.
    AddGuildWarSeeds(realm);
}

}  // namespace Orvessa::Keepwright::Server
