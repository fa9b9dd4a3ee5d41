/*
 * Plays raids, a clan war attack, a bandit raid and the way home from battle in the whole game,
 * mostly by pressing buttons by name and waiting for what they bring. What a test checks it reads
 * from shared state such as Stage::raid, the UI singletons, the render counters and the log.
 * Nearly every step depends on the one before, so the waits between them are part of the order.
 * Where the server's side matters, a test changes its realm through server->Do.
 */
#include <gtest/gtest.h>

#include "base/home/ui_main.hpp"
#include "battle/screen/ui_battle.hpp"
#include "battle/ui_scout.hpp"
#include "core/numbers.hpp"
#include "engine/platform/folders.hpp"
#include "engine/render/render_counters.hpp"
#include "features/bandits/bandits.hpp"
#include "figures/troops/npc_3d.hpp"
#include "home/home_hero.hpp"
#include "screens/clan/ui_clan.hpp"
#include "screens/hero/slice_ui.hpp"
#include "server/hero/luck.hpp"
#include "server/town/storage.hpp"
#include "server/town/town.hpp"
#include "stage/raid.hpp"
#include "tests/support/app/big_raid_test.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/app/hero_casts.hpp"
#include "tests/support/app/town_game_test.hpp"
#include "world3d/city/w3d_city.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::BigRaidTest;

TEST_F(BigRaidTest, AHundredTroopsAndTheHeroStayWithinTheBudgetOfDraws) {
    constexpr int kMostDraws = 350;
    StartBigRaid();
    // Without this, a raid whose troops failed to appear would keep within the budget with ease.
    ASSERT_GE(Count(ZARN_Npc3D::All()), kTroops);
    for (int frame = 0; frame < 300; ++frame) {
        RunFrames();
        // Stops at the first frame over the budget, so one failure names that frame instead of up
        // to 300 of them.
        ASSERT_LE(GetRenderCounters().lastFrame.draws, kMostDraws) << "in frame " << frame;
    }
}

TEST_F(BigRaidTest, SoDoTheSkillsOfAHeroWithTwisters) {
    constexpr int kMostDraws = 430;
    constexpr int kFramesApart = 60;
    StartBigRaid("SECT_10_R1", {});
    int most = 0;
    for (int frame = 0; frame < 5 * kFramesApart; ++frame) {
        // Over 300 frames a cast starts at 0, 60, 120, 180 and 240. The index runs 0, 1, 2, 3 and
        // then 0 again, as 240 / 60 % 4 is 0, so the first skill is drawn twice.
        if (frame % kFramesApart == 0) {
            Testing::ShowCast(frame / kFramesApart % 4);
        }
        RunFrames();
        most = std::max(most, GetRenderCounters().lastFrame.draws);
    }
    EXPECT_LE(most, kMostDraws);
}

class ClanWarAttack : public Testing::GameTest {
protected:
    /// From the clan's profile, once that has come.
    static void SelectAnEnemy() {
        Await([] { return bool(Showing("ButtonWar")); });
        Press("ButtonWar");
        Await([] { return bool(Showing("WarMap")); });
        WarMapPanel& map = *UI_Clan::instanse->_warPanel->_warMapPanel;
        // The list must have a member by now, which is why the map is awaited first.
        map.SelectWarMember(map.warMembers.back());
    }
};

TEST_F(ClanWarAttack, ScoutsAnEnemyComesBackAndAttacks) {
    SignIn({.seeds = {"midgame", "clanbattle"},
            .options = {"-zarngwarui", "0"},  // or the guild war takes its place
            .login = "hero_99"});
    UI_Clan::instanse->Open();
    SelectAnEnemy();
    Press("ButtonScout");
    Await([] { return Stage::IsShowing(Stage::View::Scout); });
    EXPECT_FALSE(UI_Clan::instanse->isActive());
    // Scouting another town must not empty the player's own grid.
    EXPECT_FALSE(UI_Main::instanse->_grid->AllBuildings().empty());
    Photograph("war_scout");

    UI_Scout::instanse->Back();
    // Nothing opens the clan window again here: the wait for ButtonWar inside ends only if Back
    // has led to the clan's profile.
    SelectAnEnemy();
    Press("Actions/ButtonAttack");
    Await([] { return Stage::IsShowing(Stage::View::Battle); });
    EXPECT_EQ(Stage::raid.type, Data::BattleType::war);
    EXPECT_FALSE(UI_Clan::instanse->isActive() || UI_Main::instanse->isActive());
    RunFor(0.6f);
    Photograph("war_attack");
}

class ContestedTown : public Testing::TownGameTest {};

TEST_F(ContestedTown, SendsHomeWhoeverPutsTroopsDownTooLateAndTellsHimWhy) {
    SignInToRaid();
    const auto attack = [] {
        Search();
        Press("~ZARN_StartBattle");
        Await([] { return Raid().IsRunning(); });
    };
    attack();
    Press("ButtonSurrender");
    PlayOut();
    GoHomeBy("ButtonOk");
    // Taken after the first raid is settled, so that whatever it cost or paid does not count
    // below.
    const int gold = Player::instanse->gold;

    attack();  // this time, he does not hold the town by watching
    server->Do([](Server::Realm& realm) {
        // The shield is raised on the server while the raid is already open on the client. It ends
        // 3600 seconds after the town's own time, so it is still up when the first troop comes
        // down.
        Server::EditTown(realm, Raid().session.target,
                         [](Server::Town& town) { town.shieldEnd = town.time.AddSeconds(3600); });
    });
    LookAt({5, 5});
    Deploy(Raid().bar.units.back(), {5, 5});
    PlayUntil([] { return !Raid().isActive(); });
    Await([] { return ShowsText("đang có khiên bảo hộ"); });
    AwaitSync();
    // The second Search lies between the two readings too, so the whole refused attack must leave
    // the gold as it was.
    EXPECT_EQ(Player::instanse->gold, gold);
    RunFor(0.5f);
    Photograph("raid_too_late");
}

class BanditRaidTest : public Testing::TownGameTest {
protected:
    BanditRaidTest() { SignIn({.seeds = {"sect", "quiet", "testers"}, .login = "hero_99"}); }

    static constexpr int kFromTheWest = 1;  ///< for the dice

    void CallBandits() {
        // The seed has to be set before the request, or the server would draw from whatever state
        // its luck was in.
        server->Do([](Server::Realm& realm) { Server::LuckOf(realm) = Random(kFromTheWest); });
        ZARN_Bandit::Request(BanditOperation::RaidNow);
        PlayUntil([] { return ZARN_Bandit::visibleBandits > 0; });
        RunFrames(2);
    }
    static void LookAtGang() {
        // The gang must be on the stage already, so CallBandits comes first.
        const Vec3 gang = Node::FindActive("~ZARN_Bandits")->Find("~SonTac4")->Position();
        LookAt(Grid().WorldToCell(gang), 7);
    }
};

TEST_F(BanditRaidTest, WalkInMeetTheHeroAreFoughtAndPayTheVillage) {
    CallBandits();
    LookAtGang();
    PhotographBoth("bandits_walk_in");
    const Vec2 before = ZARN_HomeHero::Cell();
    RunFor(12);
    EXPECT_GT(Distance(ZARN_HomeHero::Cell(), before), 3);
    LookAt(Int2(ZARN_HomeHero::Cell()), 7);
    PhotographBoth("bandits_wait");

    Press("Banner/Fight");
    PhotographBoth("bandits_tactics");
    Press("Tactic/Pick1");
    PlayUntil([] { return UI_Scout::instanse->isActive(); });
    // A copy, because closing the reward clears lastResult, as the end of the test checks.
    const ZarnBanditResult result = *ZARN_Bandit::lastResult;
    // On a busy machine, the replay may close within one frame.
    const std::shared_ptr<Battle> replay = UI_Scout::instanse->field.battle;
    // The shared pointer keeps the battle alive once the screen has closed, so its units can still
    // be counted after the reward.
    PlayUntil([&] { return replay->frameCount > 100; });
    PhotographBoth("bandits_replay");
    EXPECT_EQ(ZARN_W3DCity::Current().counts.StatDecor, 0) << "a village knows its houses";
    PlayUntil([] { return ZARN_Bandit::rewardVisible; });
    RunFor(1);
    PhotographBoth("bandits_reward");

    EXPECT_EQ(
        std::ranges::count_if(replay->_units, [](const auto& bandit) { return !bandit.IsAlive(); }),
        result.killed);
    // The replay keeps a fraction and the result whole percents: 0.47 becomes 47.
    EXPECT_EQ(RoundToInt(replay->percentage * 100), result.destructionPct);
    Press("Reward/Ok");
    EXPECT_FALSE(Showing("Reward/Ok"));
    EXPECT_FALSE(ZARN_Bandit::lastResult);
}

using CarryDiag = Testing::GameTest;

TEST_F(CarryDiag, ListsWhatStandsOutsideTheTownAfterABattleAndAgainAtHome) {
    SignIn({.seeds = {"veteran"}, .options = {"-zarncarrydiag", "1"}, .login = "hero_99"});
    ZARN_SliceClient::OpenStage(1);
    Await([] { return Stage::raid.phase == Stage::RaidPhase::Preparing; });
    RunFor(0.6f);
    // Closes the battle while it is still being prepared, so no troop has to fight for the two
    // listings.
    Stage::RaidHooks::closeBattle();
    PlayUntil([&] { return logs.Has("[CARRY] 1 HOME_AFTER | fxs 0"); });

    // Exactly one listing for each moment: a second would mean that the hook ran twice for one
    // battle.
    EXPECT_EQ(logs.Count("[CARRY] 1 BATTLE_END | city root "), 1);
    EXPECT_EQ(logs.Count("[CARRY] 1 HOME_AFTER | city root "), 1);
    EXPECT_EQ(logs.Count("[CARRY] chup loi"), 0);
    for (const char* name : {"CARRY_1_BATTLE_END.png", "CARRY_1_HOME_AFTER.png"}) {
        EXPECT_TRUE(std::filesystem::exists(Folders::Data() / "carry" / name)) << name;
    }
}

}  // namespace

}  // namespace Orvessa::Keepwright
