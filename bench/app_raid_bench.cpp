/*
 * Times whole frames of a big raid, once as it stands and once for each of seven routes while
 * skills are cast. Each benchmark starts its raid before the timed loop and runs one frame per
 * iteration. The render counters describe only the last frame, so they are read after every frame
 * and the highest values are kept for the report.
 */
#include <benchmark/benchmark.h>

#include "engine/render/render_counters.hpp"
#include "figures/troops/npc_3d.hpp"
#include "heroes/figure/char_3d.hpp"
#include "tests/support/app/big_raid_test.hpp"
#include "tests/support/app/hero_casts.hpp"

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
        // Draws and triangles are raised independently, so the two peaks that are reported may
        // come from different frames.
        most.draws = std::max(most.draws, frame.draws);
        most.triangles = std::max(most.triangles, frame.triangles);
    }
    state.counters["draws"] = most.draws;
    state.counters["triangles"] = static_cast<double>(most.triangles);
    state.counters["troops"] = Count(ZARN_Npc3D::All());
    state.counters["heroes"] = Count(ZARN_Char3D::All());
}
/// The same raid with everything on, while its hero casts one skill after another.
void RaidFrameWithSkills(benchmark::State& state, const char* route) {
    constexpr int kFramesApart = 60;
    constexpr int kSlots = 4;
    BigRaid raid;
    raid.StartBigRaid(route, {});
    int frame = 0;
    int draws = 0;
    for (auto _ : state) {
        // Frame 0 casts slot 0, frame 60 slot 1, frame 180 slot 3 and frame 240 slot 0 again. The
        // 750 iterations hold 13 casts, the last of them at frame 720.
        if (frame % kFramesApart == 0) {
            Testing::ShowCast(frame / kFramesApart % kSlots);
        }
        ++frame;
        BigRaid::RunFrames();
        draws = std::max(draws, GetRenderCounters().lastFrame.draws);
    }
    state.counters["draws"] = draws;
}
// The string is handed to the benchmark as its route. The iteration count is fixed and the same
// for all routes, so each goes through the same number of frames and casts and their peaks can be
// compared.
BENCHMARK_CAPTURE(RaidFrameWithSkills, wind, "SECT_10_R1")
    ->Name("frame/raid_skills/SECT_10_R1")
    ->Iterations(750)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(RaidFrameWithSkills, dragons, "SECT_07_R1")
    ->Name("frame/raid_skills/SECT_07_R1")
    ->Iterations(750)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(RaidFrameWithSkills, spear, "SECT_03_R1")
    ->Name("frame/raid_skills/SECT_03_R1")
    ->Iterations(750)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(RaidFrameWithSkills, hammer, "SECT_03_R2")
    ->Name("frame/raid_skills/SECT_03_R2")
    ->Iterations(750)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(RaidFrameWithSkills, swords, "SECT_09_R2")
    ->Name("frame/raid_skills/SECT_09_R2")
    ->Iterations(750)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(RaidFrameWithSkills, golden, "SECT_01_R2")
    ->Name("frame/raid_skills/SECT_01_R2")
    ->Iterations(750)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(RaidFrameWithSkills, lotus, "SECT_02_R1")
    ->Name("frame/raid_skills/SECT_02_R1")
    ->Iterations(750)
    ->Unit(benchmark::kMillisecond);

BENCHMARK(RaidFrame)->Name("frame/raid")->Iterations(750)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright
