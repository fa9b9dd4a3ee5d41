// A raid from the search to its replay, played by taps.
#include <gmock/gmock.h>

#include "base/camera/camera_controller.hpp"
#include "battle/ui_battle_reports.hpp"
#include "battle/ui_scout.hpp"
#include "core/clock.hpp"
#include "engine/input/input.hpp"
#include "engine/scene/time.hpp"
#include "screens/install.hpp"
#include "server/army/troops.hpp"
#include "server/hero/health.hpp"
#include "services/language/i18n.hpp"
#include "session/player.hpp"
#include "session/slice_client.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/battle/raid_test.hpp"
#include "tests/support/core/log_capture.hpp"
#include "tests/support/engine/widget_input.hpp"
#include "tests/support/net/additions.hpp"
#include "tests/support/net/slow_relay.hpp"
#include "tests/support/services/untranslated.hpp"
#include "tests/support/sim/raid.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using Data::SpellID;

// Plays raids and replays through the screens and compares what client, server and replay make of
// the same battle. BringHeroAndSpells has to come after signing in and before the search, so that
// the raid starts with the hero and both spells.
class WholeRaid : public RaidTest {
protected:
    static UI_Scout& Viewer() { return *UI_Scout::instanse; }

    /// Also expects that every text on show has its English.
    static void Look(std::string_view stage) {
        RunFor(0.6f);
        Photograph(fmt::format("raid_{}", stage));
        EXPECT_THAT(UntranslatedTexts(), testing::IsEmpty()) << stage;
    }

    void BringHeroAndSpells() {
        const std::int64_t account = Player::instanse->data.id;
        // The spells are given on the server, so the client learns of them only with the sync at
        // the end. The hero is waited for separately, as choosing a sect is a request of its own.
        server->Do([&](Server::Realm& realm) {
            for (const SpellID kind : {SpellID::lightning, SpellID::rage}) {
                Server::GiveSpell(realm, account, kind);
            }
        });
        ZARN_SliceClient::ChooseSect("SECT_01");
        Await([] { return ZARN_SliceClient::PvpHero().has_value(); });
        AwaitSync();
    }

    static void DeployEveryone(Int2 cell) {
        // Drops each card's full count on one cell, leaving nothing to place.
        for (const Handle<UI_BattleUnit>& card : Raid().bar.units) {
            Deploy(card, cell, card->count());
        }
    }

    static void OpenNewestReplay() {
        Press("Button_Reports");
        OpenLatestReplay();
    }
};

TEST_F(WholeRaid, AHeldPressPutsDownTroopAfterTroopUnlessItPans) {
    constexpr Int2 kLanding{10, 14};
    SignInToRaid();
    Search();
    const Handle<UI_BattleUnit> card = Raid().bar.units.at(0);
    int troops = card->count();
    card->Select();
    LookAt(kLanding);
    const Vec2 ground = ScreenOf(kLanding);
    PressMouse(ground);
    // Moving 30 pixels turns the press into a pan. Even a full second of holding then puts nobody
    // down.
    MoveMouse(ground + Vec2(30, 0));
    RunFor(1);
    ReleaseMouse(ground + Vec2(30, 0));
    EXPECT_EQ(card->count(), troops);

    // Too long for a tap, and too short to repeat.
    PressMouse(ground);
    RunFor(0.38f);
    ReleaseMouse(ground);
    // Lowers the expected count as well, so the checks below start from the troop just placed.
    EXPECT_EQ(card->count(), --troops);

    PressMouse(ground);
    RunFor(0.3f);
    // At 0.3 s the hold has not begun to repeat. From there the same press goes on until at least
    // three troops are down.
    EXPECT_EQ(card->count(), troops);
    PlayUntil([&] { return card->count() <= troops - 3; });
    ReleaseMouse(ground);
    const int left = card->count();
    RunFor(0.5f);
    EXPECT_EQ(card->count(), left);

    for (const float seconds : {0.0f, 0.38f, 1.0f}) {  // a tap, a press that is none, a held one
        PressMouse(ground);
        RunFor(seconds);
        // Read after the hold, because the longest one has put troops down by then. What counts is
        // that abandoning the press adds none, neither at once nor in the half second after.
        const int before = card->count();
        AbandonMouse(ground);
        RunFor(0.5f);
        EXPECT_EQ(card->count(), before) << seconds;
    }

    // A slow frame may see the card let go of and the ground pressed at once.
    const Vec2 middle = CenterOf(card->GetNode());
    PressMouse(middle);
    // Queued directly, with no frame run in between, so that the release and the next press can
    // meet in one frame.
    Input::Inject(MouseButtonEvent{.down = false, .position = middle});
    PressMouse(ground);
    RunFor(1);
    ReleaseMouse(ground);
    EXPECT_LT(card->count(), left);
}

/// True cuts the messages to what peers of another make say.
class RaidBetweenPeers : public WholeRaid, public testing::WithParamInterface<bool> {
protected:
    void InstallModules() override {
        WholeRaid::InstallModules();
        InstallScreens();  // or the hero would come in whole
    }
};

INSTANTIATE_TEST_SUITE_P(Makes, RaidBetweenPeers, testing::Bool());

TEST_P(RaidBetweenPeers, ClientServerAndReplayAgree) {
    constexpr Int2 kLanding{10, 14};
    const LogCapture log;
    SlowRelay relay([this] { return server->Port(); }, LeaveOutAdditions);
    Start start = Midgame();
    // The relay exists in both runs but is used only when the parameter is true. It then leaves
    // additions out of the messages, and the results must agree all the same.
    start.relayPort = GetParam() ? relay.Port() : 0;
    SignInToRaid(/*opponents=*/1, /*hallLevel=*/2, start);
    BringHeroAndSpells();
    // The rules that the two name each other differ in how troops heal him.
    server->Do([account = Player::instanse->data.id](Server::Realm& realm) {
        Server::EditHero(realm, account, [](Server::Hero& hero) { Server::Injure(hero, 0.5f); });
    });
    Answers::BattleEnd verdict;
    const Subscriber listener;
    // Keeps the server's result as it arrives, to be set against the client's own battle after the
    // fight.
    Answers::battleEnded.Connect(&listener, [&](const Answers::BattleEnd& end) { verdict = end; });

    Press("Button_Battle");
    Look("search");
    Press("ButtonSearch");
    AwaitPreparation();
    LookAt({16, 18}, 6.5f);
    Raid().UnitSelected(Data::UnitID::barbarian);
    Look("preparation");

    // No start button is pressed. Putting troops down during the preparation begins the battle.
    DeployEveryone(kLanding);
    EXPECT_FALSE(Raid().bar.HaveUnitLeftToPlace());
    // Commands are accepted now that the battle runs.
    EXPECT_EQ(Raid().ZarnSend({.type = Data::ZarnCmdType::kControlMode}), 1);
    FightFor(40);
    Deploy(Raid().bar.spells.at(1), {16, 18});
    Deploy(Raid().bar.spells.at(0), {22, 22});
    Look("fight");
    PlayOut();
    Look("result");

    // Shares ownership, so the finished battle can still be compared with its replay after the
    // raid has been left.
    const std::shared_ptr<Battle> fought = Raid().Sim();
    const Sim::LootedResources loot = fought->GetlootedResources();
    EXPECT_GT(fought->percentage, 0);
    EXPECT_GT(loot.lootedGold, 0);
    EXPECT_EQ(fought->_spells.size(), 2u);
    EXPECT_EQ(verdict.stars, fought->stars());
    // The server's percentage is checked against one worked out from the battle itself, and the
    // replay's score must show the same number later.
    EXPECT_EQ(verdict.serverPercentage, DestroyedPercent(*fought));
    EXPECT_EQ(verdict.lootedGold, loot.lootedGold);
    EXPECT_EQ(verdict.lootedElixir, loot.lootedElixir);
    EXPECT_EQ(verdict.trophies, fought->GetTrophies());
    EXPECT_EQ(verdict.frame, fought->frameCount);
    GoHomeBy("ButtonOk");

    OpenNewestReplay();
    Press("PanelReport/ButtonPlay");
    LookAt({19, 19}, 6.5f);
    FightFor(fought->frameCount / 2);
    Look("replay");
    FightUntil([] { return !Viewer().isStarted; });
    // Compares the whole end state. A replay that strays during the fight can still reach the same
    // stars and loot, but hardly the same hash.
    EXPECT_EQ(Samples::StateHash(*Viewer().field.battle), Samples::StateHash(*fought));
    EXPECT_EQ(Viewer().field.battle->GetlootedResources(), loot);
    EXPECT_EQ(TextOf("Score/Damage"), fmt::format("{}%", verdict.serverPercentage));

    Press("ButtonReplay");
    // Playing again starts from the beginning. A few steps may already have run since the press,
    // so the count need not be exactly 0.
    EXPECT_LT(Viewer().field.battle->frameCount, 5);
    EXPECT_EQ(TextOf("Score/Damage"), "0%");
    // The second run must cast the spells again, which shows that the restart brought back the
    // commands as well as the buildings.
    FightUntil([] { return !Viewer().field.spellEffects.empty(); });
    GoHomeBy("ButtonBack");
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(WholeRaid, APausedReplayGoesOnFromWhereItStood) {
    SignIn();
    Data::BattleReport report = Samples::Raid(1);
    Receive(RequestsID::BATTLEREPORT, 1, report, Data::Player{.name = "x"});
    const std::shared_ptr<Battle> battle = Viewer().field.battle;
    FightFor(10);
    // Opening a report does not start it; the battle stands at step 0 until the play button is
    // pressed.
    EXPECT_EQ(battle->frameCount, 0);

    Press("PanelReport/ButtonPlay");
    FightUntil([&] { return battle->frameCount == 100; });
    Press("ButtonPause");
    const int paused = battle->frameCount;
    FightFor(100);
    EXPECT_EQ(battle->frameCount, paused);
    EXPECT_EQ(Time::Scale(), 0);
    // Begins after the pause, so the request found below was sent while the game stood still.
    const LogCapture log;
    // The camera has to reach its new zoom although the time scale is 0.
    View().ZarnSetZoom(5);
    RunFor(6);
    EXPECT_NEAR(Camera::Main()->orthographicSize, 5, 0.1f);
    EXPECT_TRUE(log.Has("Request Sent.")) << "or the server takes the player for gone";

    Press("PanelReport/ButtonPlay");
    FightFor(10);
    EXPECT_NEAR(battle->frameCount, paused + 10, 2);
    // About 110 steps at 20 a second are 5.5 s, which leaves 114.5 of the 120, shown as 01:54. The
    // clock's jump of 30 s below must not change that.
    EXPECT_EQ(TextOf("Info/Timer"), "01:54");
    Clock::Advance(/*seconds=*/30);
    RunFrames();
    EXPECT_EQ(TextOf("Info/Timer"), "01:54") << "a slow machine plays it slower than the clock";

    Press("ButtonPause");
    GoHomeBy("ButtonBack");
    // The replay was left while paused. Had the scale stayed at 0, home would stand still too.
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(WholeRaid, RevengeLeadsFromTheReportsToTheRaidersTown) {
    SignIn({.seeds = {"midgame", "raided"}, .login = "hero_99"});
    Press("Button_Reports");
    Await([] { return !UI_BattleReports::instanse->items.empty(); });
    // Taken before the press, since revenge closes the reports.
    const std::int64_t raider = UI_BattleReports::instanse->items.back()->_data.attacker;
    Look("reports");
    Press("ZarnRevenge");
    AwaitPreparation();
    EXPECT_FALSE(UI_BattleReports::instanse->isActive());
    EXPECT_EQ(Raid().session.target, raider);
    ZARN_I18N::Set("en");
    Look("preparation_english");
    GoHomeBy("InfoPanel/ButtonClose");
}

TEST_F(WholeRaid, AStrongholdIsFoughtWithItsHeroAndNoNextOpponent) {
    SignIn(Midgame());
    BringHeroAndSpells();
    ZARN_SliceClient::OpenStage(1);
    AwaitPreparation();
    EXPECT_EQ(Stage::raid.type, Data::BattleType::quest);
    // A stronghold has one fixed opponent and no start button, so the hero's landing is what
    // begins the fight.
    EXPECT_FALSE(Showing("ButtonNext") || Showing("~ZARN_StartBattle"));
    LookAt({10, 10});
    Deploy(Data::UnitID::chuongmon, {10, 10});
    FightFor(20);
    EXPECT_TRUE(Raid().field.FindUnit(Data::zarnHeroDatabaseID));

    // A tap on his card finds him again.
    const auto distance = [] {
        const Vec3 hero = Stage::SimToWorld(Stage::HeroUnit()->position);
        return glm::distance(Vec2(hero), Vec2(CameraController::instanse->_root->Position()));
    };
    LookAt({40, 40});
    const float before = distance();
    Raid().UnitSelected(Data::UnitID::chuongmon);
    // The hero may walk on while the camera moves, so it is enough that the distance falls below
    // half.
    EXPECT_LT(distance(), before / 2);
    Stage::RaidHooks::surrender();
    PlayOut();
    GoHomeBy("ButtonOk");
}

}  // namespace
}  // namespace Orvessa::Testing
