// Who gets the hero when two thumbs want it.
#include "combat/agency.hpp"
#include "combat/touch/touch_options.hpp"
#include "engine/platform/platform_facts.hpp"
#include "sim/hero/auto_cast.hpp"
#include "sim/hero/commands.hpp"
#include "stage/raid.hpp"
#include "tests/combat/controls_test.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Keepwright::Combat {
namespace {

using namespace Data::ZarnCmdType;
using namespace Data::ZarnTarget;
using Data::BuildingID;

// Adds touch controls and a loop that plays the HUD and the battle together, so that orders really
// reach the hero. Casts are the exception and stay in the list.
class TouchRules : public HeroControlsTest {
protected:
    TouchRules() {
        controls.link.isTouch = true;
        // Read afresh on each call, so a test stages a swing or a hit by changing the motion
        // field.
        controls.link.motion = [this] { return motion; };
        // Commands that go through the stage's hook end up in the same list as those of the
        // controls. The hook and the launch options are shared, so the destructor resets both.
        Stage::RaidHooks::sendCommand.Fill(controls.link.send);
    }
    ~TouchRules() override {
        Stage::RaidHooks::sendCommand.Clear();
        Testing::LaunchWith({});
    }

    void StartNear(const std::vector<Data::Building>& town) {
        Start({SELF}, town);
        // Start empties the list of commands. Without this reset a second battle in the same test
        // would skip as many new commands as the last one had delivered.
        delivered_ = 0;
    }

    /// Two mines stand five and six cells from the hero.
    void StartNearMines() {
        Start({LINE}, {Samples::House(BuildingID::goldmine, 25, 20, 1),
                       Samples::House(BuildingID::goldmine, 14, 20, 1)});
    }

    /// Frames of the HUD and the battle, with the joystick held like that.
    void Play(float seconds, Vec2 push = {0, 0}) {
        // Rounding keeps Play(0.05f) at one whole frame. In each step the controls act first, then
        // their commands are delivered, and then the battle moves, so an order takes effect in the
        // frame that gave it.
        for (int step = 0; step < RoundToInt(seconds / Data::battleFrameRate); ++step) {
            now += Data::battleFrameRate;
            controls.arbiter.MobTick(Hero(), push != Vec2(0), Length(push));
            controls.Steer(Hero(), push);
            for (; delivered_ < sent.size(); ++delivered_) {
                // A cast enters the battle only by its verdict, which the tests give by hand.
                if (sent[delivered_].type != kCast) {
                    controls.link.sim->ZarnQueueCmd(sent[delivered_]);
                }
            }
            controls.link.sim->ExecuteFrame();
        }
    }

    int Sent(int type) const {
        return static_cast<int>(std::ranges::count(sent, type, &Data::ZarnCmd::type));
    }
    const std::string& Message() const { return controls.link.message.text; }

    FigureActivity motion;

private:
    std::size_t delivered_ = 0;
};

// Steering an automatic hero takes him over for a while; pressing the mode button during that time
// makes the change permanent.
TEST_F(TouchRules, TheJoystickBorrowsTheHeroAndTheModeButtonKeepsIt) {
    Start({SELF});
    Hero().zarnManual = false;
    Play(0.05f, {1, 0});
    ASSERT_EQ(sent.size(), 2u);
    // The change of mode has to go out before the first steering command.
    EXPECT_EQ(Int2(sent[0].type, sent[1].type), Int2(kControlMode, kSteer));
    Play(2.8f);
    // After 2.8 s without a push the hero is still borrowed, and after 3.8 s he fights by himself
    // again.
    EXPECT_TRUE(controls.mode.IsBorrowed(Hero()));
    Play(1);
    EXPECT_FALSE(Hero().zarnManual);
    EXPECT_EQ(Message(), "TỰ ĐỘNG trở lại");

    Play(0.2f, {1, 0});
    controls.ToggleMode(Hero());
    Play(5);
    EXPECT_TRUE(Hero().zarnManual);
    // Borrowed, returned and borrowed again make three. The mode button adds none, since the hero
    // is already manual.
    EXPECT_EQ(Sent(kControlMode), 3);
}

// An order for a distant wall becomes a walk first and a strike on arrival. Steering cancels it,
// and a wall that cannot be reached is reported through stoppedShortOf.
TEST_F(TouchRules, AWallFarOffIsWalkedToUnlessAnotherOrderComesOrNoWayLeadsThere) {
    Testing::LaunchWith({"-zarnagency", "1"});
    int given = -1;
    const Subscriber listener;
    ZARN_Agency::stoppedShortOf.Connect(&listener, [&](int wall) { given = wall; });
    // Orders the wall, plays for the given time with the joystick held like that, and tells
    // whether the wall was damaged. The agency ticks after every single frame, so it can react
    // while the hero walks.
    const auto attackWall = [&](int wall, float seconds, Vec2 push = {0, 0}) {
        // Forgets the last report, so that an earlier call cannot satisfy a later check.
        given = -1;
        const float end = now + seconds;
        ZARN_Agency::Tick(controls.link.sim, Hero(), false, false);
        controls.targeting.Order(wall, Targeting::kUnlimited);
        // The second order asks for one strike only, but the strike on arrival must still be
        // unlimited, as the first one asked.
        controls.targeting.Order(wall, 1);
        EXPECT_EQ(sent.back().type, kWalkTo);
        while (now < end) {
            Play(Data::battleFrameRate, push);
            ZARN_Agency::Tick(controls.link.sim, Hero(), false, false);
        }
        return controls.link.sim->_buildings[wall].health < 100;
    };
    const std::vector<Data::Building> town = {Samples::House(BuildingID::townhall, 2, 2),
                                              Samples::Wall(25, 20)};
    StartNear(town);
    EXPECT_TRUE(attackWall(1, 8));
    EXPECT_EQ(std::ranges::find(sent, kAttack, &Data::ZarnCmd::type)->slot, Targeting::kUnlimited);
    StartNear(town);
    EXPECT_FALSE(attackWall(1, 8, {-1, 0}));
    // The push ended the walk for good: not one attack was sent in 8 s.
    EXPECT_EQ(Sent(kAttack), 0);

    StartNear(town);
    Hero().zarnManual = false;
    // Too short to arrive, so the hero is caught on his way, manual only for the sake of this
    // order.
    attackWall(1, 0.3f);
    EXPECT_TRUE(Hero().zarnManual);
    // With the wall gone the order has no purpose, and the hero gets his automatic mode back.
    controls.link.sim->_buildings[1].health = 0;  // troops were faster
    ZARN_Agency::Tick(controls.link.sim, Hero(), false, false);
    Play(0.1f);
    EXPECT_FALSE(Hero().zarnManual);

    std::vector<Data::Building> fort = Samples::WallRing(25, 31);
    // The wanted wall stands inside a closed ring and is the last in the list, hence the index
    // Count(fort) - 1.
    fort.push_back(Samples::Wall(28, 28));
    StartNear(fort);
    Hero().zarnManual = false;
    EXPECT_FALSE(attackWall(Count(fort) - 1, 15));
    EXPECT_EQ(given, Count(fort) - 1);
    EXPECT_FALSE(Hero().zarnManual);
}

// The order carries in dx whether the wall is wanted for itself. While the hero's main target
// stands, dx is 0; once that has fallen, it is kForItself. The wall is damaged in both cases.
TEST_F(TouchRules, AWallIsStruckForItselfOnceWhatTheHeroBrokeWallsForHasFallen) {
    Testing::LaunchWith({"-zarnagency", "1"});
    for (const int purposeHealth : {100, 0}) {
        StartNear({Samples::House(BuildingID::townhall, 2, 2), Samples::Wall(21, 20)});
        std::vector<Sim::Building>& town = controls.link.sim->_buildings;
        town[0].health = static_cast<float>(purposeHealth);
        Hero().mainTarget = 0;
        ZARN_Agency::Tick(controls.link.sim, Hero(), false, false);
        controls.targeting.Order(1, Targeting::kUnlimited);
        EXPECT_EQ(sent.back().type, kAttack);
        EXPECT_EQ(sent.back().dx, purposeHealth > 0 ? 0 : Sim::kForItself);
        Play(2);
        EXPECT_LT(town[1].health, 100);
    }
}

// The clock runs on by 0.4 s while the battle stands still before the order's frame. The hero
// cannot have taken up the order yet, so its absence must not count as giving up.
TEST_F(TouchRules, NoOrderCountsAsGivenUpBeforeTheFrameThatCarriesIt) {
    Testing::LaunchWith({"-zarnagency", "1"});
    StartNearMines();
    ZARN_Agency::Tick(controls.link.sim, Hero(), false, false);
    Stage::raid.sentFrame = controls.link.sim->frameCount + 1;  // waits for a verdict
    controls.targeting.Order(0, 1);
    now += 0.4f;
    controls.targeting.WatchLastOrder(Hero(), /*quietly=*/false);
    EXPECT_EQ(controls.link.record.mobUnreachable, 0);
    // The raid's state is shared and would reach into the next test.
    Stage::raid = {};
}

// The joystick is held all along, but its steering is kept back, without any predicted movement,
// until the blow makes contact.
TEST_F(TouchRules, AnAttackGoesBeforeTheJoystickUntilItsBladeLands) {
    StartNearMines();
    controls.attack.MobAttackPress(Hero(), 1);
    controls.attack.Release();
    Play(1, {0, 1});
    EXPECT_EQ(Sent(kSteer), 0);
    EXPECT_FALSE(controls.moves.PredOn);
    ++motion.MxStarts;
    Play(0.2f, {0, 1});
    EXPECT_EQ(Sent(kSteer), 0);
    // The swing begins after 1 s, or 20 frames, and is noticed in the next frame: 21 frames of 50
    // ms make 1050 ms.
    EXPECT_NEAR(controls.link.record.latAtkSwing.at(0), 1050, 1);
    ++motion.MxContacts;
    Play(0.05f, {0, 1});
    EXPECT_EQ(Sent(kSteer), 1);
}

TEST_F(TouchRules, TheSwingOfABlowOnArrivalShowsAFrameLaterAndStillHoldsTheJoystick) {
    StartNearMines();
    Hero().position = {25.5f, 22.5f};
    controls.attack.MobAttackPress(Hero(), 1);
    controls.attack.Release();
    Play(Data::battleFrameRate);
    // Plays until the battle itself has ended the order, which is the moment of the blow.
    while (Hero().zarnIntentB >= 0) {
        Play(Data::battleFrameRate, {0, 1});
    }
    // In this frame the order is over but no swing shows yet. Taking that for the end of the
    // attack would let a steering command out, and the check for 0 below would fail.
    Play(Data::battleFrameRate, {0, 1});
    ++motion.MxStarts;
    motion.MxSwinging = true;
    Play(0.2f, {0, 1});
    EXPECT_EQ(Sent(kSteer), 0);
    ++motion.MxContacts;
    Play(0.05f, {0, 1});
    EXPECT_EQ(Sent(kSteer), 1);
}

// The slot of an attack carries its number of strikes: one for the press, 0 for no limit while the
// button is held, and one again on release.
TEST_F(TouchRules, AHeldAttackStrikesWithoutLimitAndEndsWithOneStrike) {
    StartNearMines();
    controls.attack.MobAttackPress(Hero(), 0);
    Play(1);
    controls.attack.Release();
    Play(0.2f);
    std::vector<int> strikes;
    for (const Data::ZarnCmd& command : sent) {
        if (command.type == kAttack) {
            strikes.push_back(command.slot);
        }
    }
    EXPECT_EQ(strikes, std::vector({1, 0, 1}));
}

TEST_F(TouchRules, AHeldAttackWithNoEnemyNearAsksOnlyNowAndThen) {
    Start({SELF});
    controls.attack.MobAttackPress(Hero(), 0);
    Play(1);
    EXPECT_EQ(Message(), "Không có địch gần — chạm địch để khoá");
    // One second is 20 frames, so asking in each of them would go far beyond 4.
    EXPECT_LE(controls.link.record.mobAttackNoTarget, 4);
}

// In this variant a strong push keeps the attack waiting: at 0.8 nothing goes out, and easing to
// 0.5 releases it.
TEST_F(TouchRules, VariantBWaitsForTheJoystickAndAnOrderForTheSwingUnderWay) {
    Testing::LaunchWith({"-zarnmobatk", "b"});
    StartNearMines();
    controls.attack.MobAttackPress(Hero(), 0.8f);
    Play(0.2f, {0.8f, 0});
    EXPECT_EQ(Sent(kAttack), 0);
    Play(0.05f, {0.5f, 0});
    EXPECT_EQ(controls.link.record.lastIntent, "ATTACK b0 Mỏ (gan nhat, B nha can)");
    controls.attack.Release();

    motion.MxSwinging = true;
    Hero().target = 0;
    controls.targeting.SetLock(1, "cham");
    controls.attack.MobAttackPress(Hero(), 0);
    controls.attack.Release();
    Play(0.2f);
    // The one attack is still the earlier one. The order for building 1 waits for the swing at
    // building 0 to make contact, and goes out right after.
    EXPECT_EQ(Sent(kAttack), 1);
    ++motion.MxContacts;
    Play(0.05f);
    EXPECT_EQ(sent.back().b, 1);
}

TEST_F(TouchRules, AnOrderThatTheHeroGivesUpDropsTheLockAndShunsTheBuilding) {
    StartNearMines();
    controls.targeting.SetLock(0, "cham");
    controls.targeting.Order(0, Targeting::kUnlimited);
    Play(0.1f);
    // Imitates a battle that drops the order by itself, with no push and no other order to explain
    // it. That is taken for a missing way, so the lock goes and the next pick avoids building 0.
    Hero().zarnIntentB = -1;
    Play(0.3f);
    EXPECT_EQ(Message(), "Không có đường tới Mỏ");
    EXPECT_EQ(controls.targeting.lockB, -1);
    EXPECT_EQ(controls.targeting.PickAttackTarget(Hero()).building, 1);
}

// The order ends here as well, but through the player's own push. The building is not to blame and
// keeps its lock.
TEST_F(TouchRules, AShortStepAsideShunsNoBuilding) {
    StartNearMines();
    controls.targeting.SetLock(0, "cham");
    controls.targeting.Order(0, Targeting::kUnlimited);
    Play(0.1f);
    Play(0.1f, {1, 0});
    Play(0.3f);
    EXPECT_EQ(Hero().zarnIntentB, -1);
    EXPECT_EQ(controls.targeting.lockB, 0);
}

TEST_F(TouchRules, AnOrderNamesItsBuildingInAWordOrAsTheOwnerDoes) {
    const std::pair<BuildingID, std::string> names[] = {{BuildingID::townhall, "Nhà chính"},
                                                        {BuildingID::buildershut, "Lều thợ"},
                                                        {BuildingID::archertower, "Tháp tên"},
                                                        {BuildingID::mortor, "Máy Bắn Đá"},
                                                        {BuildingID::guard, "Lính gác"}};
    for (const auto& [kind, name] : names) {
        Start({LINE}, {Samples::House(kind, 25, 20, 1)});
        controls.targeting.SetLock(0, "cham");
        EXPECT_EQ(Message(), "Khoá mục tiêu: " + name);
    }
}

TEST_F(TouchRules, AHeroWhoFightsByHimselfAgainHasNoLock) {
    StartNearMines();
    controls.targeting.SetLock(0, "cham");
    controls.targeting.Order(0, Targeting::kUnlimited);
    Play(0.1f);
    // Makes sure that the button leads from manual to automatic and not the other way.
    ASSERT_TRUE(Hero().zarnManual);
    controls.ToggleMode(Hero());
    EXPECT_EQ(controls.targeting.lockB, -1);
}

// On touch a lock of 1 s refuses the skill, while one of 0.5 s keeps it and sends it once the lock
// has run out.
TEST_F(TouchRules, ASkillWaitsOutAShortCastLockWithItsAim) {
    Start({LINE});
    Hero().zarnCastLock = 1;
    controls.aim.Tap(Hero(), 0);
    EXPECT_EQ(Message(), "Đang vận công");

    Hero().zarnCastLock = 0.5;
    controls.aim.aimDir = {-2, 1};  // along the battle's y
    controls.aim.CastAimed(Hero(), 0);
    // The player aims elsewhere while the skill waits. The cast must still go along the battle's
    // y, as aimed when it was ordered, and must leave the newer aim untouched.
    controls.aim.aimDir = {2, 1};
    Play(0.4f);
    EXPECT_EQ(Sent(kCast), 0);
    Play(1);
    ASSERT_EQ(Sent(kCast), 1);
    EXPECT_EQ(Int2(sent.back().dx, sent.back().dy), Int2(0, 1000));
    EXPECT_EQ(controls.aim.aimDir, Vec2(2, 1));
}

// The first refusal for a busy hero sends the cast again, which makes two. The second refusal hits
// that repeat and is final, so the count stays at two.
TEST_F(TouchRules, ACastRefusedForABusyHeroIsSentOnceMore) {
    Start({SELF});
    controls.aim.Tap(Hero(), 0);
    for (int refusal = 0; refusal < 2; ++refusal) {
        // A copy, because the list may move its elements when the repeat is added.
        const Data::ZarnCmd cast = sent.back();
        controls.casts.OnCmdsSent(1, {&cast, 1});
        controls.casts.OnServerAck({.sequence = cast.seq, .reason = Battle::ZARN_REJ_CASTING});
        Play(0.2f);
        EXPECT_EQ(Sent(kCast), 2);
    }
}

TEST_F(TouchRules, AnAimLockAndTheCrescentEachStopTheHeroOnce) {
    Testing::LaunchWith({"-zarnmobaimlock", "1"});
    Start({LINE});
    Hero().unit.zarnSlots[0].skillId = Sim::kCrescentSkill;
    Play(0.05f, {1, 0});
    controls.aim.Begin(0, /*fromMouse=*/false);
    Play(0.5f, {1, 0});
    // One steering command set him off and one stopped him. The push goes on for ten more frames
    // without another command.
    EXPECT_EQ(Sent(kSteer), 2);
    EXPECT_EQ(controls.link.record.lastIntent, "MOVE dừng");
    controls.aim.EndAim();
    Play(0.2f, {1, 0});
    EXPECT_EQ(Sent(kSteer), 3);

    // The skill's own lock on movement behaves like the aim lock: a single stop, and the held push
    // takes effect again once it ends.
    motion.Sk24MoveLocked = true;
    controls.aim.Tap(Hero(), 0);
    Play(0.5f, {1, 0});
    EXPECT_EQ(Sent(kSteer), 4);
    motion.Sk24MoveLocked = false;
    Play(0.2f, {1, 0});
    EXPECT_EQ(controls.link.record.lastIntent, "MOVE hướng 0°");
}

TEST_F(TouchRules, PhonesAndBrowsersGetTheLayoutUnlessToldOtherwise) {
    EXPECT_FALSE(MOB());
    for (const PlatformKind kind : {PlatformKind::Android, PlatformKind::Web}) {
        Platform().kind = kind;
        EXPECT_TRUE(MOB());
    }
    // The platform is still the browser from the loop, so the option is what turns the layout off.
    // In the margins the unreadable x counts as 0 without spoiling its neighbours.
    Testing::LaunchWith({"-zarnmobile", "0", "-zarnsafe", "40,x,20"});
    EXPECT_FALSE(MOB());
    EXPECT_EQ(MobSafeRect(), Rect(40, 0, 1240, 700));
    // The fixture resets the launch options but not the platform.
    Platform() = {};
}

}  // namespace
}  // namespace Orvessa::Keepwright::Combat
