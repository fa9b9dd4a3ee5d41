/*
 * Checks how a frame of an attack is counted when the hero walks through it, and how long its
 * wind-up step becomes. Each case sets the clip, its time and the walking pace on one rig by hand,
 * then calls the counter and the step function directly, with no frame between.
 */
#include "heroes/blade/sect/cast_walk.hpp"

#include "heroes/blade/sect/blade_stats.hpp"
#include "tests/support/heroes/hero_test.hpp"

namespace Orvessa::Testing {
namespace {

using namespace Keepwright;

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
    for (const auto& c : cases) {
        // The counters are shared by the cases, so without this an earlier case would add to the
        // next.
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

}  // namespace
}  // namespace Orvessa::Testing
