/*
 * Plays wars between two clans of six, mostly through GuildFighter clients, and reaches into the
 * realm where a test needs a certain hit or moment. A war comes about once both clans have
 * registered five members and PairTeams has run. From then on it moves with the clock, which
 * SkipTo sets to just after the beginning of a stage. Orders, merit, pay and messages are compared
 * between the clients and the realm. The last test uses a server process of its own, which is
 * killed and started again around the end of an attack.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/files.hpp"
#include "core/strings.hpp"
#include "data/battle_report.hpp"
#include "data/guild_war_state.hpp"
#include "server/accounts/account.hpp"
#include "server/battle/encounter.hpp"
#include "server/guildwar/rules.hpp"
#include "server/guildwar/teams.hpp"
#include "server/guildwar/wars.hpp"
#include "server/hero/health.hpp"
#include "server/hero/state.hpp"
#include "server/rooms/rooms.hpp"
#include "tests/support/server/clansman.hpp"
#include "tests/support/server/room_guest.hpp"
#include "tests/support/server/server_process.hpp"
#include "tests/support/server/test_client.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

using enum GuildWarOperation;
using Testing::GuildFighter;
using testing::HasSubstr;

constexpr double kMinute = 60.0;

class GuildWarTest : public testing::Test {
protected:
    // Fills the clan up to six with fresh accounts behind the given ones, so a team of the first
    // five always leaves one out.
    std::vector<AccountId> Clan(const std::string& name, std::vector<AccountId> members) {
        server.Do([&](Realm& realm) {
            while (members.size() < 6) {
                members.push_back(CreateAccount(realm, "Lính"));
            }
        });
        Testing::ArrangeClan(server, Testing::ClanForm(name), members);
        // Members must have been in the clan for a while before they may fight. Without this wait
        // their team would be refused like that of the newcomer below.
        server.SkipSeconds(10 * kMinute);
        return members;
    }

    // Works on its own copy, so the list of the caller keeps all six. A list of fewer than five
    // would be filled up with accounts of 0.
    static std::vector<AccountId> FirstFive(std::vector<AccountId> members) {
        members.resize(5);
        return members;
    }

    /// Until this stage has just begun.
    void SkipTo(WarStage stage) {
        server.Do([stage](Realm& realm) {
            const GuildWarRules& rules = GuildWarRulesOf(realm);
            // Indexed by the number of the stage, so the entries have to stand in the order of the
            // enumerators. Each is the minute at which a stage begins, counted from the start of
            // the war.
            const double minutes[] = {0.0, rules.gatherMinutes,
                                      rules.gatherMinutes + rules.scoutMinutes,
                                      rules.MinutesInAll()};
            // Takes the first war in the table, which is the right one as long as a test has one
            // war at a time.
            const DateTime start = realm.db.FirstRow("SELECT start FROM guild_wars")->Time("start");
            const double age = (realm.clock.Now() - start).TotalSeconds();
            // Skips what is missing to the beginning of the stage and one second more. For a stage
            // that begins at minute 5, three minutes into the war, that is 300 - 180 + 1 = 121
            // seconds. It is meant for going forward.
            realm.clock.Skip(minutes[static_cast<int>(stage)] * kMinute - age + 1.0);
        });
    }

    // Both teams have to be registered before PairTeams runs. The server is quiet, so the pairing
    // is started by hand.
    void StartWar() {
        EXPECT_TRUE(leader.Register(FirstFive(ours)).ok);
        EXPECT_TRUE(rival.Register(FirstFive(theirs)).ok);
        server.Do(PairTeams);
    }

    Testing::TestServer server{{.seeds = {"quiet"}}};
    GuildFighter leader{server, "Rồng Đầu"};
    GuildFighter member{server, "Rồng Đuôi"};
    GuildFighter rival{server, "Hổ"};
    // These initializers call Clan, which uses the server and the fighters, so they have to stay
    // below them. The first account of each list is the one who can register the team.
    std::vector<AccountId> ours = Clan("Rồng", {leader.Account(), member.Account()});
    std::vector<AccountId> theirs = Clan("Hổ Vằn", {rival.Account()});
};

TEST_F(GuildWarTest, OnlyAProperTeamIsRegistered) {
    const GuildFighter newcomer(server, "Mới");
    // Joins without the ten minutes that Clan lets pass, which makes him the newcomer of the cases
    // below.
    server.Do([&](Realm& realm) {
        AddMember(realm, MembershipOf(realm, leader.Account())->clan, newcomer.Account(),
                  Data::ClanRank::member);
    });
    // Four good members and one in question, so a refusal can be due to the fifth alone.
    const auto withFifth = [this](AccountId fifth) {
        return std::vector{ours[0], ours[1], ours[2], ours[3], fifth};
    };
    // Each case names a part of the message that tells why the team is refused, so that a refusal
    // for another reason does not pass.
    const struct {
        const char* what;
        GuildFighter& officer;
        std::vector<AccountId> team;
        const char* message;
    } cases[] = {{"no rank", member, FirstFive(ours), "Bang Chủ"},
                 {"too few", leader, {leader.Account()}, "10"},
                 {"none", leader, {}, "10"},
                 {"a stranger", leader, withFifth(theirs[1]), "điều kiện"},
                 {"a newcomer", leader, withFifth(newcomer.Account()), "điều kiện"},
                 {"one twice", leader, withFifth(ours[3]), "điều kiện"},
                 {"nobody", leader, withFifth(0), "điều kiện"}};
    for (const auto& c : cases) {
        const ZarnGwarState answer = c.officer.Register(c.team);
        EXPECT_FALSE(answer.ok || answer.registered) << c.what;
        EXPECT_THAT(answer.message, HasSubstr(c.message)) << c.what;
    }

    EXPECT_THAT(leader.Register(FirstFive(ours)).message, HasSubstr("5 người"));
    EXPECT_FALSE(leader.Register(FirstFive(ours)).ok) << "a second team";
    EXPECT_EQ(std::ranges::count(member.Guild().members, true, &ZarnGwarMember::picked), 5);

    // He is the second in ours and so one of the five who were registered.
    EXPECT_EQ(member.Status(RequestsID::LEAVECLAN), 1);
    EXPECT_FALSE(leader.Guild().registered) << "a team that loses a member is no team";
}

// Walks through the stages and tries in each what belongs to a later one: scouting is refused
// while the teams gather, and attacks are refused until combat.
TEST_F(GuildWarTest, AWarRunsByTheClockAlsoOverARestart) {
    const std::string target = std::to_string(theirs[1]);
    StartWar();
    const ZarnGwarState gathering = member.Guild();
    EXPECT_EQ(gathering.warStage, "tapket");
    EXPECT_EQ(gathering.enemies.size(), 5u);
    EXPECT_EQ(gathering.enemies[0].id, rival.Account()) << "the strongest first";
    EXPECT_THAT(member.Guild(Scout, target).message, HasSubstr("Tập Kết"));
    EXPECT_FALSE(member.Guild(Attack, target).ok);

    SkipTo(WarStage::Scouting);
    EXPECT_TRUE(member.Guild(Scout, target).ok);
    // Scouting sends a base just as an attack does, but no battle may be started from it.
    EXPECT_FALSE(member.Start(member.Base())) << "a visit is no offer";
    EXPECT_FALSE(member.Guild(Attack, target).ok);

    SkipTo(WarStage::Combat);
    // After the restart the stage has to follow from what was stored, as the server has nothing
    // else to go by.
    server.Restart();
    server.Do([&](Realm& realm) {
        const ClanId clan = MembershipOf(realm, member.Account())->clan;
        EXPECT_EQ(GuildWarOf(realm, clan).value().stage, WarStage::Combat);
    });
    // He has an account but belongs to neither clan.
    GuildFighter outsider(server);
    EXPECT_FALSE(outsider.Guild(Attack, target).ok);
}

TEST_F(GuildWarTest, EachMemberHasTwoOrdersAndNothingElseIsAtStake) {
    const std::string target = std::to_string(theirs[1]);
    StartWar();
    SkipTo(WarStage::Combat);
    EXPECT_FALSE(member.Guild(Attack, std::to_string(ours[2])).ok) << "an ally";
    // The argument must be a number as a whole. Reading just the leading 12 would let this through
    // as an account.
    EXPECT_FALSE(member.Guild(Attack, "12x").ok);

    server.Do([&](Realm& realm) {
        // The hero is injured before the attack, which has to earn its merit nevertheless.
        EditHero(realm, member.Account(), [](Hero& hero) { Injure(hero, 0.0f); });
    });
    // Kept for the comparison at the end: the attacks must leave the trophies as they were.
    const Data::Player before = member.Sync();
    const std::array silver{leader.Silver(), member.Silver()};
    const std::string first = member.Attack(theirs[1]);
    EXPECT_THAT(first, HasSubstr("CHIẾN CÔNG"));
    EXPECT_THAT(first, HasSubstr("còn 1/2"));
    const int merit = leader.Guild().meritUs;
    EXPECT_GT(merit, 45);

    // Orders an attack, starts it and ends it soon, with or without troops. A failed ASSERT leaves
    // just the lambda.
    const auto attack = [&](bool sendsTroops) {
        ASSERT_TRUE(member.Guild(Attack, target).ok);
        ASSERT_TRUE(member.Start(member.Base()));
        if (sendsTroops) {
            member.DeployHeroToo();
        }
        member.End(1);
    };
    attack(/*sendsTroops=*/false);
    // An order is spent once troops have been sent. After a mere look the result still tells of
    // one left out of two.
    EXPECT_THAT(Testing::NextGuildWar(member, Result).message, HasSubstr("còn 1/2"));
    EXPECT_EQ(member.Guild().log.size(), 1u) << "he only looked";
    // Given up at once, it still costs an order, and the better attack counts.
    attack(/*sendsTroops=*/true);
    const ZarnGwarState after = member.Guild();
    EXPECT_EQ(after.ordersLeft, 0);
    EXPECT_EQ(after.meritUs, merit);
    // Both attacks on this target are counted, although one alone brings merit.
    EXPECT_EQ(after.enemies[1].hits, 2);
    EXPECT_EQ(after.log.size(), 2u);
    EXPECT_THAT(member.Guild(Attack, target).message, HasSubstr("Quân Lệnh"));
    EXPECT_EQ(member.Sync().trophies, before.trophies);
    EXPECT_EQ(member.Stock().gold, rival.Stock().gold) << "two equal towns, and no loot";

    SkipTo(WarStage::Over);
    EXPECT_THAT(leader.Guild().lastWar,
                testing::AllOf(HasSubstr("THẮNG"), HasSubstr("+120 Bạc"), HasSubstr("+95 KN")));
    EXPECT_THAT(rival.Guild().lastWar, HasSubstr("THUA"));
    EXPECT_TRUE(rival.Guild().enemies.empty());
    // The pay goes to those who attacked: 120 for him and nothing for the leader, who is in the
    // same victorious clan.
    EXPECT_EQ(member.Silver(), silver[1] + 120);
    EXPECT_EQ(leader.Silver(), silver[0]) << "he did not attack";

    Packet answer = rival.Ask(RequestsID::WARREPORTLIST);
    const auto history = ReadPlainRecord<std::vector<Data::ClanWarData>>(answer);
    ASSERT_EQ(history.size(), 1u);
    EXPECT_EQ(history[0].winnerID, leader.Sync().clanID);
    // The winners stand second in this record, which the losing side asked for, so their merit is
    // found here.
    EXPECT_EQ(history[0].clan2Stars, merit);
    EXPECT_EQ(history[0].maxStars, 500);
    answer = rival.Ask(RequestsID::OPENWAR);
    EXPECT_EQ(ReadRecord<Data::ClanWarData>(answer).id, 0) << "no war runs";
}

// Leaves an attack in three ways. Without troops there is nothing to tell. With troops, while the
// war runs, the message has the merit and the orders left. If the war was concluded first, the
// stars are told but bring no reward.
TEST_F(GuildWarTest, WhoeverLeftAnAttackHearsOfItsMeritAndCostOrThatItCameTooLate) {
    StartWar();
    SkipTo(WarStage::Combat);
    const auto attack = [this](GuildFighter& fighter) {
        ASSERT_TRUE(fighter.Guild(Attack, std::to_string(theirs[1])).ok);
        ASSERT_TRUE(fighter.Start(fighter.Base()));
    };
    attack(leader);  // and puts nobody down
    server.Do([&](Realm& realm) {
        SettleLeftBattle(realm, leader.Account());
        EXPECT_TRUE(TakeMissed(realm, leader.Account()).empty());
    });

    const auto attackAndLeave = [&] {
        attack(member);
        member.DeployHeroToo();
        // He sends no end of the battle. It stays open until the realm settles it below.
        member.Sync();
    };
    attackAndLeave();
    server.Do([&](Realm& realm) {
        SettleLeftBattle(realm, member.Account());
        // The leader put nobody down, so the greatest merit in the table is that of this one
        // attack, and the message has to name the same number.
        const int merit =
            realm.db.FirstRow("SELECT max(merit) AS merit FROM guild_hits")->Int("merit");
        EXPECT_GT(merit, 0);
        EXPECT_THAT(
            TakeMissed(realm, member.Account()),
            testing::ElementsAre(HasSubstr(fmt::format(", Chiến Công {}, Quân Lệnh còn", merit))));
    });

    // This uses his second order, and now the war ends before the battle is settled.
    attackAndLeave();
    server.Do([&](Realm& realm) {
        // The order of these calls is the point: settled before the conclusion, the battle would
        // still have counted for the war.
        ConcludeGuildWar(realm,
                         GuildWarOf(realm, MembershipOf(realm, member.Account())->clan).value());
        SettleLeftBattle(realm, member.Account());
        // The result of the war comes first and then his own battle. It must not show 0 stars,
        // which proves that the battle was played to its end although it came too late.
        EXPECT_THAT(TakeMissed(realm, member.Account()),
                    testing::ElementsAre(testing::StartsWith("BANG CHIẾN kết thúc: THẮNG"),
                                         testing::AllOf(testing::StartsWith("Trận vừa rồi: "),
                                                        testing::Not(HasSubstr(" 0 sao")),
                                                        testing::EndsWith(", không có thưởng"))));
    });
}

TEST_F(GuildWarTest, AnOpenPageMovesOnWithTheWar) {
    // Waits for the next state that the server sends on its own. The member asks for nothing in
    // this test.
    const auto next = [this] { return Testing::NextGuildWar(member, Progress); };
    StartWar();
    EXPECT_EQ(next().warStage, "tapket");
    SkipTo(WarStage::Scouting);
    EXPECT_EQ(next().warStage, "dotham");
    SkipTo(WarStage::Combat);
    EXPECT_THAT(next().stage, testing::MatchesRegex("Giao Chiến · đến [0-9][0-9]:[0-9][0-9]"));
    server.Do([&](Realm& realm) {
        const DateTime start = realm.db.FirstRow("SELECT start FROM guild_wars")->Time("start");
        EXPECT_EQ(start.Date().second, 0) << "the minute that is told is the whole truth";
        const GuildWar war = GuildWarOf(realm, MembershipOf(realm, ours[0])->clan).value();
        RecordHit(realm, war, {.attacker = ours[0], .defender = theirs[0], .merit = 10});
    });
    const ZarnGwarState struck = next();
    EXPECT_EQ(struck.meritUs, 10);
    // A state that is sent for a hit carries no message, since it answers no request of his.
    EXPECT_TRUE(struck.ok && struck.message.empty());
    SkipTo(WarStage::Over);
    ZarnGwarState over = next();
    // The end may arrive in two steps, first the stage of the final count and then the state
    // without a war. In that case the second one is the one to check.
    over = over.warStage == "tongket" ? next() : over;
    EXPECT_TRUE(over.enemies.empty());
    EXPECT_THAT(over.lastWar, HasSubstr("THẮNG"));
}

TEST_F(GuildWarTest, CallsThePlayersOfTheTeamAndTellsThemWhatHappens) {
    // Gives the next message that is not empty. States without one are passed over, as they are no
    // call. It waits for as long as none comes.
    const auto heard = [this] {
        std::string message;
        while (message.empty()) {
            Packet answer = member.Receive(RequestsID::STATE);
            message = ReadRecord<ZarnState>(answer).message;
        }
        return message;
    };
    const auto strike = [this](AccountId attacker, AccountId defender) {
        server.Do([&](Realm& realm) {
            // Looked up through the clan of the attacker, so that us is his side, whichever of the
            // two clans he belongs to.
            const GuildWar war = GuildWarOf(realm, MembershipOf(realm, attacker)->clan).value();
            RecordHit(
                realm, war,
                {.clan = war.us.clan, .attacker = attacker, .defender = defender, .merit = 9});
        });
    };
    StartWar();
    EXPECT_THAT(heard(), HasSubstr("Giao Chiến từ"));
    SkipTo(WarStage::Combat);
    EXPECT_THAT(heard(), HasSubstr("Quân Lệnh còn 2"));
    strike(rival.Account(), member.Account());
    EXPECT_THAT(heard(), HasSubstr("đánh nhà bạn"));
    // Each strike is worth 9 and each defender is struck once. With the strike above, theirs make
    // two, or 18, and ours make three, or 27.
    strike(theirs[1], ours[2]);
    strike(member.Account(), theirs[0]);
    strike(member.Account(), theirs[1]);
    strike(ours[2], theirs[2]);
    SkipTo(WarStage::Over);
    // This has to be the next message that he hears, so the strikes since the last one must have
    // told him nothing. The score is joined by no-break spaces, which keep it on one line.
    EXPECT_THAT(heard(), HasSubstr("THẮNG, Chiến Công 27\u00A0:\u00A018. Bạn nhận 120 Bạc"));
    server.Do([&](Realm& realm) {
        // He struck once and is told the score from his own side, 18 before 27. The message waits
        // with his hero because he has no connection.
        EXPECT_THAT(LoadHero(realm, theirs[1]).missed,
                    testing::ElementsAre(
                        HasSubstr("THUA, Chiến Công 18\u00A0:\u00A027. Bạn không có thưởng.")))
            << "he was away";
        EXPECT_TRUE(LoadHero(realm, theirs[2]).missed.empty()) << "he missed the whole war";
    });
}

// The call to the war is held back while he has a place in a match, also if he returns on a new
// connection. It comes once that place is gone, and just once.
TEST_F(GuildWarTest, WhoeverComesBackIntoAMatchIsCalledToTheWarOnceHeIsHome) {
    constexpr const char* kMatch = "rounds@bf";
    StartWar();
    Testing::JoinRoom(member, kMatch);
    Testing::TestClient again(server.Port());
    ASSERT_TRUE(again.SignIn(member.Tables().password));
    const auto heard = [&again] {
        Packet answer = again.Receive(RequestsID::STATE);
        return ReadRecord<ZarnState>(answer).message;
    };
    // Sends a request from home, which gives the server an occasion to call him, and tells whether
    // a STATE has come.
    const auto isCalledAtHome = [&again] {
        again.Send(RequestsID::PARTY, PartyRequest::STATUS, "");
        return again.HasReceived(RequestsID::STATE);
    };
    again.Send(RequestsID::STATE);
    // He gets the state that he asked for, but without the call, as his place in the match is
    // still kept.
    EXPECT_EQ(heard(), "");
    Testing::JoinRoom(again, kMatch);
    again.Send(RequestsID::ROOM_LEAVE);
    EXPECT_FALSE(isCalledAtHome()) << "he reads for how long his place is kept";
    // Advances the rooms by hand until they no longer keep his place. Until then he counts as
    // being in the match.
    server.Do([](Realm& realm) {
        for (int tick = 0; tick < ToTicks(10.0); ++tick) {
            realm.State<Rooms>().Advance(realm, {});
        }
    });
    EXPECT_TRUE(isCalledAtHome());
    EXPECT_THAT(heard(), HasSubstr("Giao Chiến từ"));
    // The call was delivered above and must not come a second time.
    EXPECT_FALSE(isCalledAtHome());
}

// Checks the same delay for somebody who stays in the match: both the call to combat and the pay
// at the end have to wait for him.
TEST_F(GuildWarTest, WhoeverIsInAMatchIsCalledAndPaidOnceHeIsHome) {
    constexpr const char* kMatch = "rounds@bf";
    // Reads the progress until it shows this stage. The server has then moved the war on, so that
    // a missing call is really held back and not merely late.
    const auto seeStage = [this](std::string_view stage) {
        while (Testing::NextGuildWar(member, Progress).warStage != stage) {
        }
    };
    Testing::JoinRoom(member, kMatch);
    StartWar();
    SkipTo(WarStage::Combat);
    seeStage("giaochien");
    EXPECT_FALSE(member.HasReceived(RequestsID::STATE));
    Testing::JoinRoom(member, "lab");  // which keeps no place for him
    member.Send(RequestsID::ROOM_LEAVE);
    member.Send(RequestsID::PARTY, PartyRequest::STATUS, "");
    Packet call = member.Receive(RequestsID::STATE);
    EXPECT_THAT(ReadRecord<ZarnState>(call).message, HasSubstr("Quân Lệnh còn 2"));

    Testing::JoinRoom(member, kMatch);
    // Without a hit he would have no claim to the silver that the end of the war brings.
    server.Do([&](Realm& realm) {
        const GuildWar war = GuildWarOf(realm, MembershipOf(realm, member.Account())->clan).value();
        RecordHit(realm, war, {.attacker = member.Account(), .defender = theirs[0], .merit = 9});
    });
    SkipTo(WarStage::Over);
    // An empty stage is what a client is told once the war is over.
    seeStage("");
    server.Do([&](Realm& realm) {
        // He is still in the match, so the pay is not announced to him but kept for later.
        EXPECT_THAT(TakeMissed(realm, member.Account()),
                    testing::ElementsAre(HasSubstr("Bạn nhận 120 Bạc")));
    });
}

TEST_F(GuildWarTest, WhoeverIsInTheTowerIsCalledThereAndAtHome) {
    // Passes over other messages until one tells how many orders he has left. It waits for as long
    // as none does.
    const auto awaitCall = [this] {
        std::string message;
        while (!Strings::Contains(message, "Quân Lệnh còn")) {
            Packet told = member.Receive(RequestsID::STATE);
            message = ReadRecord<ZarnState>(told).message;
        }
    };
    // The name of the room contains his account. Unlike the matches above, this place does not
    // hold the call back, and it is repeated when he comes home.
    Testing::JoinRoom(member, fmt::format("ttt1_{}@ttt", member.Account()));
    StartWar();
    SkipTo(WarStage::Combat);
    awaitCall();
    member.Send(RequestsID::ROOM_LEAVE);
    member.Send(RequestsID::PARTY, PartyRequest::STATUS, "");
    awaitCall();
}

TEST_F(GuildWarTest, AMilestoneIsPaidOnceToEachWhoTookPart) {
    StartWar();
    SkipTo(WarStage::Combat);
    const int silver = leader.Silver();
    const auto fight = [&](AccountId fighter) {
        server.Do([&](Realm& realm) {
            const GuildWar war = GuildWarOf(realm, MembershipOf(realm, fighter)->clan).value();
            RecordHit(realm, war, {.attacker = fighter, .defender = theirs[0], .merit = 10});
        });
    };
    // The leader strikes first, but his silver must stay the same until the last of the five has
    // struck: the check stands before each strike and so covers the first four.
    for (const AccountId fighter : FirstFive(ours)) {
        EXPECT_EQ(leader.Silver(), silver);
        fight(fighter);
    }
    const ZarnGwarState reached = leader.Guild();
    EXPECT_EQ(reached.milestonesDone, std::vector{5});
    EXPECT_EQ(leader.Silver(), silver + reached.milestoneSilver[0]);

    // A sixth hit, by somebody who was already paid, must not bring the reward again.
    fight(leader.Account());
    EXPECT_EQ(leader.Silver(), silver + reached.milestoneSilver[0]);
}

using enum RequestsID;
using Testing::TestClient;

// Waits for the answer to this very operation, since a running war also sends states that nobody
// has asked for.
ZarnGwarState Ask(TestClient& client, GuildWarOperation operation, const std::string& argument) {
    client.Send(GUILDWAR, operation, argument);
    return Testing::NextGuildWar(client, operation);
}

// The rule that has to survive a kill at any moment is that an order is gone exactly if its hit is
// in the log.
TEST(GuildWarKills, SpendNoOrderWithoutItsMerit) {
    Testing::ServerProcess process(
        {"--seed", "midgame", "--seed", "sect", "--seed", "guildcombat", "--seed", "signed_in"});
    // The seeds leave the token of the player in a file beside the database, named after it.
    const std::string token =
        Files::ReadText(process.DatabaseFile().string() + ".player.token").value();
    // In the first round nothing is awaited, so the kill may come before or after the settlement,
    // and both outcomes are allowed. In the second the result was received, so its hit must have
    // been stored. The rounds share a war, and the orders of the first are not given back.
    for (const bool waitsForResult : {false, true}) {
        TestClient player(process.Port());
        const auto signedIn = player.SignIn(token);
        ASSERT_TRUE(signedIn);
        const ZarnGwarState war = Ask(player, GuildWarOperation::State, "");
        const std::string target = std::to_string(war.enemies.at(0).id);
        ASSERT_TRUE(Ask(player, GuildWarOperation::Attack, target).ok);
        // The packet is read field by field in its order. Two things are needed from it: the id of
        // the opponent and the string at the end, which BATTLESTART sends back.
        Packet base = player.Receive(BATTLEFIND);
        base.ReadLong();
        const auto opponent = ReadRecord<Data::OpponentData>(base);
        base.ReadInt();
        base.ReadInt();
        player.Ask(BATTLESTART, Data::OpponentData{.id = opponent.id}, Data::BattleType::normal,
                   base.ReadString());
        // Puts the hero down before the end. An attack that sends nobody is a mere look and costs
        // no order, so there would be no hit to find.
        Data::BattleFrame frame{.frame = 1, .zarnSeq = 1};
        frame.units.push_back({.id = Data::zarnHeroDatabaseID, .x = 3, .y = 1});
        player.Send(BATTLEFRAME, frame);
        // The same end arrives twice, and the second one must not spend an order of its own
        // without a hit.
        for (int repetition = 0; repetition < 2; ++repetition) {
            player.Send(BATTLEEND, true, 1, 1);
        }
        if (waitsForResult) {
            Testing::NextGuildWar(player, GuildWarOperation::Result);
        }
        // Started again, the server has just what was stored before the kill.
        process.Kill();
        process.Start();

        TestClient again(process.Port());
        ASSERT_TRUE(again.SignIn(token));
        const ZarnGwarState after = Ask(again, GuildWarOperation::State, "");
        const auto hits = std::ranges::count(after.log, signedIn->accountID, &ZarnGwarHit::atk);
        // Two orders and one hit leave one order. An order without its hit, or a hit without its
        // order, would break the equation.
        EXPECT_EQ(after.ordersLeft, after.orders - hits);
        EXPECT_GE(hits, waitsForResult ? 1 : 0);
    }
}

}  // namespace

}  // namespace Orvessa::Keepwright::Server
