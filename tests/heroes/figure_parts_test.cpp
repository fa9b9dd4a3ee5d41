/*
 * Tests three parts of a hero's figure: the parsing and blending of core sequences, the anchors
 * for halos and the right hand, and the cast shadow. The sequence tests are pure arithmetic on
 * parsed text, while the others deploy a hero and read positions from its nodes. Those two
 * fixtures change shared state, a hook or the platform facts, and undo it in their destructors so
 * that the tests stay independent of order.
 */
#include <gtest/gtest.h>

#include "engine/platform/platform_facts.hpp"
#include "heroes/figure/core_sequence.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "heroes/hooks.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

constexpr float kClose = 1e-4f;

TEST(CoreSequence, TheSwingStandsStillAtItsHit) {
    const CoreSequence swing = CoreSequence::ParseCore("C:7.4-31.4#17:0.065~13^20.2").value();
    const CoreSeg& only = swing.coreSegs.front();
    // Frames 7.4 to 31.4 last one second at 24 a second, and the hold at frame 17 adds 0.065 s.
    EXPECT_NEAR(swing.coreLen, 1.065f, kClose);
    EXPECT_NEAR(only.swingAt, 0.2333333f, kClose);
    EXPECT_NEAR(only.followAt, 0.5983333f, kClose);
    // The three times fall before, inside and after the hold. Clip time starts at (7.4 - 1) / 24 =
    // 0.2667, so 0.2 gives 0.4667; the hold stays at (17 - 1) / 24 = 0.6667; after it, 0.7 - 0.065
    // + 0.2667 = 0.9017.
    for (const auto [time, inClip] :
         {std::pair{0.2f, 0.4666667f}, {0.43f, 0.6666667f}, {0.7f, 0.9016667f}}) {
        EXPECT_NEAR(swing.At(time).times[2], inClip, kClose) << time;
        EXPECT_EQ(swing.At(time).weights[2], 1) << time;
    }
}

TEST(CoreSequence, FadesFromOneSegmentIntoTheNext) {
    // The fade of 6 frames, 0.25 s, begins when A ends at 1 s, so at 1.1 s A has 1 - 0.1 / 0.25 =
    // 0.6 left. Both clips keep running meanwhile, and a small letter is accepted.
    const CoreSequence::Mix plain = CoreSequence::ParseCore("A:1-25/6,b:1-13")->At(1.1f);
    EXPECT_NEAR(plain.weights[0], 0.6f, kClose);
    EXPECT_NEAR(plain.times[0], 1.1f, kClose);
    EXPECT_NEAR(plain.times[1], 0.1f, kClose);

    const CoreSequence frozen = CoreSequence::ParseCore("A:1-25/6!,B:1-13").value();
    // A frozen fade adds its own time: 1 + 0.25 + 0.5 = 1.75.
    EXPECT_NEAR(frozen.coreLen, 1.75f, kClose);
    EXPECT_NEAR(frozen.At(1.1f).weights[1], 0.352f, kClose);
    EXPECT_NEAR(frozen.At(1.1f).times[0], 1, kClose);
    EXPECT_EQ(frozen.At(1.1f).times[1], 0);
}

TEST(CoreSequence, RefusesWhatCannotBePlayed) {
    for (const char* text : {"", "C", "C:1", "D:1-25", "C:1-25@0", "C:1-x", "C:1-25#", "C:1-25,",
                             "C:1-25^20~13", "C:1-NaN"}) {
        EXPECT_FALSE(CoreSequence::ParseCore(text)) << text;
    }
}

class Anchors : public HeroTest {
protected:
    // Runs after the test body, whose local the handler refers to, and before any later test could
    // trigger the hook.
    ~Anchors() override { HeroHooks::playAuthoredEffect.Clear(); }
};

TEST_F(Anchors, AHaloIsPlayedBetweenTheFeetOrAtTheChest) {
    HeroRig& rig = Deploy()->Rig();
    for (const auto& [name, x] : {std::pair("rig:LeftFoot", 1), {"rig:RightFoot", 3}}) {
        // Both feet are a metre up, so a halo at 0.02 shows that its height is taken from the
        // ground.
        Node::Create(name, rig.model)->SetPosition(rig.RoomGround() + Vec3(x, 1, 0));
    }
    HeroHooks::AuthoredEffect played;
    HeroHooks::playAuthoredEffect.Fill([&](const HeroHooks::AuthoredEffect& effect) {
        played = effect;
        return Node::Create(effect.name);
    });
    const struct {
        const char* name;
        Vec3 at;
        float scale;
    } cases[] = {
        {"A_SEAL", {2, 0.02f, 0}, 2}, {"A_FOOT", {2, 0.02f, 0}, 1.24f}, {"A", {0, 0.894f, 0}, 2}};
    for (const auto& c : cases) {
        EXPECT_TRUE(HeroAnchors(rig).EfkHeroHalo(c.name, 2));
        EXPECT_LT(Distance(played.position - rig.RoomGround(), c.at), 0.01f) << c.name;
        EXPECT_FLOAT_EQ(played.scale, c.scale) << c.name;
        EXPECT_EQ(played.layer, HeroRoom::LAYER);
    }
}

TEST_F(Anchors, OfTwoRightHandsTheLaterCounts) {
    HeroRig& rig = Deploy()->Rig();
    // The added hand hangs below the original one, so a search by name meets two candidates.
    Node::Create("RightHand", rig.FindT("RightHand"))->SetPosition(rig.RoomGround() + kRight);
    EXPECT_NEAR(HeroAnchors(rig).RightHandWorld().value().x, rig.M, 0.01f);
    Node::Create("RightHand", rig.model);
    EXPECT_NEAR(HeroAnchors(rig).RightHandWorld().value().x, rig.M, 0.01f) << "and it is kept";
}

class CastShadow : public HeroTest {
protected:
    ~CastShadow() override { Platform() = platform_; }

    static Handle<MeshRenderer> ShadowOf(Hero hero) {
        RunFrames(2);
        return hero->GetNode()->Find<MeshRenderer>("~ZARN3D_Cast");
    }

private:
    // Copied before the test body runs, so the destructor has the unchanged facts to restore.
    const PlatformFacts platform_ = Platform();
};

TEST_F(CastShadow, APhoneDrawsItOnlyWhenAskedTo) {
    Platform().kind = PlatformKind::Android;
    // Only the exact value 1 turns the shadow on; the word true does not. Launch comes before
    // Deploy so that the new hero is built under the option.
    for (const auto& [value, casts] : {std::pair{"0", false}, {"true", false}, {"1", true}}) {
        Launch({"-zarnherocast", value});
        EXPECT_EQ(static_cast<bool>(ShadowOf(Deploy())), casts) << value;
    }
}

TEST_F(CastShadow, ItKeepsItsSizeUnderAScaledUnit) {
    const Hero hero = Deploy();
    const Bounds plain = ShadowOf(hero)->WorldBounds();
    EXPECT_GT(plain.center.x, 0);
    EXPECT_LT(plain.center.y, 0);
    hero->GetNode()->SetLocalScale({2, 0.5f, 1});
    EXPECT_LT(Distance(ShadowOf(hero)->WorldBounds().Max(), plain.Max()), 0.001f);
}

}  // namespace
}  // namespace Orvessa::Testing
