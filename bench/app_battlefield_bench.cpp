/*
 * Times frames of a crowded battlefield and, separately, the furnishing of its scene. Both
 * benchmarks enter the battlefield through a test fixture before the timed loop, so the entry
 * itself is not timed. The frame benchmark calls for its soldiers inside the loop, so that work is
 * part of the measured time.
 */
#include <benchmark/benchmark.h>

#include "engine/render/render_counters.hpp"
#include "realtime/mp_lab.hpp"
#include "tests/support/app/battlefield_test.hpp"

namespace Orvessa::Keepwright {
namespace {

class Battlefield : public Testing::BattlefieldTest {
    void TestBody() override {}
};

/// Whole frames without the driver, amid 120 soldiers and before the eyes of twenty heroes.
void BattlefieldFrame(benchmark::State& state) {
    constexpr int kSoldiers = 120;
    constexpr int kFramesApart = 10;
    Battlefield battle;
    battle.EnterBattlefield();
    const Vec3 middle = ZARN_MpLab::I->entities.ents.begin()->second.vis;
    int frame = 0;
    int draws = 0;
    for (auto _ : state) {
        // Gathers on frames 0, 10, 20 and so on, thus 30 times in 300 iterations, and around the
        // same point each time, since the middle is read once before the loop.
        if (frame % kFramesApart == 0) {
            Battlefield::Gather(kSoldiers, middle, 16);
        }
        ++frame;
        Battlefield::RunFrames();
        draws = std::max(draws, GetRenderCounters().lastFrame.draws);
    }
    state.counters["draws"] = draws;
    state.counters["soldiers"] = Count(Battlefield::Match().bfN);
    state.counters["heroes"] = Count(ZARN_MpLab::I->entities.ents);
}
/// The scene alone, with its models loaded.
void BattlefieldBuild(benchmark::State& state) {
    Battlefield battle;
    battle.EnterBattlefield();
    for (auto _ : state) {
        ZARN_MpLab::I->EachLayer([](MpLayer& layer) { layer.Furnish(); });
    }
}
BENCHMARK(BattlefieldBuild)
    ->Name("build/battlefield")
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);

BENCHMARK(BattlefieldFrame)
    ->Name("frame/battlefield")
    ->Iterations(300)
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright
