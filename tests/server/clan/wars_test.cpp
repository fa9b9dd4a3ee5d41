/*
 * Plays clan wars against a test server with a movable clock: two clans of five ask for a war, are
 * matched, fight on the second day and find the result in their reports on the third. The fixture
 * sets up both teams anew for each test, and its helpers wrap the requests to search, view and
 * attack, so that the tests mostly compare the server's answers. The search that comes second
 * makes the match, and each day skipped moves the war on by one stage.
 */
#include "server/clan/wars.hpp"

#include <gtest/gtest.h>

#include "server/accounts/account.hpp"
#include "server/army/seeds.hpp"
#include "server/army/troops.hpp"
#include "server/town/storage.hpp"
#include "tests/support/server/clansman.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using enum RequestsID;
using Testing::Clansman;

constexpr double kDay = 24 * 3600;

class Wars : public testing::Test {
protected:
    // The given accounts stay in front of the newly made ones, so ours[0] is the leader, ours[1]
    // the member and theirs[0] the rival, while theirs[1] to theirs[4] have no player behind them.
    std::vector<AccountId> Team(const std::string& name, std::vector<AccountId> members) {
        server.Do([&](Realm& realm) {
            while (members.size() < 5) {
                members.push_back(CreateAccount(realm, "Lính"));
            }
        });
        Testing::ArrangeClan(server, Testing::ClanForm(name), members);
        return members;
    }

    static int Search(Clansman& starter, const std::vector<AccountId>& team) {
        return starter.Status(STARTWAR, Data::Serialize(team));
    }

    static Data::ClanWarData View(Clansman& player) {
        Packet answer = player.Ask(OPENWAR);
        return ReadRecord<Data::ClanWarData>(answer);
    }

    /// The stars, or nothing when the server refuses.
    std::optional<int> Attack(Clansman& attacker, AccountId defender) {
        server.Do([&](Realm& realm) {
            GiveTroops(realm, attacker.Account(), Data::UnitID::barbarian, 30);
        });
        if (attacker.Ask(WARATTACK, defender).ReadLong() != defender) {
            return std::nullopt;
        }
        EXPECT_TRUE(attacker.Start(defender, Data::BattleType::war, ""));
        attacker.DeployAll();
        return attacker.End().stars;
    }

    // The order counts: the players need the server, and the teams at the end need the players'
    // accounts.
    Testing::TestServer server;
    Clansman leader{server};
    Clansman member{server};
    Clansman rival{server};
    std::vector<AccountId> ours = Team("Rồng", {leader.Account(), member.Account()});
    std::vector<AccountId> theirs = Team("Hổ Vằn", {rival.Account()});
};

TEST_F(Wars, ASearchNeedsAnOfficerAndAProperTeam) {
    EXPECT_EQ(Search(member, ours), 0);
    EXPECT_EQ(Search(leader, {ours[0], ours[1], ours[2], ours[3]}), 0);
    EXPECT_EQ(Search(leader, {ours[0], ours[1], ours[2], ours[3], ours[3]}), 0);
    EXPECT_EQ(Search(leader, {ours[0], ours[1], ours[2], ours[3], theirs[1]}), 0);

    EXPECT_EQ(Search(leader, ours), 1);
    // One search is already running, so the same team is refused this time.
    EXPECT_EQ(Search(leader, ours), 0);
    EXPECT_EQ(View(member).count, 5);
    EXPECT_EQ(member.Status(CANCELWAR), 0);
    EXPECT_EQ(leader.Status(CANCELWAR), 1);

    EXPECT_EQ(Search(leader, ours), 1);
    // Leaving is allowed while the clan still searches, but it breaks up the team and ends the
    // search.
    EXPECT_EQ(member.Status(LEAVECLAN), 1);
    EXPECT_FALSE(View(leader).searching);
}

TEST_F(Wars, UnequalTeamsAreNotMatched) {
    server.Do([&](Realm& realm) { GrowAccount(realm, rival.Account(), 9); });
    Search(rival, theirs);
    Search(leader, ours);
    EXPECT_TRUE(View(leader).searching);
}

TEST_F(Wars, AWarRunsFromItsMatchToItsReport) {
    Search(rival, theirs);
    Search(leader, ours);
    const int war = member.Receive(WARSTARTED).ReadInt();
    EXPECT_EQ(rival.Sync().warID, war);
    EXPECT_EQ(View(leader).clan1->id, leader.Sync().clanID);
    EXPECT_EQ(View(leader).clan1->war.stage, 1);
    EXPECT_FALSE(Attack(leader, theirs[1]));
    EXPECT_EQ(member.Status(LEAVECLAN), 2);
    EXPECT_EQ(leader.ActOn(KICKMEMBER, member), 0);

    server.SkipSeconds(kDay);
    const Goods stock = rival.Stock();
    EXPECT_FALSE(Attack(leader, ours[1]));
    EXPECT_EQ(Attack(leader, theirs[0]), 3) << "a town without a war layout fights as at home";
    EXPECT_EQ(Attack(leader, theirs[0]), 3);
    // Two attacks are spent, so the third is refused although its target is still open to the
    // member below.
    EXPECT_FALSE(Attack(leader, theirs[1]));
    EXPECT_EQ(Attack(member, theirs[1]), 3);
    // The repeated win counts once: 3 stars on theirs[0] and 3 on theirs[1] make 6, not 9.
    EXPECT_EQ(View(rival).clan2Stars, 6);
    EXPECT_EQ(rival.Stock(), stock);

    server.SkipSeconds(kDay);
    EXPECT_FALSE(Attack(member, theirs[2]));
    EXPECT_EQ(View(leader).id, 0);
    EXPECT_EQ(leader.Open()->trophies, 8);
    EXPECT_EQ(leader.Open()->xp, 95);
    Packet answer = leader.Ask(WARREPORTLIST);
    const Data::ClanWarData past = ReadPlainRecord<std::vector<Data::ClanWarData>>(answer).at(0);
    EXPECT_EQ(past.winnerID, leader.Sync().clanID);
    EXPECT_EQ(past.clan1Stars, 6);

    EXPECT_EQ(member.Status(LEAVECLAN), 1);
    EXPECT_FALSE(member.Ask(WARREPORT, past.id).ReadBool());
    answer = leader.Ask(WARREPORT, past.id);
    ASSERT_TRUE(answer.ReadBool());
    const auto report = ReadRecord<Data::ClanWarData>(answer);
    // The report keeps the teams as they fought: all five are counted, with the member who has
    // just left.
    EXPECT_EQ(std::ranges::count(report.clan1->members, war, &Data::ClanMember::warID), 5);
}

TEST(WarSeeds, ThePlayerCanAttackOnTheSeededDayOfBattle) {
    Testing::TestServer server({.seeds = {"midgame", "clanbattle"}});
    server.Do([](Realm& realm) {
        const AccountId player = PlantPlayer(realm);
        const Data::ClanWarData war = WarView(realm, MembershipOf(realm, player).value().clan);
        EXPECT_TRUE(MayAttackInWar(realm, player, war.clan2.value().members.at(0).id));
    });
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
