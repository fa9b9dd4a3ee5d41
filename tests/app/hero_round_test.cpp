// A hero's whole round in the whole game, by taps against the real server.
#include <gmock/gmock.h>

#include "screens/hero/army_pick.hpp"
#include "screens/hero/battle/strongholds_screen.hpp"
#include "screens/hero/home/away_report.hpp"
#include "screens/hero/slice_ui.hpp"
#include "server/town/storage.hpp"
#include "services/language/i18n.hpp"
#include "stage/raid.hpp"
#include "stage/stage.hpp"
#include "tests/support/app/game_test.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "tests/support/net/additions.hpp"
#include "tests/support/net/slow_relay.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using Held = ZARN_SliceClient;

// Plays raids with the whole game installed in place of the raid fixture's own modules, so that
// home, battle and the hero's screens follow on each other as they do for a player.
class WholeHeroRound : public RaidTest {
protected:
    void InstallModules() override { InstallGame(); }
    void DefineScenes() override {}

    static void PressAndAwait(std::string_view path) {
        // Read before the press, so that even an answer that comes at once counts as newer. The
        // wait ends with whatever state comes next, not with the answer to this press, so no other
        // state may be under way when this is called.
        const int version = Held::stateVersion;
        Press(path);
        Await([=] { return Held::stateVersion > version; });
        RunFrames();
    }

    // Leads from home through the first stronghold to its loot and leaves the loot on the screen,
    // where the caller finds the bag's button.
    static void TakeTheFirstStronghold() {
        PressAndAwait("BtnPve");
        // It asks for a state, which builds the panel anew: no press may last over that.
        PressAndAwait("PveArmy");
        EXPECT_TRUE(Showing("PickH"));
        // The same button folds the pick away again. No state is waited for here, so the check can
        // follow at once.
        Press("PveArmy");
        EXPECT_FALSE(Showing("PickH"));
        PhotographBoth("strongholds");
        Press("Go0");
        AwaitPreparation();
        LookAt({12, 12});
        // Empties each card onto the one cell that the camera has just been turned to.
        for (const Handle<UI_BattleUnit>& card : Raid().bar.units) {
            Deploy(card, {12, 12}, card->count());
        }
        ZARN_I18N::Set("en");  // a result keeps its language
        PlayOut();
        Await([] { return bool(Showing("Root1920/Bag")); });
        RunFor(3);
        PhotographBoth("loot");
    }
};

/// True cuts the messages to what peers of another make say.
class RoundBetweenPeers : public WholeHeroRound, public testing::WithParamInterface<bool> {};

// Two runs: false connects straight to the server, true goes through the relay that leaves the
// additions out of the messages.
INSTANTIATE_TEST_SUITE_P(Makes, RoundBetweenPeers, testing::Bool());

TEST_P(RoundBetweenPeers, LootIsWornAndSoldAndAQuestClaimedAndAllOutlastsARestart) {
    // The port is handed over as a function and not as a number, so that it can be asked for again
    // after the server's restart further down.
    SlowRelay relay([this] { return server->Port(); }, LeaveOutAdditions);
    Start start = Midgame();
    // Port 0 stands for no relay, and the game then talks to the server itself.
    start.relayPort = GetParam() ? relay.Port() : 0;
    SignIn(start);
    Await([] { return bool(Showing("PvJoin")); });
    PressAndAwait("PvJoin");
    TakeTheFirstStronghold();
    PressAndAwait("Root1920/Bag");
    EXPECT_FALSE(Stage::IsShowing(Stage::View::Battle));
    // Coming home brings a state of its own, which must not pass for the answer to a tap.
    AwaitSync();
    RunFor(1);

    // One piece of the loot is put on and the rest is sold, until the bag shows that it is empty.
    // The checks after the restart build on both: the armour must still be worn, and the single
    // thing in the bag can only have come from the quest.
    Press("Bag0");
    PressAndAwait("InfoB");
    PressAndAwait("QsShop");
    RunFor(0.6f);  // the next button lies where that one was
    Press("QsGo");
    PressAndAwait("Yes");
    EXPECT_TRUE(Showing("Root1920/Empty"));
    PressAndAwait("Root1920/Close");
    Press("BtnDaily");
    // The claim button may show before it can be pressed, so the wait is for both.
    Await([] { return Showing("QC3") && Showing("QC3")->Get<Button>()->interactable; });
    // Read after the sale and before the claim, which adds 100. With 250 silver at this point, 350
    // must be there after the restart.
    const int silver = Held::state->silver + 100;
    PressAndAwait("QC3");

    Player::RestartGame();
    // The old player has to be gone before the server restarts, or the waits below could be met by
    // the game that is just ending.
    PlayUntil([] { return !Player::instanse; });
    // The held state is static and does not end with the game. Unless it is dropped, the wait for
    // a state that is not null would be over at once, and the checks would read the old one.
    Held::Forget();
    server->Restart();
    Launch(GetParam() ? relay.Port() : server->Port(), {});
    PlayUntil([] { return Held::state != nullptr; });
    EXPECT_EQ(Held::state->silver, silver);
    EXPECT_EQ(Held::Equipped("ao")->key, "ITEM_ARMOR_T1");
    EXPECT_EQ(Held::state->bagUsed, 1) << "the quest's potion";
    EXPECT_TRUE(Held::state->stages[0].cleared);
    // Goes through the whole list and not just the cleared stage, so a stage that the server knows
    // but that has no picture is named by its id.
    for (const ZarnStage& stage : Held::state->stages) {
        EXPECT_TRUE(StrongholdsScreen::StageArt(stage.id)) << stage.id;
    }
}

TEST_F(WholeHeroRound, TheAwayReportLeadsToRevenge) {
    SignIn({.seeds = {"midgame", "sect", "raided"}, .login = "hero_99"});
    PlayUntil(ZARN_AwayReport::Showing);
    // This press comes as soon as the report shows and must do nothing. Half a second later the
    // same press counts and leads to the raid.
    Press("Rev");
    EXPECT_TRUE(ZARN_AwayReport::Showing()) << "it has opened under the finger";
    RunFor(0.5f);
    Press("Rev");
    AwaitPreparation();
    LookAt({4, 4});
    for (const Handle<UI_BattleUnit>& card : Raid().bar.units) {
        Deploy(card, {4, 4}, card->count());
    }
    ZARN_I18N::Set("en");
    PlayOut();
    RunFor(3);
    EXPECT_THAT(TextOf("~ZARN_ResultSummary"), testing::HasSubstr("/3 stars"));
    PhotographBoth("result");
}

TEST_F(WholeHeroRound, WhoeverPaidForARaidThatMayNotStartReadsWhyAndHasHisGoldBack) {
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/2,
                 {.seeds = {"midgame", "sect"}, .login = "hero_99"});
    Search();
    // The shield is raised after the search has found the town and before the start is pressed, so
    // the refusal has to come from the server. It lasts 3600 seconds from the town's own time, far
    // longer than the test needs.
    server->Do([](Server::Realm& realm) {
        Server::EditTown(realm, Raid().session.target,
                         [](Server::Town& town) { town.shieldEnd = town.time.AddSeconds(3600); });
    });
    Press("~ZARN_StartBattle");
    Await([] { return ShowsText("đang có khiên bảo hộ. Hãy thử lại khi khiên hết. Đã trả lại"); });
    EXPECT_TRUE(Stage::IsShowing(Stage::View::Home));
}

/// The hero screens beside the battles.
using HeroInTheGame = GameTest;

TEST_F(HeroInTheGame, AStrongholdClosesThePanelAndShowsTheStripAndTheWound) {
    SignIn({.seeds = {"veteran", "knockedout"}, .login = "hero_99"});
    // The panel is opened first, so that the empty panel name further down shows that the
    // stronghold has closed it.
    ZARN_SliceUI::I->OpenArmy();
    EXPECT_TRUE(Showing("RowPkybinh"));
    Photograph("hero_army_game");

    ZARN_SliceClient::OpenStage(2);
    Await([] { return Stage::raid.phase == Stage::RaidPhase::Preparing; });
    RunFor(0.6f);
    EXPECT_EQ(ZARN_SliceUI::I->OpenPanelName(), "");
    EXPECT_EQ(TextOf("HudStage"), "CỨ ĐIỂM 2  ·  Đồn Biên");
    EXPECT_TRUE(Showing("~ZARN_InjDim"));
    EXPECT_FALSE(Showing("BtnDaily"));
    Photograph("hero_stronghold");

    // Leaves the stronghold before a fight has begun. The daily button must come back and the
    // strip must go.
    Stage::RaidHooks::closeBattle();
    PlayUntil([] { return bool(Showing("BtnDaily")); });
    EXPECT_FALSE(Showing("HudStage"));

    Press("Button_Battle");
    EXPECT_TRUE(ZARN_ArmyPick::Visible());
    RunFor(0.6f);
    Photograph("hero_search");
}

}  // namespace
}  // namespace Orvessa::Testing
