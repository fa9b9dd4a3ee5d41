#include <benchmark/benchmark.h>

#include "engine/render/render_counters.hpp"
#include "figures/troops/npc_3d.hpp"
#include "heroes/figure/char_3d.hpp"
#include "tests/support/app/big_raid_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class BigRaid : public Testing::BigRaidTest {
    void TestBody() override {}
};

/// Whole frames without the driver. The counters are those of the busiest frame.
void RaidFrame(benchmark::State& state) {
    BigRaid raid;
    raid.StartBigRaid();
    FrameCounters most;
    for (auto _ : state) {
        BigRaid::RunFrames();
        const FrameCounters& frame = GetRenderCounters().lastFrame;
        most.draws = std::max(most.draws, frame.draws);
        most.triangles = std::max(most.triangles, frame.triangles);
    }
    state.counters["draws"] = most.draws;
    state.counters["triangles"] = static_cast<double>(most.triangles);
    state.counters["troops"] = Count(ZARN_Npc3D::All());
    state.counters["heroes"] = Count(ZARN_Char3D::All());
}
BENCHMARK(RaidFrame)->Name("frame/raid")->Iterations(750)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright
