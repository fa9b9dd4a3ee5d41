/*
 * Drives the guild war screen with made-up answers, from picking a team through map and clan boss
 * to the start and end of an attack, and tests the team choice and the map positions by
 * themselves. OpenWith lets the real first answer arrive and then puts a prepared state over it;
 * after that Answer plays further messages from the server. Members, Clan and WarOf build on each
 * other, and the tests rely on their ids and on who is eligible. The results counter of the model
 * shows whether a request has been answered.
 */
#include "features/guildwar/guild_war.hpp"

#include <gtest/gtest.h>

#include "core/verbatim.hpp"
#include "features/guildwar/views.hpp"
#include "net/tidewire.hpp"
#include "net/wire/clan.hpp"
#include "screens/hooks.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/raid.hpp"
#include "tests/support/features/feature_test.hpp"

namespace Orvessa::Keepwright {
namespace {

using Operation = GuildWarOperation;

/// The server's answers are made up here, since a real war takes days.
class GuildWarScreen : public Testing::FeatureTest {
protected:
    using Screen = ZARN_GuildWarUI;

    /// The toast of joining a sect would lie over the pictures.
    void EnterTown() override {
        FeatureTest::EnterTown();
        PlayUntil([] { return !ToastLine::instance->IsShowing(); });
    }

    static const GuildWarModel& War() { return Screen::war; }

    void OpenWith(const ZarnGwarState& state) {
        Enter();
        // The count is taken before opening, so the wait ends with the real answer. Only then is
        // the made-up state delivered, or the real one would overwrite it.
        const int results = War().results;
        EXPECT_TRUE(ClanHooks::openGuildWar());
        EXPECT_TRUE(ShowsText("Đang tải…"));
        Await([=] { return War().results > results; });
        Answer(Operation::State, state);
    }
    static void Answer(Operation operation, const ZarnGwarState& state) {
        Receive(RequestsID::GUILDWAR, operation, state);
        RunFrames();
    }
    static void PressAndAwait(std::string_view button) {
        // Noted before the press, so an answer that comes at once still counts.
        const int results = War().results;
        Press(button);
        Await([=] { return War().results > results; });
        RunFrames();
    }
};

std::vector<ZarnGwarMember> Members(int count, std::int64_t firstId) {
    std::vector<ZarnGwarMember> members;
    // Ids run on from firstId. The member at index 2 is never eligible, so among 100 to 106 it is
    // 102. The first name contains a tag that must be shown as plain text.
    for (int i = 0; i < count; ++i) {
        members.push_back({.id = firstId + i,
                           .name = i == 0 ? "<b>Lý Thường" : fmt::format("Hiệp Khách {}", i),
                           .th = 1 + i % 12,
                           .hours = 3,
                           .eligible = i != 2,
                           .rank = i % 4,
                           .num = i + 1});
    }
    return members;
}

ZarnGwarState Clan(int members) {
    // One member fewer is eligible than the clan has, in line with Members; this needs at least
    // three members. Verbatim marks the enemy's name as text that no translation may touch.
    return {.inClan = true,
            .canManage = true,
            .ok = true,
            .clanName = "Thanh <b>Long",
            .eligibleCount = members - 1,
            .members = Members(members, 100),
            .participation = 12,
            .milestones = {10, 20},
            .activity = {"Vào trận 5 vs 5 — " + Verbatim("<b>Phe Địch")},
            .milestonesDone = {10},
            .milestoneSilver = {500}};
}

ZarnGwarState WarOf(int size) {
    // The size must be at least 2, since two enemies are changed below: 500 has taken eight hits
    // with a best of 45, and 501 has reached 100.
    ZarnGwarState war = Clan(size);
    war.registered = true;
    war.size = size;
    war.warStage = "giaochien";
    war.meritUs = 30;
    war.meritThem = 10;
    war.ordersLeft = 1;
    war.inRoster = true;
    war.allies = war.members;
    war.enemies = Members(size, 500);
    war.enemies[0].canHit = true;
    war.enemies[0].best = 45;
    war.enemies[0].hits = 8;
    war.enemies[1].best = 100;
    war.enemies[1].canHit = true;
    // The first eight entries are our attacks on 500, the rest concern 101. At 59 minutes per
    // step, entry 1 reads as 59 minutes and entry 2, with 118, as one hour.
    for (int i = 0; i < 20; ++i) {
        war.log.push_back({.atk = 100,
                           .def = i < 8 ? 500 : 101,
                           .atkName = "<b>Lý Thường",
                           .atkNum = i + 1,
                           .defNum = 2,
                           .merit = 45,
                           .pct = 60,
                           .agoMin = 59 * i,
                           .mainDown = i % 2 == 0,
                           .us = i < 8});
    }
    return war;
}

TEST_F(GuildWarScreen, ALeaderPicksAndRegistersATeam) {
    OpenWith(Clan(7));
    PhotographBoth("guild_war_roster");
    // The change of language draws the texts again, which would give a translated name away.
    ZARN_I18N::Set("en");
    RunFrames();
    EXPECT_TRUE(ShowsText("Phe Địch")) << "a name stays as it is";
    ZARN_I18N::Set("vi");
    RunFrames();
    Press("Size5");
    Press("Reg");
    EXPECT_EQ(Announced(), "Đội còn thiếu 5 người.");
    // 102 is refused, so 105 is the fifth to be picked, and the press on 106 finds the team full.
    for (const int member : {100, 101, 102, 103, 104, 105, 106}) {
        Press(fmt::format("M{}", member));
    }
    EXPECT_TRUE(Announced().starts_with("Đội đã đủ người"));
    Press("M102");
    EXPECT_TRUE(Announced().starts_with("Chưa ra trận được"));
    EXPECT_EQ(War().desk.team.Ids(), "100,101,103,104,105") << "102 is too new, and 106 too many";
    PhotographBoth("guild_war_picked");

    OrderLock& registering = Screen::war.registering;
    registering.Take();  // The answer to a first press is on its way.
    Screen::Rebuild();
    // Empties the last announcement, so that one caused by the next press would be noticed.
    Toast("");
    Press("Reg");
    EXPECT_EQ(Announced(), "") << "the team is full";
    // Calls the function of InputLock by its full name, whatever OrderLock has under the same one.
    // With the lock free, the next press does send the order.
    registering.InputLock::Answered();
    RunFrames();
    PressAndAwait("Reg");
}

TEST_F(GuildWarScreen, AsksAgainOnceANewMemberMayBePicked) {
    ZarnGwarState clan = Clan(5);
    constexpr double kSecond = 1.0 / 3600;
    // The hours are fractions, so this member is three seconds short of the time needed. The
    // screen has to notice by itself when they are over, without a press.
    clan.members[2].hours = clan.needHours - 3 * kSecond;
    OpenWith(clan);
    const int results = War().results;
    RunFor(3);
    EXPECT_EQ(War().results, results);
    PlayUntil([=] { return War().results > results; });
}

TEST_F(GuildWarScreen, TheEndOfAWarLeavesNoTeamThatAHastyPressCouldRegister) {
    ZarnGwarState war = WarOf(5);
    for (ZarnGwarMember& member : war.members) {
        // Four of the five are picked, since one is not eligible. The team on the desk takes them
        // over from the registered war.
        member.picked = member.eligible;
    }
    OpenWith(war);
    EXPECT_GT(War().desk.team.Picked(), 0);
    const int results = War().results;
    // This clan is no longer registered and nobody in it is marked as picked, so the old team must
    // go. The message comes unasked and must not count as a result.
    Answer(Operation::Progress, Clan(5));
    EXPECT_EQ(War().desk.team.Picked(), 0);
    EXPECT_EQ(War().results, results) << "it answers nothing";
}

TEST_F(GuildWarScreen, TheMapShowsABaseOrTheLog) {
    OpenWith(WarOf(20));
    // Thirteen of the twenty log entries fit, DL0 to DL12.
    EXPECT_TRUE(Showing("DL12") && !Showing("DL13"));
    EXPECT_TRUE(ShowsText("59 phút trước") && ShowsText("1 giờ trước"));
    PhotographBoth("guild_war_map");

    Press("N500");
    EXPECT_TRUE(Showing("DHit") && Showing("DScout"));
    // Seven of the eight hits are listed, but the number in brackets counts them all.
    EXPECT_TRUE(Showing("DA6") && !Showing("DA7") && ShowsText("(8)"));
    PhotographBoth("guild_war_base");
    Press("N501");
    EXPECT_TRUE(ShowsText("đánh nữa không thêm"));
    PhotographBoth("guild_war_full_base");
    // 0 is the lower end of the map, where base 514 lies, and 1 the top. Opening a base must not
    // send the map back to the top.
    Screen::I->mapScroll.list->SetPosition(kVertical, 0);
    Press("N514");
    EXPECT_TRUE(Showing("DScout")) << "the map is still where it was scrolled to";
    PhotographBoth("guild_war_map_end");
    Screen::I->mapScroll.list->SetPosition(kVertical, 1);
    // One of our own bases, so there is nothing to attack or scout. A second press closes it and
    // brings back the log.
    Press("N100");
    EXPECT_FALSE(Showing("DHit") || Showing("DScout"));
    Press("N100");
    EXPECT_TRUE(Showing("DL0"));

    ZarnState told = *ZARN_SliceClient::state;
    told.message = "BANG CHIẾN: <b>An đánh nhà bạn";
    Receive(RequestsID::STATE, told);
    // The text after the bracket is not compared, since the tag has to be broken there to be read
    // as plain text.
    EXPECT_TRUE(Announced().starts_with("BANG CHIẾN: <")) << "a name opens no tag";

    ZarnGwarState gathering = WarOf(5);
    // While the sides still gather and the base cannot be hit, neither button is offered.
    gathering.warStage = "tapket";
    gathering.enemies[0].canHit = false;
    Answer(Operation::State, gathering);
    Press("N500");
    EXPECT_FALSE(Showing("DHit") || Showing("DScout"));
}

TEST_F(GuildWarScreen, TheBossLendsItsPageToTheWholeClan) {
    ZarnGwarState clan = Clan(5);
    clan.bossLevel = 4;
    clan.bossHp = 700;
    clan.bossHpMax = 1000;
    clan.bossTries = 2;
    clan.bossDaily = 3;
    // Twelve entries, of which the page shows ten, BTop0 to BTop9.
    clan.bossTop.assign(12, "<b>An  ·  150 sát thương");
    clan.activity.clear();
    OpenWith(clan);
    PhotographBoth("guild_war_quiet");
    Press("Tab");
    PhotographBoth("guild_boss");
    EXPECT_TRUE(Showing("BTop9") && !Showing("BTop10"));
    EXPECT_TRUE(CanPress("BGo"));

    // A copy, so that the clan below still has its list.
    ZarnGwarState unhurt = clan;
    unhurt.bossTop.clear();
    Answer(Operation::State, unhurt);
    EXPECT_TRUE(ShowsText("Chưa ai đánh — hãy là người đầu tiên."));
    PhotographBoth("guild_boss_unhurt");

    clan.bossHp = 0;
    clan.bossDefeated = true;
    Answer(Operation::State, clan);
    EXPECT_FALSE(CanPress("BGo") || Showing("BBar"));
    // The beaten boss was of level 4, so the page speaks of the next one.
    EXPECT_TRUE(ShowsText("(cấp 5)"));

    Screen::Close();
    EXPECT_TRUE(ClanHooks::openGuildWar());
    EXPECT_TRUE(War().desk.bossView) << "the page that was open last";
}

TEST_F(GuildWarScreen, OnlyAnAcceptedAttackLeavesForTheBattle) {
    OpenWith(WarOf(5));
    const auto attack = [] { Stage::guildWar = {.attacking = true}; };  // as when it is asked for
    attack();
    // This answer holds a message and no war, so it ends the attack but leaves the known state as
    // it is.
    Answer(Operation::Attack, {.message = "Hết <b>Quân Lệnh"});
    EXPECT_TRUE(Screen::IsOpen() && !Stage::guildWar.attacking);
    EXPECT_EQ(War().state->enemies.size(), 5u) << "a bare refusal replaces nothing";
    EXPECT_TRUE(Announced().starts_with("Hết <"));

    attack();
    ZarnGwarState refusal = WarOf(5);
    // This refusal brings a full state along, which is taken over: the merit goes from 30 to 31.
    refusal.ok = false;
    refusal.message = "Chưa đến Giao Chiến";
    refusal.meritUs = 31;
    Answer(Operation::Attack, refusal);
    EXPECT_EQ(War().state->meritUs, 31);

    attack();
    // It arrives while the new attack still waits for its answer. The text is shown, and the
    // attack accepted next leaves for the battle all the same.
    Answer(Operation::Result, {.ok = true, .message = "CHIẾN CÔNG +10"});  // of an earlier battle
    RunFrames(2);
    EXPECT_TRUE(ShowsText("CHIẾN CÔNG +10"));
    Answer(Operation::Attack, WarOf(5));
    EXPECT_TRUE(!Screen::IsOpen() && Stage::guildWar.attacking);
    Answer(Operation::Result, {.ok = true, .message = "CHIẾN CÔNG +45"});
    EXPECT_FALSE(Stage::guildWar.attacking);
    EXPECT_EQ(War().desk.lastResult, "CHIẾN CÔNG +45");
    EXPECT_TRUE(logs.Has("[GWAR] ket qua luot danh: CHIẾN CÔNG +45"));
    // A result has no enemies in it either, and must not empty the map.
    EXPECT_EQ(War().state->enemies.size(), 5u);

    attack();
    // A lost connection ends the attack under way; a change of account also clears the war and the
    // last result.
    Tidewire::OnDisconnectedFromServer.Raise();
    EXPECT_FALSE(Stage::guildWar.attacking);
    SessionEvents::accountChanged.Raise();
    EXPECT_TRUE(!War().state && War().desk.lastResult.empty());
}

TEST_F(GuildWarScreen, OpensAgainAfterAVisitButNotOverTheStartScreen) {
    OpenWith(WarOf(5));
    // The normal visit comes first, as it leaves the screen open for the second round. The end of
    // the session has to come before battleClosed, which would otherwise open the screen again.
    for (const bool isCutOff : {false, true}) {
        Answer(Operation::Scout, WarOf(5));
        EXPECT_FALSE(Screen::IsOpen());
        Stage::RaidEvents::displayed.Raise();
        if (isCutOff) {
            SessionEvents::ended.Raise();
        }
        Stage::battleClosed.Raise();
        EXPECT_EQ(Screen::IsOpen(), !isCutOff);
    }
}

TEST_F(GuildWarScreen, ClosesForWhoeverIsThrownOutOfHisClan) {
    OpenWith(WarOf(5));
    Receive(RequestsID::KICKMEMBER, std::int64_t{1}, MemberAnswer::kHappenedToYou,
            std::string("Lan"));
    EXPECT_FALSE(Screen::IsOpen());
}

TeamPick PickOf(int size, int picked) {
    TeamPick team;
    // The size comes first, since a full team takes nobody else. Toggle adds whoever is not in the
    // team and removes whoever is.
    team.SetSize(size);
    for (int member = 1; member <= picked; ++member) {
        team.Toggle(member);
    }
    return team;
}

TEST(TeamPick, AFullTeamTakesNobodyAndASmallerOneLetsTheSurplusGo) {
    TeamPick team = PickOf(15, 15);
    team.Toggle(99);
    EXPECT_FALSE(team.Has(99));
    // The first five picked remain and 6 to 15 go.
    team.SetSize(5);
    EXPECT_TRUE(team.IsFull());
    EXPECT_EQ(team.Ids(), "1,2,3,4,5");
    team.Toggle(2);
    EXPECT_FALSE(team.IsFull());
    EXPECT_EQ(team.Ids(), "1,3,4,5");
}

TEST(TeamPick, FollowsARegisteredTeamAndForgetsWhoMayNoLongerGo) {
    TeamPick team = PickOf(5, 3);
    // Not registered, so the player's own choice of 1, 2 and 3 is only thinned out; 4 may go but
    // was never picked and is not added.
    team.Follow({.members = {{.id = 1, .eligible = true}, {.id = 2}, {.id = 4, .eligible = true}}});
    EXPECT_EQ(team.Ids(), "1") << "2 is too new again, and 3 has left the clan";

    // Once registered, the marks and the size from the server count instead: 1 is not marked and
    // goes, and 7 comes in.
    team.Follow(
        {.registered = true, .size = 10, .members = {{.id = 1}, {.id = 7, .picked = true}}});
    EXPECT_EQ(team.Ids(), "7");
    EXPECT_EQ(team.TeamSize(), 10);
}

TEST(MapSlots, EachSideZigzagsDownItsHalf) {
    const struct {
        int index;
        bool enemySide;
        Vec2 at;
    } cases[] = {
        {0, false, {170, 110}},   {0, true, {1030, 110}},   {1, false, {428, 188}},
        {20, false, {170, 1510}}, {21, false, {428, 1588}},
    };
    for (const auto& [index, enemySide, at] : cases) {
        EXPECT_EQ(GuildWarViews::SlotPos(index, enemySide), at) << index;
    }
    // The larger side decides: its last base, index 19, lies at 110 + 9 * 140 + 78 = 1448, which
    // leaves 112 below it.
    EXPECT_EQ(GuildWarViews::MapHeight(20, 5), 1560);
}

}  // namespace

}  // namespace Orvessa::Keepwright
