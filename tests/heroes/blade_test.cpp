/*
 * Tests the limb solvers, foot steps and landings, the grip, the counting of walking casts, and
 * the training dummy. Some tests set a pose or a clock by hand and call one routine directly,
 * while the fade between stances and the measured grip run whole frames. The counters in
 * bladeStats are shared, so the tests that read them clear them first.
 */
#include "engine/render/assets/primitives.hpp"
#include "heroes/blade/blade_layer.hpp"
#include "heroes/blade/blade_stats.hpp"
#include "heroes/blade/cast_walk.hpp"
#include "heroes/blade/foot_ik.hpp"
#include "heroes/blade/held_blade.hpp"
#include "heroes/blade/training_dummy.hpp"
#include "heroes/gait/weapon_hold.hpp"
#include "tests/support/engine/near.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

using Limbs = HeroTest;

/// It hangs straight down from the origin, 0.5 and 0.4 long.
Limb StraightLimb() {
    // At rest the middle joint is at y = -0.5 and the end at -0.9. The tests depend on these
    // lengths: the end can be from 0.5 - 0.4 = 0.1 to 0.5 + 0.4 = 0.9 away from the root.
    Limb limb;
    limb.upper = Node::Create("Upper");
    limb.middle = Node::Create("Middle", limb.upper);
    limb.end = Node::Create("End", limb.middle);
    limb.middle->SetLocalPosition(-0.5f * kUp);
    limb.end->SetLocalPosition(-0.4f * kUp);
    return limb;
}

TEST_F(Limbs, ReachTheirTargetOrStopOnTheWayToIt) {
    const struct {
        Vec3 target, reached;
    } cases[] = {{{0.2f, -0.6f, 0.1f}, {0.2f, -0.6f, 0.1f}},
                 {{0, 0.3f, 0.4f}, {0, 0.3f, 0.4f}},
                 {{3, -4, 0}, {0.5394f, -0.7192f, 0}},
                 {{0, -0.02f, 0}, {0, -0.1f, 0}}};
    // The first two targets are within reach and are met. (3, -4, 0) is 5 away, so the end stops
    // on the line to it at 0.899, just short of the full length: 0.899 * 3 / 5 = 0.5394. (0,
    // -0.02, 0) is nearer than the limb can fold, so the end stays 0.1 away.
    for (const auto& c : cases) {
        const Limb leg = StraightLimb();
        SolveLeg(leg, c.target);
        EXPECT_TRUE(IsNear(leg.end->Position(), c.reached, 0.003f));
        EXPECT_TRUE(IsNear(leg.end->Forward(), kForward)) << "the foot stays level";

        const Limb arm = StraightLimb();
        // The arm is bent first, so the second call must solve from a pose that is not straight.
        TwoBoneIK(arm, {0.3f, -0.3f, 0});
        TwoBoneIK(arm, c.target);
        EXPECT_TRUE(IsNear(arm.end->Position(), c.reached, 0.003f));
    }
}

TEST_F(Limbs, OneFootStepsAfterTheOtherThroughAFrozenFade) {
    // From the lunge of the follow-through back into the guard, between 0.5 s and 0.9 s.
    Launch({"-zarnfootik", "1", "-zarn3dmx", "0", "-zarncoreseq", "C:8-20/9.6!,A:46-58"});
    const Hero hero = Deploy();
    HeroRig& rig = hero->Rig();
    // Waits for the attack clock, so the calls must come in rising order of time. The 0.001 allows
    // for rounding in the clock.
    const auto feetAt = [&](float time) {
        EXPECT_TRUE(RunUntil([&] { return rig.action.atkT >= time - 0.001f; }));
        return std::array{rig.marks.footL->Position(), rig.marks.footR->Position()};
    };
    rig.action.Start();
    const auto before = feetAt(0.52f);
    const auto early = feetAt(0.6f);
    const auto late = feetAt(0.88f);
    const auto after = feetAt(0.92f);

    // Whichever foot has further to go is expected to step first, while the other holds still.
    const int first = Distance(before[0], after[0]) > Distance(before[1], after[1]) ? 0 : 1;
    ASSERT_GT(Distance(before[first], after[first]), 0.05f);
    EXPECT_NEAR(early[first].y - before[first].y, 0.068f, 0.015f);
    EXPECT_TRUE(IsNear(early[1 - first], before[1 - first], 0.015f));
    // At 0.88, shortly before the fade ends, both feet must already be in their final places.
    EXPECT_TRUE(IsNear(late[0], after[0], 0.02f));
    EXPECT_TRUE(IsNear(late[1], after[1], 0.02f));
    EXPECT_EQ(logs.Count("DOI TAN mode 1"), 1);
}

TEST_F(Limbs, AFootLandsOnlyAfterItWasReallyRaised) {
    const Hero hero = Deploy();
    RunFrames(2);
    const Handle<Node> foot = hero->Rig().marks.footL;
    Vec3 stance = foot->Position();
    // The lower foot sets the ground, so that a height of 0 cannot count as raised.
    stance.y = std::min(stance.y, hero->Rig().marks.footR->Position().y);
    const struct {
        float height;
        const char* landed;
    } moves[] = {{0.04f, ""}, {0, ""}, {0.06f, ""}, {0.03f, ""}, {0.01f, "L"}, {0, ""}};
    // A lift of 0.04 is too small to prepare a landing, while 0.06 is enough. Coming down to 0.03
    // is not yet a landing; 0.01 is, and only once, as the last 0 reports nothing.
    for (const auto& move : moves) {
        foot->SetPosition(stance + kUp * move.height);
        std::string landed;
        hero->Layers().footIk->FeetTick(0.3f, [&](std::string_view side, Vec3) { landed += side; });
        EXPECT_EQ(landed, move.landed) << move.height;
    }
}

TEST_F(Limbs, ASpearmansHandsArePulledApartWhenTheyStickTogether) {
    for (const auto& [code, fixes] : {std::pair{"TV", 1}, {"VD", 0}}) {
        bladeStats = {};
        const Hero hero = Deploy(code);
        RunFrames(2);
        const HeroRig& rig = hero->Rig();
        const Limb arm = Limb::Arm(rig.model, "Left");
        const Handle<Node> rightHand = rig.FindT("RightHand");
        // Both hands are put in one place after the frames have run, so that no new pose parts
        // them before the grip is called.
        rightHand->SetPosition(arm.end->Position());

        RndGrip(rig, hero->Layers().blade->RndBladeRoom().value());
        EXPECT_EQ(bladeStats.RndGripFixes, fixes) << code;
        const float apart = Distance(arm.end->Position(), rightHand->Position());
        EXPECT_EQ(apart > 0.1f, fixes > 0) << code;
    }
}

TEST_F(Limbs, AMeasuredSpearmanIsGrippedInItsFramesAndSummedUpEverySixSeconds) {
    bladeStats = {};
    Launch({"-zarnrnd01", "1"});
    const Hero hero = Deploy("TV");
    hero->Rig().driver->PlayOnce("at01");
    RunFor(1);
    EXPECT_LT(bladeStats.GripBeforeMin, 1);

    // Hiding the right weapon takes the blade's room away for 3 s. The 6 s run below outlasts
    // that, so the room must be back by then.
    hero->Layers().weaponHold->HideWeapon(/*right=*/true, /*delay=*/0, /*seconds=*/3);
    EXPECT_FALSE(hero->Layers().blade->RndBladeRoom());
    RunFor(6);
    EXPECT_TRUE(hero->Layers().blade->RndBladeRoom());
    EXPECT_EQ(logs.Count("[RND01] TONG"), 2);
}

using CastWalk = HeroTest;

TEST_F(CastWalk, AWalkingFrameCountsAsWindUpUntilJustAfterItsBlow) {
    HeroRig& rig = Deploy("VD")->Rig();
    RunFrames(2);
    const Clip attack = rig.clips.slots[HeroSlot::ATTACK];
    const Clip skill = rig.clips.sectSkillClips.begin()->second;
    const struct {
        Clip clip;
        float time, pace;
        int BladeStats::* counter;
        float step;
    } cases[] = {{attack, 0.1f, 1, &BladeStats::CwAtkWindup, 1},
                 {attack, 0.9f, 1, &BladeStats::CwAfter, 1},
                 {skill, 0.1f, 1, &BladeStats::CwSkillWindup, 2.5f},
                 {skill, 0.9f, 1, &BladeStats::CwAfter, 1},
                 {skill, 0.1f, 0.3f, &BladeStats::CastFrames, 1}};
    // Only the wind-up of a skill stretches the step, to 2.5 times its length. At a pace of 0.3
    // the hero does not count as walking: CastFrames rises, but CastWalkFrames stays 0 and the
    // step is unchanged.
    for (const auto& c : cases) {
        bladeStats = {};
        rig.graph.SetAttackClip(c.clip);
        rig.action.atkT = c.time;
        rig.motion.LocoMps = c.pace;
        RndCastWalkCount(rig);
        EXPECT_EQ(bladeStats.*c.counter, 1) << c.clip->Name() << " " << c.time;
        EXPECT_EQ(bladeStats.CastWalkFrames, c.pace == 1 ? 1 : 0);
        EXPECT_EQ(RndWindupDt(rig, 1), c.step) << c.clip->Name() << " " << c.time;
    }
}

class TrainingDummy : public HeroTest {
protected:
    TrainingDummy() { dummy.Place(kBase, -kRight + kUp); }

    Handle<Node> Upper() const { return dummy.Root()->Find("~DEV_TrainingDummyUpper"); }
    void Tick(float seconds, float step = 0.01f) {
        for (int left = RoundToInt(seconds / step); left > 0; --left) {
            dummy.Tick(step);
        }
    }

    static constexpr Vec3 kBase{3, 0, 2};
    ZarnTrainingDummy dummy{Node::Create("Room"), 0, Primitives::Quad()};
};

TEST_F(TrainingDummy, ARaisedBodyStaysOnItsPost) {
    dummy.SetStandRaise(0.3f);
    EXPECT_TRUE(IsNear(dummy.Root()->Forward(), -kRight));
    EXPECT_TRUE(IsNear(Upper()->Position(), kBase + kUp * 1.2f));
    EXPECT_NEAR(dummy.Root()->Find<MeshRenderer>("Post")->WorldBounds().Max().y, 1.24f, 1e-3f);
    EXPECT_NEAR(Upper()->Find<MeshRenderer>("Head")->WorldBounds().Max().y, dummy.Height(), 0.02f);
    EXPECT_EQ(dummy.BodyRadius(1.9f), 0.13f);
}

TEST_F(TrainingDummy, LeansAlongTheBlowAndSlidesOnlyFromAHeavyOne) {
    for (const ZarnHitTier tier : {ZarnHitTier::Flinch, ZarnHitTier::Stagger}) {
        dummy.OnHitStart(kForward - kUp, 0, tier);
        Tick(0.04f);
        EXPECT_TRUE(dummy.Busy());
        dummy.OnHitRelease(tier);
        Tick(0.1f);
        EXPECT_GT(Upper()->Up().z, 0.1f);
        // The slide is a passing one: 0.03 shows 0.1 s after the release of a heavy blow, and 1.2
        // s later the root is home again.
        const float slide = tier == ZarnHitTier::Stagger ? 0.03f : 0;
        EXPECT_TRUE(IsNear(dummy.Root()->Position(), kBase + kForward * slide));
        Tick(1.2f);
        EXPECT_FALSE(dummy.Busy());
        EXPECT_TRUE(IsNear(dummy.Root()->Position(), kBase));
    }
}

TEST_F(TrainingDummy, SettlesEvenWhenFramesAreLong) {
    // Long steps can make a simulated swing grow instead of dying down, so the body must still end
    // upright.
    for (const float step : {0.1f, 0.33f}) {
        dummy.OnHitRelease(ZarnHitTier::Stagger);
        Tick(30, step);
        EXPECT_TRUE(IsNear(Upper()->Up(), kUp)) << step;
    }
}

TEST_F(TrainingDummy, ACutLiesOnItsSurfaceAlongTheSwingAndFades) {
    dummy.AddCutMark(kBase + kUp * 1.3f, kForward);
    const Handle<MeshRenderer> cut = Upper()->Find<MeshRenderer>("~DEV_Cut");
    EXPECT_TRUE(IsNear(cut->GetNode()->Position(), kBase + Vec3(-0.15f, 1.3f, 0)));
    EXPECT_TRUE(IsNear(cut->GetNode()->Right(), kForward));
    // After 1.3 s the cut still has an alpha of 0.45. At 1.6 s it is switched off, but the
    // renderer exists until ClearMarks.
    Tick(1.3f);
    EXPECT_NEAR(cut->color.a, 0.45f, 0.01f);
    Tick(0.3f);
    EXPECT_FALSE(cut->Enabled());
    dummy.ClearMarks();
    RunFrames();
    EXPECT_FALSE(cut);
}

}  // namespace
}  // namespace Orvessa::Testing
