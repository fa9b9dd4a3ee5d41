#include <benchmark/benchmark.h>

#include "engine/frame.hpp"
#include "engine/render/render_counters.hpp"
#include "tests/support/home/home_test.hpp"
#include "world3d/city/shadows.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/scene/scene_choice.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The seeded town of 250 walls and 60 other buildings, all in view, with the trees around it.
class FullTown : public Testing::HomeTest {
public:
    FullTown() {
        SignIn({.seeds = {"fulltown"}, .login = "hero_99"});
        LookAt({22, 22}, 13);
        RunFor(2);
    }

private:
    void TestBody() override {}
};

/// Whole frames without the driver. The counters leave the shadows out; the time does not.
void TownFrame(benchmark::State& state) {
    const FullTown town;
    for (auto _ : state) {
        FullTown::RunFrames();
    }
    const FrameCounters& frame = GetRenderCounters().lastFrame;
    state.counters["draws_with_shadows"] = frame.draws;
    ZARN_W3DShadow::DropShadow(ZARN_W3DCity::Root());
    FullTown::RunFrames(2);
    state.counters["draws"] = frame.draws;
    state.counters["triangles"] = static_cast<double>(frame.triangles);
}
BENCHMARK(TownFrame)->Name("frame/town")->Iterations(1000)->Unit(benchmark::kMillisecond);

/// The city alone, with its models loaded, and without the trees that it keeps.
void TownBuild(benchmark::State& state) {
    const FullTown town;
    const WorldBuildings buildings = SceneChoice::BuildingsOf(SceneKind::Home);
    for (auto _ : state) {
        ZARN_W3DCity::Build({.parent = ZARN_W3DCity::Root(),
                             .metresPerCell = ZARN_W3DCity::MPC(),
                             .buildings = buildings,
                             .home = true});
    }
}
BENCHMARK(TownBuild)->Name("build/town")->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright
