// What the sects of flying swords do beyond an effect of each skill.
#include "effects/weight/hit_stop.hpp"
#include "engine/scene/time.hpp"
#include "heroes/figure/hero_anchors.hpp"
#include "sim/state/hero_rules.hpp"
#include "skills/con_lon/con_lon.hpp"
#include "skills/doan_thi/doan_thi.hpp"
#include "skills/doan_thi/dodge_stance.hpp"
#include "skills/signatures.hpp"
#include "skills/skill_bench.hpp"
#include "skills/vo_dang/sword_rain.hpp"
#include "skills/vo_dang/vo_dang.hpp"
#include "stage/battle_on_show.hpp"
#include "tests/support/skills/skill_test.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;
using namespace Keepwright::Skills;

class SwordsAndSteps : public SkillTest {};

TEST_F(SwordsAndSteps, ADodgeShowsOnceForBlowsThatComeTogether) {
    EnterWithEffects();
    const FixedStep pace(0.05f);
    const Handle<Node> unit = hero->GetNode();
    const SkillCounts& counts = ZARN_SkillBench::counts;
    // The stance lasts 1.2 seconds, or 24 frames, which leaves room for the three dodges below.
    LangBaStart(unit, 1.2f);
    EXPECT_EQ(counts.LbStarts, 1);
    RunFrames(2);
    const int stepping = counts.LbGhosts;
    EXPECT_GT(stepping, 0) << "the stance begins with a picture of the hero";
    Dodge(unit);
    RunFrames(2);
    // This blow comes 0.1 seconds after the first and counts as part of it. The next one, 0.25
    // seconds after the first, is a dodge of its own.
    Dodge(unit);
    EXPECT_EQ(counts.LbDodges, 1);
    RunFrames(3);
    Dodge(unit);
    EXPECT_EQ(counts.LbDodges, 2);
    EXPECT_GE(counts.LbGhosts, stepping + 2);
    Photograph("skill_dodge_stance");
    AwaitTheEnd();

    // Without a stance every blow shows, and leaves no picture.
    const int left = counts.LbGhosts;
    // Two blows without a frame between them both count here, from 2 to 4, so blows are joined
    // only during a stance.
    Dodge(unit);
    Dodge(unit);
    EXPECT_EQ(counts.LbDodges, 4);
    EXPECT_EQ(counts.LbGhosts, left);
}

TEST_F(SwordsAndSteps, AStanceEndsWithItsUnitAndWithTheWorld) {
    EnterWithEffects();
    const FixedStep pace(0.05f);
    // The stance would last a minute, so if it is over right after the call, it was stopped and
    // didn't run out.
    LangBaStart(hero->GetNode(), 60);
    RunFrames(2);
    ZARN_SkillBench::ClearAll();
    EXPECT_FALSE(ZARN_SkillBench::IsPlaying()) << "or it would go on in the next battle";
    LangBaStart(hero->GetNode(), 60);
    RunFrames(2);
    // Without its unit the stance must end early too, long before its 60 seconds are up.
    hero->GetNode()->Destroy();
    AwaitTheEnd(1);
}

TEST_F(SwordsAndSteps, AFloatingHeroComesDownHoweverItEnds) {
    EnterWithEffects();
    const FixedStep pace(0.05f);
    // A reference into the hero's rig, so each check below reads the height of that moment.
    const Vec3& lift = hero->Rig().card.VisLunge;
    for (const bool isStopped : {false, true}) {
        PlayEffects("SKILL_DT_232", CastAtTarget());
        // After 20 frames, or one second, the hero must be in the air. The second pass stops the
        // effect right there, which must bring it down to exactly zero just as the normal end
        // does.
        RunFrames(20);
        EXPECT_GT(lift.y, 0);
        if (isStopped) {
            ZARN_SkillBench::ClearAll();
        }
        AwaitTheEnd();
        EXPECT_EQ(lift, Vec3(0));
    }
}

TEST_F(SwordsAndSteps, ACircleShowsOnceInEveryFrame) {
    EnterWithEffects();
    PlayEffects("SKILL_VD_161", CastAtTarget(/*cells=*/3));
    RunFrames(2);
    const auto circles = [] {
        return std::ranges::count(LiveQuads::All(), VD_TAIJI.index,
                                  [](const Fx& quad) { return quad.picture.index; });
    };
    // The circle is counted before each step. None would be a flicker and two would be a doubled
    // picture, so neither an uneven pace nor a nearly stopped time may change the count. The
    // assertion ends the test at the first bad frame.
    for (int frame = 0; ZARN_SkillBench::IsPlaying(); ++frame) {
        ASSERT_EQ(circles(), 1) << "frame " << frame;
        // A blow nearly stops the time.
        if (frame % 20 == 5) {
            ZARN_HitStop::Do(0.1f);
        }
        // Frames take 16 and 50 milliseconds by turns. The pace lives for one turn of the loop, so
        // the next turn can set its own.
        const FixedStep pace(frame % 2 == 0 ? 0.016f : 0.05f);
        RunFrames();
    }
}

TEST_F(SwordsAndSteps, AFlyingBladeLooksTheSameOnAFastDisplay) {
    EnterWithEffects();
    // Plays the skill at the given rate and gives the largest number of blade pictures alive in
    // one frame during its first 0.7 seconds. It waits for the end, so the next run starts without
    // leftovers.
    const auto mostAtOnce = [this](float framesPerSecond) {
        constexpr float kSecondBlade = 0.7f;
        const FixedStep pace(1 / framesPerSecond);
        PlayEffects("SKILL_CL_181", CastAtTarget(/*cells=*/3));
        const float began = Time::Now();
        std::ptrdiff_t most = 0;
        while (Time::Now() - began < kSecondBlade) {
            RunFrames();
            most = std::max(most, std::ranges::count_if(LiveQuads::All(), [](const Fx& quad) {
                                return quad.picture.atlas == CL_BLADE.atlas &&
                                       quad.picture.index == CL_BLADE.index;
                            }));
        }
        AwaitTheEnd();
        return most;
    };
    const std::ptrdiff_t usual = mostAtOnce(60);
    EXPECT_GE(usual, 3);
    // A trail that left a picture with each frame would grow with the rate: 144 is 2.4 times 60,
    // so 3 pictures would become about 7. One more than usual is allowed for rounding.
    EXPECT_LE(mostAtOnce(144), usual + 1) << "they would melt into a disc";
}

TEST_F(SwordsAndSteps, ACircleLiesUnderAHeroWithoutAFigure) {
    EnterWithEffects();
    // A bare node takes the hero's place on the stage, and the cast names no figure. The circle
    // must therefore find its place through the stage's hero node.
    const Handle<Node> unit = Node::Create("hero");
    unit->SetPosition(hero->GetNode()->Position());
    Stage::SetHeroNode(unit);
    PlayEffects("SKILL_VD_161", {.to2 = targetAt, .cells = 3});
    RunFrames(2);
    const auto& quads = LiveQuads::All();
    const auto circle =
        std::ranges::find(quads, VD_TAIJI.index, [](const Fx& quad) { return quad.picture.index; });
    // Ends the test if there is no circle, because the next line reads through the iterator.
    ASSERT_NE(circle, quads.end());
    EXPECT_LT(Distance(circle->p, *ZARN_World3D::To3D(unit->Position())), 0.1f);
}

TEST_F(SwordsAndSteps, SwordsRainOnMany) {
    EnterWithEffects();
    const FixedStep pace(0.05f);
    std::vector<FanTarget> targets;
    // Ten foes stand in a ring around the hero, 36 degrees apart, which makes the full turn of
    // 360.
    for (int i = 0; i < 10; ++i) {
        const Handle<Node> foe = Node::Create("foe");
        foe->SetPosition(hero->GetNode()->Position() + Euler(0, 0, 36.0f * i) * kRight);
        targets.push_back({.to2 = foe->Position(), .follow = foe});
    }
    std::vector<Bitmap> moments;
    // The first pass has no targets and must still play. The second has all ten, and one of them
    // is destroyed every 10 frames, so the swords lose five of the nodes they follow while they
    // fall.
    for (const std::size_t count : {std::size_t{0}, targets.size()}) {
        EXPECT_TRUE(VdVanKiemRain(hero, std::span(targets).first(count), /*radiusM=*/5));
        for (int i = 0; i < 5; ++i) {
            RunFrames(10);
            moments.push_back(Draw());
            if (const Handle<Node> fled = targets.at(i).follow; fled && count > 0) {
                fled->Destroy();
            }
        }
        AwaitTheEnd();
    }
    KeepPicture(Strip(moments, 5), "skill_sword_rain");
    // With the 3D world hidden the rain must refuse to start and say so.
    ZARN_World3D::SetShow(false);
    EXPECT_FALSE(VdVanKiemRain(hero, targets, 5));
}

TEST(QiBlade, IsAsLongAsItSays) {
    const MeshDef& blade = QiBlade();
    const Bounds& box = blade.mesh->LocalBounds();
    EXPECT_TRUE(blade.mesh->Data().IsConsistent());
    // The mesh must be as long as its stated size and end at z = 1. A blade of size 1.5, for
    // example, would reach from -0.5 to 1.
    EXPECT_FLOAT_EQ(box.Size().z, blade.size);
    EXPECT_FLOAT_EQ(box.Max().z, 1) << "its point";
}

}  // namespace
}  // namespace Orvessa::Testing
