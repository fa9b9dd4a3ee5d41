#include <algorithm>

#include <benchmark/benchmark.h>

#include "devtools/war_prototype/kharu_proto.hpp"
#include "devtools/war_prototype/kharu_scene.hpp"
#include "engine/render/render_counters.hpp"
#include "tests/support/world3d/world_test.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The seeded town of 250 walls and 60 other buildings, on all twenty plots.
class FullField : public Testing::WorldTest {
public:
    FullField() {
        SignIn({.seeds = {"fulltown"}, .login = "hero_99"});
        ZARN_KharuProto::Open()->Manual = false;
    }
    ~FullField() override { ZARN_KharuProto::I->Close(); }

private:
    void TestBody() override {}
};

/// Whole frames without the driver, from one of the eight views that the autopilot measures.
void WarPrototypeFrame(benchmark::State& state) {
    const FullField field;
    const Handle<ZARN_KharuProto> prototype = ZARN_KharuProto::I;
    const KharuView view = KharuView::Of(prototype->T())[state.range(0)];
    prototype->View(view.focus, view.height, view.yaw);
    FullField::RunFrames(60);
    FrameCounters most;
    for (auto _ : state) {
        FullField::RunFrames();
        const FrameCounters& frame = GetRenderCounters().lastFrame;
        most.draws = std::max(most.draws, frame.draws);
        most.triangles = std::max(most.triangles, frame.triangles);
    }
    state.counters["draws"] = most.draws;
    state.counters["triangles"] = static_cast<double>(most.triangles);
}
BENCHMARK(WarPrototypeFrame)
    ->Name("frame/war_prototype")
    ->DenseRange(0, 7)
    ->Iterations(300)
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright
