// The hero under fingers, real and scripted, and how the figures around it are placed.
#include <gmock/gmock.h>

#include "autopilot/steps/fingers.hpp"
#include "base/battle_pieces.hpp"
#include "base/camera/camera_controller.hpp"
#include "combat/test_port.hpp"
#include "effects/flat/fx.hpp"
#include "engine/platform/application.hpp"
#include "services/language/i18n.hpp"
#include "stage/raid.hpp"
#include "tests/app/hero_control_test.hpp"
#include "tests/support/core/log_capture.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace Combat::TestPort;
using testing::HasSubstr;
using enum TouchPhase;

// Works the hero's controls with injected touches, keys and scripted pointers, and reads the
// outcome through the combat test port and the HUD's own state. Finger runs a frame after each
// event, so the controls see every phase separately, while the Fight helpers let the battle and
// the server's answers move on. Casting tests wait with AwaitReady first, because a slot that is
// not ready would refuse the touch. The last test turns to the drawn figures and compares them
// with their places in the simulation.
class TouchControl : public HeroControl {
protected:
    static void Finger(int id, TouchPhase phase, Vec2 at) {
        Input::Inject(TouchEvent{.id = id, .phase = phase, .position = at});
        RunFrames();
    }
    static void Tap(Vec2 at) {
        // Uses an id that the tests do not use for their held fingers, so a tap cannot be taken
        // for one of those.
        Finger(9, Began, at);
        Finger(9, Ended, at);
    }
    static void Play(Steps steps) {
        // The steps advance only while the battle runs, so the handle is kept and asked until they
        // are through.
        const RunningSteps running = Hud().Run(std::move(steps));
        FightUntil([&] { return !running.IsRunning(); });
    }
    static void AwaitReady(int slot) {
        FightUntil([=] { return ZARN_CombatHud::TestState(slot) == BtnState::READY; });
    }
    static int CastsSent() { return Hud().controls.casts.counters.castsSent; }
};

TEST_F(TouchControl, OneThumbWalksWhileTheOtherAimsAndAttacks) {
    const Testing::LogCapture log;
    TakeTheField({"-zarnmobile", "1"});
    Raid().UnitSelected(Data::UnitID::barbarian);
    // Counted while a troop is selected, when a touch that slips past the controls would deploy
    // one. The count is compared at the end.
    const int troops = Count(Raid().Sim()->_units);
    const Vec2 start = HeroOnScreen();
    // One and a half radii out is beyond the rim, and the strength is capped at 1.
    Finger(0, Began, JoyScreen() + Vec2(1.5f * JoyRadiusPx(), 0));
    EXPECT_FLOAT_EQ(JoyMag(), 1);

    const int circle = SlotWith(Data::ZarnTarget::CIRCLE);
    AwaitReady(circle);
    Finger(1, Began, ButtonScreen(circle));
    Finger(1, Moved, ButtonScreen(circle) + Vec2(-60, 40));
    FightFor(10);
    EXPECT_GT(HeroOnScreen().x, start.x + 10);
    Photograph("touch_circle");
    const float zoom = CameraController::instanse->ZarnZoom();
    Finger(1, Moved, CancelScreen());
    FightFor(2);
    // Finger 1 has moved far while finger 0 was down, which a camera listening to both would take
    // for a zoom.
    EXPECT_EQ(CameraController::instanse->ZarnZoom(), zoom) << "two thumbs are no pinch";
    Photograph("touch_cancel");
    // The finger is back at an aiming position, away from the cancel button, when the system takes
    // it away. The phase alone must prevent the cast.
    Finger(1, Canceled, ButtonScreen(circle) + Vec2(-60, 40));
    Finger(0, Ended, JoyScreen());
    FightFor(3);
    EXPECT_EQ(CastsSent(), 0);

    const int line = SlotWith(Data::ZarnTarget::LINE);
    AwaitReady(line);
    Finger(1, Began, ButtonScreen(line));
    Finger(1, Moved, ButtonScreen(line) + Vec2(60, 30));
    Photograph("touch_line");
    Finger(1, Ended, ButtonScreen(line) + Vec2(60, 30));
    FightUntil([] { return CastsSent() == 1; });
    // Falls between the sending of the cast and the cooldown that confirms it. The game must not
    // tell the player to press again.
    Tap(ButtonScreen(line));  // again, before the server has answered
    FightUntil([=] { return ZARN_CombatHud::TestState(line) == BtnState::COOLDOWN; });
    FightFor(10);
    EXPECT_FALSE(ShowsText("bấm lại")) << "it has been cast";

    Tap(TargetBtnScreen());
    const int first = MobLock();
    ASSERT_GE(first, 0);
    // Drops the target that the button chose, so that Tab has to find one by itself and must come
    // to the same.
    Hud().controls.targeting.lockB = -1;
    Input::InjectKeyStroke(Key::Tab);
    RunFrames();
    EXPECT_EQ(MobLock(), first);
    Finger(1, Began, AttackScreen());
    EXPECT_EQ(Hud().controls.targeting.lastAtkB, MobLock());
    FightFor(20);
    EXPECT_TRUE(Hud().controls.attack.atkHeld);
    // Finger 1 is still down. The pause must release the attack by itself, as the end of a touch
    // may never arrive while the game is in the background.
    Application::SetPaused(true);
    Application::SetPaused(false);
    EXPECT_FALSE(Hud().controls.attack.atkHeld);
    Finger(1, Ended, AttackScreen());

    Tap(ToggleScreen());
    Tap(ToggleScreen());  // twice by habit
    // The second tap must not undo the first, so manual control has to end although the button was
    // hit twice.
    FightUntil([] { return !Hero().zarnManual; });
    Input::InjectKeyStroke(Key::Space);
    FightFor(4);
    // An attack by key borrows the control for a while.
    EXPECT_TRUE(MobTempManual());
    Photograph("touch_borrowed");
    ZARN_I18N::Set("en");
    RunFrames(2);
    Photograph("touch_borrowed_en");
    ZARN_I18N::Set("vi");
    EXPECT_EQ(Count(Raid().Sim()->_units), troops) << "no finger on a control deploys a troop";
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

TEST_F(TouchControl, TheTapThatPutsTheHeroDownIsNoOrderToHim) {
    SignInToRaid(
        1, 3, {.seeds = {route, "veteran"}, .options = {"-zarnmobile", "1"}, .login = "hero_99"});
    // The hero is loaded from the server, and without him there would be nobody to deploy.
    Await([] { return ZARN_SliceClient::PvpHero().has_value(); });
    Search();
    RunFor(0.5f);
    Deploy(Data::UnitID::barbarian, kLanding);
    FightFor(2);

    const auto& wall = *std::ranges::find_if(Raid().field.buildingsOnGrid, [](const auto& shown) {
        return shown.building->id == Data::BuildingID::wall;
    });
    Int2 beside = CellOf(wall.building);
    // Steps left from the wall until the cell accepts a unit. With a wall at x 20 and a building
    // on 19, it stops at 18.
    while (!Raid().Sim()->CanAddUnit(beside.x, beside.y)) {
        --beside.x;
    }
    LookAt(beside, 4);
    Raid().UnitSelected(Data::UnitID::chuongmon);
    const Vec2 at = ScreenOf(beside);
    // On a slow device a tap lasts for less than a frame, and that frame is also the hero's first.
    Input::Inject(MouseButtonEvent{.down = true, .position = at});
    Input::Inject(MouseButtonEvent{.down = false, .position = at});
    FightUntil(ZARN_CombatHud::Visible);
    FightFor(2);
    // No target is locked: the tap was used up by the landing, although a wall stands right beside
    // it.
    EXPECT_EQ(MobLock(), -1);
}

TEST_F(TouchControl, AScriptWorksTheControlsAndReadsTheirReports) {
    const Testing::LogCapture log;
    // Before a battle there is no HUD, and both calls must answer with their "nothing" value
    // instead of failing.
    EXPECT_EQ(OcclusionReport(), "HUD an");
    EXPECT_EQ(RawCmd({}), -1);
    TakeTheField(
        {"-zarnmobile", "1", "-zarntouchdbg", "1", "-zarntaptest", "1", "-zarnsafe", "60,60,0,20"});
    EXPECT_EQ(ButtonScreen(4), Vec2(0));
    EXPECT_EQ(BuildingScreen(-1), Vec2(0));

    const int circle = SlotWith(Data::ZarnTarget::CIRCLE);
    AwaitReady(circle);
    // A push of 0.13 radii reads as about 0.259 below, so the strength is not simply the distance.
    SimPointer(3, JoyScreen() + Vec2(0, 0.13f * JoyRadiusPx()), Combat::Ptr::Began);
    SimPointer(4, ButtonScreen(circle), Combat::Ptr::Began);
    RunFrames();
    SimPointer(4, ButtonScreen(circle) + Vec2(-80, 20), Combat::Ptr::Held);
    RunFrames();
    EXPECT_NEAR(JoyMag(), 0.259f, 0.001f);
    EXPECT_EQ(AimSlotNow(), circle);
    EXPECT_TRUE(ShowsText("#3 CẦN ĐIỀU KHIỂN"));
    Photograph("touch_debug");
    // Drops the pointers without an end phase, as when the system loses a touch. Neither a cast
    // nor an aim may remain, and both losses show up in the statistics.
    SimPointerDrop(3);
    SimPointerDrop(4);
    FightFor(2);
    EXPECT_EQ(CapCount() + CastsSent(), 0);
    EXPECT_EQ(AimSlotNow(), -1);
    EXPECT_THAT(MobStats(), HasSubstr("mat cham 2 "));

    Play(DragAt(1, ButtonScreen(circle), ButtonScreen(circle) + Vec2(-80, 20), 0.2f, 0));
    AwaitCooldown(circle);
    // The slot is cooling down, so the ordinary call refuses at once. The forced one is sent all
    // the same, and the server's single rejection is then awaited.
    EXPECT_FALSE(CastDirDirect(circle, {3, 4}));
    EXPECT_TRUE(CastDirForce(circle, {3, 4}));
    FightFor(2);
    Await([] { return Hud().controls.casts.counters.acksReject == 1; });
    Play(TapAt(1, ToggleScreen()));
    FightFor(120);
    EXPECT_FALSE(Hero().zarnManual);
    EXPECT_EQ(log.Count("[TAPTEST]"), 1);
    EXPECT_THAT(OcclusionReport(), HasSubstr("| Attack 147px@(1107,133) |"));
    EXPECT_THAT(OcclusionReport(), Not(HasSubstr("NGOAI_SAFE")));
}

TEST_F(TouchControl, TheHeroIsDrawnAheadWhileTroopsInOneCellStandApart) {
    TakeTheField();
    Deploy(Data::UnitID::barbarian, kLanding + Int2(2, 0), 2);
    FightFor(2);
    std::vector<Sim::Unit>& units = Raid().Sim()->_units;
    // The hero is unit 0 and the two troops are 1 and 2. The indices below depend on this.
    ASSERT_EQ(units.size(), 3u);
    const auto figure = [](int unit) { return Stage::UnitNodeAt(unit)->Get<BattleUnit>(); };
    // How far the drawn hero stands from the place that the simulation gives him.
    const auto lead = [&] { return Stage::HeroNode()->Position() - figure(0)->targetPosition(); };

    Sim::BattleVector2 places[] = {Hero().position, Hero().position};
    const Subscriber usher;
    // Puts both troops back after every step, as they would otherwise walk off and no longer share
    // a cell.
    Stage::RaidEvents::stepped.Connect(&usher, [&] {
        units[1].position = places[0];
        units[2].position = places[1];
    });

    SetKey(Key::A, true);
    FightFor(10);
    EXPECT_LT(lead().x, -0.05f);
    const float cell = ZARN_FX::CellSize();
    // The hero keeps his exact place, and the troops move aside by 0.24 of a cell to the left and
    // right and 0.12 down.
    EXPECT_EQ(figure(0)->positionOffset, Vec3(0));
    EXPECT_EQ(figure(1)->positionOffset, cell * Vec3(-0.24f, -0.12f, 0));
    EXPECT_EQ(figure(2)->positionOffset, cell * Vec3(0.24f, -0.12f, 0));

    SetKey(Key::A, false);
    // Moves the second troop two cells away. The first then has its cell to itself and returns to
    // the middle.
    places[1].y += 2;
    FightFor(20);
    // With the key released the drawn hero settles back onto his simulated place.
    EXPECT_LT(Length(lead()), 0.001f);
    EXPECT_EQ(figure(1)->positionOffset, Vec3(0));
}

}  // namespace
}  // namespace Orvessa::Keepwright
