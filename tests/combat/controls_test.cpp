// Casts, aims, moves and targets.
#include "tests/combat/controls_test.hpp"

#include <gtest/gtest.h>

#include "combat/controls/picking.hpp"
#include "combat/hero_predict.hpp"
#include "combat/presentation/cast_presenter.hpp"
#include "effects/numbers/held_numbers.hpp"
#include "engine/render/camera.hpp"
#include "sprites/skins/guard_skin.hpp"
#include "tests/support/launch/launch_options.hpp"

namespace Orvessa::Keepwright::Combat {
namespace {

using namespace Data::ZarnTarget;

using Data::BuildingID;

// A cast waits for its verdict before it enters the battle: a second tap meanwhile sends nothing,
// and zarnCmds stays empty until OnServerAck.
TEST_F(HeroControlsTest, ALateVerdictPlaysTheCastOnceAndShortensItsCooldown) {
    Start({SELF});
    const Battle& sim = *controls.link.sim;
    Cast(0);
    now += 0.3f;
    controls.aim.Tap(Hero(), 0);
    EXPECT_EQ(sent.size(), 1u);
    EXPECT_TRUE(sim.zarnCmds.empty());

    // The sequence is 1 because the fixture numbers commands from 1 after each Start. The verdict
    // was made ten frames ago. At 0.05 s a frame that is half a second, so 8 s of cooldown leaves
    // 7.5 s.
    const Answers::CommandAck verdict{
        .sequence = 1, .cooldownMilliseconds = 8000, .serverFrame = sim.frameCount - 10};
    controls.casts.OnServerAck(verdict);
    // The same verdict a second time must not queue the cast again, hence exactly one command
    // below.
    controls.casts.OnServerAck(verdict);
    ASSERT_EQ(sim.zarnCmds.size(), 1u);
    EXPECT_TRUE(sim.zarnCmds.front().srvOk);
    EXPECT_NEAR(controls.casts.StatusOf(Hero(), 0).cooldownLeft, 7.5f, 0.01f);
}

// HoldsBattle freezes the field while a cast awaits its verdict, but only on a quick line. Each
// cast takes the next sequence, so Cast(n) is answered by answer(n + 1).
TEST_F(HeroControlsTest, TheFieldWaitsForAVerdictUnlessTheLineIsSlow) {
    Start({SELF, SELF, SELF, SELF});
    const auto waitsAfter = [&](float seconds) {
        now += seconds;
        return controls.casts.HoldsBattle();
    };
    const auto answer = [&](int sequence) { controls.casts.OnServerAck({.sequence = sequence}); };
    EXPECT_FALSE(waitsAfter(0));
    Cast(0);
    EXPECT_TRUE(waitsAfter(0.4f));
    answer(1);
    EXPECT_FALSE(waitsAfter(0));

    Cast(1);
    // The field still waited at 0.4 s for the first cast and no longer waits at 0.6 s for this
    // one, so the patience ends somewhere between the two.
    EXPECT_FALSE(waitsAfter(0.6f));
    Samples::RunFrames(*controls.link.sim, 30);
    Cast(2);
    // Cast(2) is brand new, yet it does not hold the field, because sequence 2 is still unanswered
    // and past its time.
    EXPECT_FALSE(waitsAfter(0)) << "one is overdue";
    answer(2);
    // A late answer settles its own cast but does not restore the trust in the line. Only sequence
    // 3, answered with no time passing on the clock, does that, and so Cast(3) holds the field
    // again.
    EXPECT_FALSE(waitsAfter(0)) << "it came late";
    answer(3);
    Samples::RunFrames(*controls.link.sim, 30);
    Cast(3);
    EXPECT_TRUE(waitsAfter(0)) << "the last came in time";
}

// The tag tells two failures apart: nobody is wounded, or somebody is but stands too far away.
// Health is measured against what a unit started the battle with, so a hero who came in with 500
// and still has 500 needs no healing.
TEST_F(HeroControlsTest, AHealIsOutOfReachOnlyOfWhoeverCanBeHealed) {
    Start({TARGET_ALLY});
    Hero().unit.zarnStartHealth = 500;  // he came in wounded
    Hero().health = 500;
    EXPECT_EQ(controls.casts.StatusOf(Hero(), 0).tag, "KHÔNG AI BỊ THƯƠNG");
    controls.link.sim->AddUnit(Samples::Bystander(), 40, 40);
    Samples::RunFrames(*controls.link.sim, 2);
    // The bystander is the last unit because it was added last, and the frames above let it join
    // before its health is set. At (40, 40) it is far from the hero at (22.5, 22.5), so the tag
    // changes from "nobody wounded" to "out of range".
    controls.link.sim->_units.back().health = 1;
    EXPECT_EQ(controls.casts.StatusOf(Hero(), 0).tag, "NGOÀI TẦM");
}

TEST_F(HeroControlsTest, ACastThatTheHeroMadeByItselfMeanwhileIsNotPlayedTwice) {
    Start({SELF});
    Cast(0);
    // Raising the slot's count of automatic casts imitates a hero who cast the skill by himself
    // between the tap and the verdict. The verdict then queues no command, but its cooldown still
    // starts.
    ++controls.link.sim->stats.zarnAutoBySlot[0];
    controls.casts.OnServerAck({.sequence = 1, .cooldownMilliseconds = 8000});
    EXPECT_TRUE(controls.link.sim->zarnCmds.empty());
    EXPECT_EQ(State(0), BtnState::COOLDOWN);
}

// A refusal never queues the cast, and the cooldown that comes with it still applies. A known
// reason has a name and a text of its own; for an unknown one the number serves as the name and
// the text is a general one.
TEST_F(HeroControlsTest, ARefusedCastIsDroppedWhateverItsReason) {
    const struct {
        int reason;
        std::string name, text;
    } cases[] = {{3, "COOLDOWN", "Chưa hồi chiêu xong"},
                 {-1, "-1", "Không ra chiêu được"},
                 {99, "99", "Không ra chiêu được"}};
    for (const auto& c : cases) {
        // A fresh Start per case clears the sent commands, so sequence 1 fits each time. The clock
        // is not reset and runs on from case to case.
        Start({SELF});
        Cast(0);
        controls.casts.OnServerAck(
            {.sequence = 1, .reason = c.reason, .cooldownMilliseconds = 2500});
        EXPECT_TRUE(controls.link.sim->zarnCmds.empty());
        EXPECT_EQ(controls.link.message.text, "Máy chủ từ chối: " + c.text);
        EXPECT_EQ(controls.casts.counters.lastReject, c.name);
        EXPECT_EQ(State(0), BtnState::COOLDOWN);
        // The verdict gave 2500 ms, so the button is ready again after exactly 2.5 s.
        now += 2.5f;
        EXPECT_EQ(State(0), BtnState::READY);
    }
}

// A button is disabled while its cast is pending, and after 2.1 s without an answer it is free
// again.
TEST_F(HeroControlsTest, AnUnansweredCastFreesItsButtonAndNeverReachesTheNextBattle) {
    Start({SELF});
    Cast(0);
    EXPECT_EQ(State(0), BtnState::DISABLED);
    now += 2.1f;
    EXPECT_EQ(State(0), BtnState::READY);

    Start({SELF});
    // The new battle has sent nothing, so this verdict belongs to no cast of its own. Neither the
    // familiar sequence nor the impossible slot may put a command into it.
    controls.casts.OnServerAck({.sequence = 1, .slot = -7});
    EXPECT_TRUE(controls.link.sim->zarnCmds.empty());
}

// Each refusal names its own cause. The only building is the town hall at (2, 2), far out of
// range, and the fourth slot holds no skill. The message is read right after each tap, because the
// next one overwrites it.
TEST_F(HeroControlsTest, SendsNothingThatCannotBeCast) {
    Start({SELF, TARGET_ENEMY, CIRCLE});
    const auto refusal = [&](int slot) {
        controls.aim.Tap(Hero(), slot);
        return controls.link.message.text;
    };
    EXPECT_EQ(refusal(1), "Không có mục tiêu trong tầm");
    EXPECT_EQ(refusal(2), "Không có mục tiêu trong tầm — giữ và kéo để chọn vùng");
    EXPECT_EQ(refusal(3), "Ô này chưa gắn võ công");
    controls.link.lacksWeapon = [](int slot) { return slot == 3; };
    EXPECT_EQ(refusal(3), "Võ công cần vũ khí: xem TRANG BỊ");
    // Slot 0 needs no target and would otherwise go out, so the price alone stops it here. The
    // price stays in place for the stun below, which shows that a stun is reported before a lack
    // of energy.
    Hero().unit.zarnSlots[0].cost = 500;
    EXPECT_EQ(refusal(0), "Không đủ nội lực");
    Hero().zarnStun = 1;
    EXPECT_EQ(refusal(0), "Đang bị khống chế");
    EXPECT_TRUE(sent.empty());
}

// The cast lock outranks a cooldown in what a button shows, but an empty slot stays empty.
TEST_F(HeroControlsTest, DuringACastEverySkillSaysSoEvenOneThatCoolsDown) {
    Start({SELF, SELF});
    // A timer of 1 against a cooldown of 8 leaves slot 0 cooling down. The ASSERT makes sure of
    // that before the lock is set; otherwise the loop would not show which of the two wins.
    Hero().zarnSlotTimer = {1, 500, 0, 0};
    Hero().unit.zarnSlots[0].cooldown = 8;
    ASSERT_EQ(State(0), BtnState::COOLDOWN);
    Hero().zarnCastLock = 0.7;
    for (const int slot : {0, 1}) {
        EXPECT_EQ(State(slot), BtnState::DISABLED);
        EXPECT_EQ(controls.casts.StatusOf(Hero(), slot).tag, "VẬN CÔNG");
    }
    EXPECT_EQ(State(2), BtnState::EMPTY);
    controls.aim.Tap(Hero(), 1);
    EXPECT_EQ(controls.link.message.text, "Đang vận công");
}

// Letting go of a key sends the aimed cast, unless the aim was cancelled while the key was down.
TEST_F(HeroControlsTest, AnAimStaysInRangeAndACancelledOneSendsNothing) {
    Start({CIRCLE, LINE});
    SkillAim& aim = controls.aim;
    aim.KeyDown(0, Hero());
    aim.CancelAim("PC");
    aim.KeyUp(0, Hero());
    EXPECT_TRUE(sent.empty());

    // The fixture draws a battle point at (x - y, (x + y) / 2), so a step of (1, 0) shows as (1,
    // 0.5), which is the direction (2, 1).
    aim.aimDir = {2, 1};  // along the battle's x
    for (const int slot : {0, 1}) {
        aim.KeyDown(slot, Hero());
        aim.KeyUp(slot, Hero());
    }
    ASSERT_EQ(sent.size(), 2u);
    // Ground points travel in hundredths of a cell: 22.5 becomes 2250, and the circle lands 3.98
    // cells along x with y unchanged. Directions travel in thousandths, so straight along x is
    // (1000, 0).
    EXPECT_EQ(Int2(sent[0].gx, sent[0].gy), Int2(2250 + 398, 2250));
    EXPECT_EQ(Int2(sent[1].dx, sent[1].dy), Int2(1000, 0));
}

TEST_F(HeroControlsTest, MovesAreThrottledAndALostOneIsSentAgain) {
    Start({SELF});
    // Winds the clock, runs one round of the movement controls and returns the total number of
    // commands so far, not the new ones. Nothing passes them on to the battle, so every command
    // counts as lost until a test changes the hero itself.
    const auto hold = [&](Vec2 move, float seconds) {
        now += seconds;
        controls.moves.ReconcileMove(Hero(), move, -1);
        controls.moves.Steer(Hero(), move);
        return Count(sent);
    };
    // A push of 0.19 is too weak to count, even after a whole second.
    EXPECT_EQ(hold({0, 0.19f}, 1), 0);
    ASSERT_EQ(hold({0, 1}, 1), 1);
    // Up on the screen is x and y together in the battle, so the unit vector is (0.707, 0.707) in
    // thousandths. A push to the right gives (707, -707) further down.
    EXPECT_EQ(Int2(sent[0].dx, sent[0].dy), Int2(707, 707));
    // The new direction is held back 0.05 s after the last command and goes out at 0.11 s.
    EXPECT_EQ(hold({1, 0}, 0.05f), 1);
    ASSERT_EQ(hold({1, 0}, 0.06f), 2);
    EXPECT_EQ(Int2(sent[1].dx, sent[1].dy), Int2(707, -707));
    EXPECT_EQ(hold({1, 0}, 0.2f), 2);
    // An unchanged direction is not repeated after 0.2 s, but after 0.3 s it is, since the hero
    // shows no sign of having received it.
    EXPECT_EQ(hold({1, 0}, 0.1f), 3) << "the hero has still no direction";

    controls.moves.ToggleMode(Hero());
    EXPECT_EQ(hold({0, 1}, 0.2f), 4);
    // The fifth command is the change of mode once more, because the hero still reads as manual.
    // As soon as zarnManual is false the repeats stop, and the joystick sends no steering either.
    EXPECT_EQ(hold({0, 1}, 0.7f), 5);
    EXPECT_EQ(sent.back().type, Data::ZarnCmdType::kControlMode);
    Hero().zarnManual = false;
    EXPECT_EQ(hold({0, 1}, 1), 5);
}

TEST_F(HeroControlsTest, AttacksGoAheadBeforeBehindAndToWallsOnlyByTheLock) {
    Start({SELF}, {Samples::House(BuildingID::goldmine, 2, 2, 1),
                   Samples::House(BuildingID::mortor, 4, 2, 2), Samples::Wall(8, 2)});
    Battle& sim = *controls.link.sim;
    // The hero stands at x = 22.5, so the mine is 4 cells behind him, the mortar 5 cells ahead and
    // the wall 1 cell ahead. A plain press still takes the mortar: ahead beats nearer, and the
    // wall is passed over.
    sim._buildings[0].worldCenterPosition = {18.5f, 22.5f};
    sim._buildings[1].worldCenterPosition = {27.5f, 22.5f};
    sim._buildings[2].worldCenterPosition = {23.5f, 22.5f};
    Targeting& targeting = controls.targeting;
    controls.attack.MobAttackPress(Hero(), 0);
    EXPECT_EQ(controls.link.record.lastIntent, "ATTACK b1 Máy Bắn Đá (gan nhat, bam)");

    // Cycling moves the lock, does include the wall, and comes round to the first building again.
    for (const int next : {0, 1, 2, 0}) {
        targeting.CycleTarget(Hero());
        EXPECT_EQ(targeting.PickAttackTarget(Hero()).building, next);
    }
    // The lock is on building 0 by now, yet a building marked as unreachable gives way to another
    // until its time is over.
    targeting.unreachUntil[0] = now + 3;
    EXPECT_EQ(targeting.PickAttackTarget(Hero()).building, 1);

    // The mortar's centre is at 27.5, so a click 1.2 cells away still means it and one 1.4 cells
    // away means nothing.
    EXPECT_EQ(GroundPick(sim, {28.7f, 22.5f}), 1);
    EXPECT_EQ(GroundPick(sim, {28.9f, 22.5f}), -1);
}

// Both buildings are of the same kind, so only the tag can tell the general from a guard.
TEST_F(HeroControlsTest, AMouseMeansAFigureUpToItsHatHoweverTallAndOnlyTheGeneralIsCalledSo) {
    Data::Building general = Samples::House(BuildingID::guard, 4, 4);
    general.zarnTag = Data::BuildingTag::kDefendingMaster;
    Data::Building soldier = Samples::House(BuildingID::guard, 12, 2);
    soldier.zarnTag = Data::BuildingTag::kGarrisonMaster;
    Start({SELF}, {general, soldier});
    const Battle& sim = *controls.link.sim;
    EXPECT_EQ(NameOf(sim, 0), "Tướng thủ");
    EXPECT_EQ(NameOf(sim, 1), "Lính gác");

    const Vec2 middle = ToVec(sim._buildings[0].worldCenterPosition);
    const Handle<Node> post = Node::Create("post");
    const Handle<ZARN_GuardSkin> skin = post->Add<ZARN_GuardSkin>();
    const Handle<Camera> camera = Node::Create("Camera")->Add<Camera>();
    camera->isMain = true;
    camera->orthographic = true;
    camera->GetNode()->SetPosition(BattleToWorld(middle) - kForward * 10.0f);
    // Shows the same battle again, this time with a node for building 0, so that the picking can
    // find the skin and its scale.
    Stage::ShowBattle({.battle = controls.link.sim,
                       .simToWorld =
                           [](Sim::BattleVector2 point) {
                               return Vec3(point.x - point.y, (point.x + point.y) / 2, 0);
                           },
                       .buildings = {{.index = 0, .node = post}}});
    const Vec2 foot = BattleToScreen(middle);
    const float cell = Distance(foot, BattleToScreen(middle + Vec2(1, 0)));
    // Four cells above the feet, measured on the screen, lies within a figure of scale 1.7 but
    // above one of scale 1.1.
    const Vec2 hat = foot + Vec2(0, 4 * cell);
    skin->scaleMul = 1.7f;
    EXPECT_EQ(ScreenPick(sim, hat), 0);
    Testing::LaunchWith({"-zarnmobile", "1"});
    EXPECT_EQ(ScreenPick(sim, hat), -1) << "a finger takes all figures for equally tall";
    // The mobile option must go before the smaller scale is tried, or the miss below would be the
    // finger's doing and not the scale's.
    Testing::LaunchWith({});
    skin->scaleMul = 1.1f;
    EXPECT_EQ(ScreenPick(sim, hat), -1);
}

TEST(CastSummary, SaysWhatTheCastDid) {
    const Data::ZarnHeroSlot blow{.name = "Đao"};
    EXPECT_EQ(CastSummary(blow, 0, 100), "ĐAO  (trượt)");
    EXPECT_EQ(CastSummary(blow, 3, 100), "ĐAO  ×3");
    // A heal shows its amount in place of the hits: 12.5 percent of 100 is 12.5, written as 12.
    EXPECT_EQ(CastSummary({.name = "Sen", .targetMode = SELF, .healPct = 12.5f}, 1, 100),
              "SEN  +12 MÁU");
}

TEST(ShortName, KeepsTwoWordsButNeverEndsOnALink) {
    EXPECT_EQ(ShortName("Hỏa Long Chưởng"), "Hỏa Long");
    // Two words would end on "to", so the third is kept as well.
    EXPECT_EQ(ShortName("Will to Fight"), "Will to Fight");
}

// The lead is how far the hero is drawn ahead of the battle. Its limit is speed times latency,
// here 2 * 0.22 = 0.44. The helper keeps its state between calls, so each line continues from the
// one before.
TEST(HeroLead, GrowsToOneLatencyAndGoesWhenBlockedOrReleased) {
    HeroLead ahead;
    Vec2 position{0};
    const auto leadAfter = [&](int frames, bool steering, bool walking) {
        for (int frame = 0; frame < frames; ++frame) {
            position.x += walking ? 0.02f : 0;
            ahead.Advance({.seconds = 0.01f,
                           .latency = 0.22f,
                           .steering = steering,
                           .velocity = {steering ? 2 : 0, 0, 0},
                           .simPosition = position});
        }
        return ahead.lead.x;
    };
    EXPECT_NEAR(leadAfter(10, true, false), 0.32f, 1e-4f);
    EXPECT_NEAR(leadAfter(100, true, true), 0.44f, 1e-4f);
    // Steering for 0.45 s while the battle's hero stands still counts as blocked and takes the
    // lead away. The first 0.1 s of standing did not, since the battle may simply not have
    // answered yet.
    EXPECT_EQ(leadAfter(45, true, false), 0);
    EXPECT_TRUE(ahead.blocked);
    EXPECT_NEAR(leadAfter(20, true, true), 0.44f, 1e-4f);
    EXPECT_EQ(leadAfter(45, false, false), 0);
}

// Only a harmful skill with at least one hit offers a number: slot 1 is cast on the hero himself,
// and the second call hits nothing.
TEST_F(HeroControlsTest, EveryHarmfulCastThatHitsOffersItsNumberOnce) {
    Start({TARGET_ENEMY, SELF});
    controls.link.sim->zarnLastDmg = 40;
    std::vector<std::string> offered;
    NumberHolders::Set(NumberHolders::Place::Spear, {.offer = [&](const HeroNumber& number) {
                           EXPECT_TRUE(number.isSkill);
                           offered.push_back(number.skillId);
                           return true;
                       }});
    FixedSkillShow numbers(controls.link);
    const auto land = [&](int slot, int hits) {
        HeroCast cast{.slot = slot, .skill = Hero().unit.zarnSlots[slot]};
        // The name is written into the cast's own copy of the skill, so the hero's slots stay as
        // they were.
        cast.skill.skillId = fmt::format("SKILL_{}", slot);
        numbers.ShowDamage(cast, hits);
    };
    land(0, 1);
    land(0, 0);
    land(1, 1);
    EXPECT_EQ(offered, std::vector<std::string>{"SKILL_0"});
    // The holders outlive the test while the lambda refers to a local vector, so it has to be
    // taken out before the test ends.
    NumberHolders::Set(NumberHolders::Place::Spear, {});
}

}  // namespace
}  // namespace Orvessa::Keepwright::Combat
