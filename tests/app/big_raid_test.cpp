/*
 * Runs the raid of the shared fixture and holds the number of draws in each of 300 frames against
 * a fixed ceiling, first with troops and hero alone, then with skills being cast.
 */
#include "tests/support/app/big_raid_test.hpp"

#include "engine/render/render_counters.hpp"
#include "figures/troops/npc_3d.hpp"
#include "tests/support/app/hero_casts.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::BigRaidTest;

TEST_F(BigRaidTest, AHundredTroopsAndTheHeroStayWithinTheBudgetOfDraws) {
    constexpr int kMostDraws = 350;
    StartBigRaid();
    ASSERT_GE(Count(ZARN_Npc3D::All()), kTroops);
    for (int frame = 0; frame < 300; ++frame) {
        RunFrames();
        ASSERT_LE(GetRenderCounters().lastFrame.draws, kMostDraws) << "in frame " << frame;
    }
}

TEST_F(BigRaidTest, SoDoTheSkillsOfAHeroWithTwisters) {
    constexpr int kMostDraws = 430;
    constexpr int kFramesApart = 60;
    StartBigRaid("SECT_10_R1", {});
    int most = 0;
    for (int frame = 0; frame < 5 * kFramesApart; ++frame) {
        if (frame % kFramesApart == 0) {
            // A cast every 60 frames, in turn: frames 0, 60, 120, 180 and 240 show casts 0, 1, 2,
            // 3 and 0 again.
            Testing::ShowCast(frame / kFramesApart % 4);
        }
        RunFrames();
        most = std::max(most, GetRenderCounters().lastFrame.draws);
    }
    EXPECT_LE(most, kMostDraws);
}

}  // namespace
}  // namespace Orvessa::Keepwright
