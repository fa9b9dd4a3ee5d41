#include <algorithm>

#include <benchmark/benchmark.h>

#include "engine/frame.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/time.hpp"
#include "realtime/war/effects/kv_fire_fx.hpp"
#include "realtime/war/effects/kv_impact_fx.hpp"
#include "tests/support/realtime/war_scene_test.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kFramesASecond = 60;

/// The war's effects before an empty background: its ground is not drawn.
class WarFight : public Testing::WarSceneTest {
public:
    WarFight() { LookFrom(OnGround(128, 40) + kUp * 25.0f, OnGround(128, 70)); }

    /// Forty hits and two blasts in each second.
    void RunFrame() {
        ++frame_;
        if (frame_ % 3 != 0) {
            Hit();
        }
        if (frame_ % (kFramesASecond / 2) == 0) {
            ZARN_KvFireFx::Blast(NextSpot(), 1);
        }
        Frame::Run();
    }

private:
    void TestBody() override {}

    void Hit() {
        if (frame_ % 2 == 0) {
            ZARN_KvImpactFx::MeleeHit(NextSpot(), frame_ % 4 == 0);
        } else {
            ZARN_KvImpactFx::ArrowHit(NextSpot());
        }
    }

    WarSpot NextSpot() {
        ++spot_;
        return {root, OnGround(118 + spot_ % 21, 60 + spot_ % 17), 1};
    }

    int frame_ = 0;
    int spot_ = 0;
};

/// Whole frames without the driver.
void WarEffects(benchmark::State& state) {
    constexpr int kWarmUpFrames = 15 * kFramesASecond;  // until craters and cracks are as many
    Time::SetCaptureStep(1.0f / kFramesASecond);
    WarFight fight;
    for (int i = 0; i < kWarmUpFrames; ++i) {
        fight.RunFrame();
    }
    int draws = 0;
    for (auto _ : state) {
        fight.RunFrame();
        draws = std::max(draws, GetRenderCounters().lastFrame.draws);
    }
    state.counters["draws"] = draws;
    Time::SetCaptureStep(0);
}
BENCHMARK(WarEffects)->Name("effects/war")->Iterations(600)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright
