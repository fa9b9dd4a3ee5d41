#include "tests/support/app/big_raid_test.hpp"

#include "engine/render/render_counters.hpp"
#include "figures/troops/npc_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Testing::BigRaidTest;

TEST_F(BigRaidTest, AHundredTroopsAndTheHeroStayWithinTheBudgetOfDraws) {
    constexpr int kMostDraws = 300;
    StartBigRaid();
    ASSERT_GE(Count(ZARN_Npc3D::All()), kTroops);
    for (int frame = 0; frame < 300; ++frame) {
        RunFrames();
        ASSERT_LE(GetRenderCounters().lastFrame.draws, kMostDraws) << "in frame " << frame;
    }
}

}  // namespace
}  // namespace Orvessa::Keepwright
