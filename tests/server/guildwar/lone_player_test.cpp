// Nobody else plays, and there is a guild war all the same.
#include <set>

#include <gmock/gmock.h>

#include "core/clock.hpp"
#include "server/accounts/seeds.hpp"
#include "server/battle/bots.hpp"
#include "server/clan/members.hpp"
#include "server/guildwar/bots.hpp"
#include "server/guildwar/teams.hpp"
#include "tests/support/server/clansman.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using Testing::GuildFighter;
using testing::HasSubstr;

/// Quiet, so that the test says when the computer players act.
class LonePlayer : public testing::Test {
protected:
    // Goes through a minute in twelve steps of five seconds and runs the work of the computer
    // players once after each, in the order in which a war comes about: recruits, admission,
    // registration, pairing, rivals, attacks.
    void PassAMinute() {
        constexpr int kStepsAMinute = 12;
        for (int step = 0; step < kStepsAMinute; ++step) {
            server.SkipSeconds(60.0 / kStepsAMinute);
            for (const auto work : {SendRecruits, AdmitApplicants, RegisterBotTeams, PairTeams,
                                    MusterRivals, AttackInWars}) {
                server.Do(work);
            }
        }
    }

    /// Gives the minutes that it took.
    template <class Condition>
    int WaitFor(const Condition& condition) {
        // The condition is asked before each minute, so 0 means that it held from the start. After
        // 40 minutes it is not asked again, so that result does not tell whether it was met:
        // callers compare with a lower limit or check the condition themselves.
        constexpr int kPatience = 40;
        int minutes = 0;
        while (minutes < kPatience && !condition()) {
            PassAMinute();
            ++minutes;
        }
        return minutes;
    }

    // Needs a war in its combat stage with the player in the team. A failed ASSERT leaves this
    // function and not the test that called it.
    void FightAndReadTheResult() {
        const ZarnGwarState war = player.Guild();
        ASSERT_TRUE(war.inRoster);
        EXPECT_THAT(player.Attack(war.enemies.at(0).id), HasSubstr("CHIẾN CÔNG"));
        // WaitFor may have given up, hence the same conditions are checked once more behind it.
        WaitFor([&] { return player.Guild().meritThem > 0 && player.Guild().log.size() > 2; });
        EXPECT_GT(player.Guild().meritThem, 0);
        EXPECT_GT(player.Guild().log.size(), 2u);
        WaitFor([&] { return !player.Guild().lastWar.empty(); });
        EXPECT_FALSE(player.Guild().lastWar.empty());
    }

    // This is the name under which clients are told of the combat stage.
    bool IsInCombat() { return player.Guild().warStage == "giaochien"; }

    Testing::TestServer server{{.seeds = {"quiet", "clans"}}};
    GuildFighter player{server, "Một Mình"};
};

TEST_F(LonePlayer, JoinsABotsClanAndFightsWithinTwentyMinutes) {
    server.Do([&](Realm& realm) {
        // Picks a clan that takes requests, as the expected answer shows, so that one of its
        // computer players has to admit him first.
        const ClanId clan =
            realm.db.FirstRow("SELECT id FROM clans WHERE join_type = 1")->Long("id");
        EXPECT_EQ(JoinClan(realm, player.Account(), clan), JoinStatus::Requested);
    });
    // The time has to suffice for his admission, for a team and a rival, and for the stages before
    // combat.
    EXPECT_LE(WaitFor([&] { return IsInCombat(); }), 15);

    const std::int64_t taken = player.Guild().enemies.at(0).id;
    // The attack is ordered and the battle started, but not ended before the allies have had their
    // chance. Meanwhile the target counts as taken.
    ASSERT_TRUE(player.Guild(GuildWarOperation::Attack, std::to_string(taken)).ok);
    ASSERT_TRUE(player.Start(player.Base()));
    const int hits = player.Guild().enemies.at(0).hits;
    // Merit shows that the allies have begun to attack. The further minute gives them time to
    // strike the taken target as well, if they were going to.
    WaitFor([&] { return player.Guild().meritUs > 0; });
    PassAMinute();
    EXPECT_EQ(player.Guild().enemies.at(0).hits, hits) << "allies leave it to him";
    player.End();
    FightAndReadTheResult();
}

TEST_F(LonePlayer, FoundsAClanWhereComputersApplyAndRegistersATeam) {
    Testing::ArrangeClan(server, Testing::ClanForm("Rồng", Data::ClanJoinType::TakingJoinRequests),
                         {player.Account()});
    PassAMinute();
    const std::vector<Data::JoinRequest> applicants = player.Applicants();
    ASSERT_GE(applicants.size(), 4u);
    for (const Data::JoinRequest& applicant : applicants) {
        EXPECT_EQ(player.Status(RequestsID::JOINRESPONSE, applicant.id, true), 1);
    }
    // PassAMinute does not include the strikes of computer players on the boss, so this work is
    // run by hand. One call puts one name on the list.
    server.Do(StrikeABoss);
    EXPECT_LT(player.Guild().bossHp, player.Guild().bossHpMax);
    EXPECT_EQ(player.Guild().bossTop.size(), 1u);
    // New members are not eligible at once, so time has to pass until there are enough for a team.
    WaitFor([&] { return player.Guild().eligibleCount >= 5; });

    std::vector<AccountId> team;
    // Takes the first five eligible members in the order of the list, the number that a team has.
    for (const ZarnGwarMember& member : player.Guild().members) {
        if (member.eligible && team.size() < 5) {
            team.push_back(member.id);
        }
    }
    EXPECT_TRUE(player.Register(team).ok);
    EXPECT_LE(WaitFor([&] { return IsInCombat(); }), 10);
    // One of the team leaves the clan in the middle of the war, which has to reach its result all
    // the same.
    server.Do([&](Realm& realm) { RemoveMember(realm, team.back()); });
    FightAndReadTheResult();
}

// A refusal keeps the computer players away for the next minute, but not for good: after an hour
// somebody applies again.
TEST_F(LonePlayer, IsNotAskedAgainByThoseWhomHeDeclined) {
    Testing::ArrangeClan(server, Testing::ClanForm("Rồng", Data::ClanJoinType::TakingJoinRequests),
                         {player.Account()});
    PassAMinute();
    for (const Data::JoinRequest& applicant : player.Applicants()) {
        EXPECT_EQ(player.Status(RequestsID::JOINRESPONSE, applicant.id, false), 1);
    }
    PassAMinute();
    EXPECT_TRUE(player.Applicants().empty());
    server.SkipSeconds(3600);
    PassAMinute();
    EXPECT_FALSE(player.Applicants().empty());
}

// Makes a fighter the best choice for a second clan while he still holds a post in the war of his
// first one. The second clan must go to war without him.
TEST(GuildCompany, LeavesOutWhoStillFightsForAFormerClan) {
    Testing::TestServer server({.seeds = {"quiet", "midgame", "sect", "guildcombat"}});
    server.Do([](Realm& realm) {
        const ClanId ofPlayer = MembershipOf(realm, PlantPlayer(realm)).value().clan;
        // Taken from the side opposite the seeded player, and his town is noted before he leaves,
        // as the pattern for the recruits.
        const AccountId fighter = GuildWarOf(realm, ofPlayer).value().them.posts.back().account;
        const TownSketch town = SketchOf(realm, fighter);
        RemoveMember(realm, fighter);
        // Clears the waits, so that none stands in the way when he is put into another clan below.
        realm.db.Run("DELETE FROM clan_waits");
        // Each is his counterpart, so that he would be the first choice of his new clan.
        const auto recruit = [&] { return RecruitLike(realm, town); };

        const ClanId clan = FoundClan(realm, recruit(), {.name = "Một"});
        for (int member = 1; member < 5; ++member) {
            AddMember(realm, clan, recruit(), Data::ClanRank::member);
        }
        // RecruitLike looks for towns like his and could have picked him. He has to be free for
        // the rival clan.
        EXPECT_FALSE(MembershipOf(realm, fighter));
        RegisterTeam(realm, clan, MembersOf(realm, clan));

        // This clan has just its founder and the fighter, so MusterRivals has to find the rest of
        // its team and is tempted to take him.
        const ClanId rival = FoundClan(realm, recruit(), {.name = "Hai"});
        AddMember(realm, rival, fighter, Data::ClanRank::member);
        realm.clock.Skip(60);
        // Several calls, since a single one need not bring the war about.
        for (int turn = 0; turn < 5; ++turn) {
            MusterRivals(realm);
        }
        const std::optional<GuildWar> war = GuildWarOf(realm, clan);
        ASSERT_TRUE(war);
        // Checked first, because his absence from any other clan would say nothing.
        EXPECT_EQ(war->them.clan, rival);
        EXPECT_EQ(war->them.PostOf(fighter), nullptr);
    });
}

// Lets a clan of computer players fight 20 wars. Neither side may win more than 14 of them, and
// wins and losses are counted separately, so a draw counts for neither.
TEST(GuildCompany, WinsAboutAsManyWarsAsItsRivals) {
    constexpr int kWars = 20;
    // Static, because EXPECT_LE takes it by reference, and the lambda captures nothing. The plain
    // constant kWars is used by value alone, which needs no capture.
    static constexpr int kMost = 14;
    Testing::TestServer server({.seeds = {"quiet", "clans", "bots"}});
    server.Do([](Realm& realm) {
        const ClanId clan = FoundClan(realm, RecruitOf(realm, 4), {.name = "Một"});
        for (int member = 1; member < 5; ++member) {
            // The founder and members 1 and 2 are asked for with 4, members 3 and 4 with 3, since
            // member / 3 is a whole number.
            AddMember(realm, clan, RecruitOf(realm, 4 - member / 3), Data::ClanRank::member);
        }
        int won = 0;
        int lost = 0;
        std::set<ClanId> rivals;
        for (int war = 0; war < kWars; ++war) {
            RegisterTeam(realm, clan, MembersOf(realm, clan));
            realm.clock.Skip(60);
            for (int turn = 0; turn < 10 && !GuildWarOf(realm, clan); ++turn) {
                MusterRivals(realm);
            }
            ASSERT_TRUE(GuildWarOf(realm, clan));
            rivals.insert(GuildWarOf(realm, clan)->them.clan);
            // Goes on by half a minute at a time, so that the attacks are spread over the war. The
            // conclusion has to be part of the loop, as nothing else here ends a war that is due.
            while (GuildWarOf(realm, clan)) {
                realm.clock.Skip(30);
                AttackInWars(realm);
                ConcludeDueGuildWars(realm);
            }
            const std::string result = LastWarOf(realm, clan);
            won += result.find("THẮNG") != result.npos ? 1 : 0;
            lost += result.find("THUA") != result.npos ? 1 : 0;
        }
        EXPECT_LE(won, kMost);
        EXPECT_LE(lost, kMost);
        // The wars must be fought against at least three different clans.
        EXPECT_GT(rivals.size(), 2u);
    });
}

// Runs none of the work by hand: the world is not quiet, and moving the clock by single seconds
// has to be enough for a computer player to join within 1000 of them.
TEST(GuildCompany, ComesByItselfInALivelyWorld) {
    constexpr int kMostSeconds = 1000;
    Testing::TestServer server({.seeds = {"clans"}});
    GuildFighter player(server);
    Testing::ArrangeClan(server, Testing::ClanForm("Rồng"), {player.Account()});
    for (int second = 0; second < kMostSeconds && player.Guild().members.size() < 2; ++second) {
        Clock::Advance(1);
    }
    EXPECT_GE(player.Guild().members.size(), 2u);
}

// Skips a whole day at once, so the war is long over when it is concluded for the first time. Its
// attacks have to be made up for then.
TEST(GuildCompany, FightsOutAWarThatEndedWhileTheServerWasOff) {
    Testing::TestServer server({.seeds = {"clans", "midgame", "sect", "guildgathering"}});
    server.SkipSeconds(24 * 3600.0);
    std::string result;
    server.Do([&](Realm& realm) {
        ConcludeDueGuildWars(realm);
        result = LastWarOf(realm, MembershipOf(realm, PlantPlayer(realm)).value().clan);
    });
    // Both numbers must begin with a digit other than 0, so each side has to have earned merit.
    EXPECT_THAT(result, testing::ContainsRegex("Chiến Công [1-9].* : [1-9]"));
}

}  // namespace
}  // namespace Orvessa::Keepwright::Server
