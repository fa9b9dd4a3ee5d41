/*
 * Times frames of a war seen from far above a village while many soldiers are gathered there. The
 * war is entered and the camera placed before the loop; the gathering happens inside it and is
 * timed too. The highest draws and triangles are kept separately, so they may come from different
 * frames.
 */
#include <benchmark/benchmark.h>

#include "base/camera/camera_controller.hpp"
#include "engine/render/render_counters.hpp"
#include "tests/support/app/battlefield_test.hpp"
#include "tests/support/app/war_test.hpp"

namespace Orvessa::Keepwright {
namespace {

// The using-declarations make the fixture's members public, so that a benchmark function outside
// the class can call them.
class WarAtPlay : public Testing::WarTest {
public:
    using WarTest::EnterWar;
    using WarTest::LookAt;
    using WarTest::RunFrames;
    using WarTest::War;

private:
    void TestBody() override {}
};

/// Whole frames without the driver, from high over 300 soldiers who fight at an enemy's village.
void WarFrame(benchmark::State& state) {
    constexpr int kSoldiers = 300;
    constexpr int kFramesApart = 10;
    constexpr float kHighest = 17.0f;
    WarAtPlay war;
    war.EnterWar();
    // Reads the last plot, so the war must have been entered and its land must have at least one
    // plot.
    const MpPoint village = WarAtPlay::War().land.kvG->Plots.back().Ground();
    CameraController::instanse->ZarnSetZoomMax(kHighest);
    CameraController::instanse->ZarnSetZoom(kHighest);
    WarAtPlay::LookAt(village);
    int frame = 0;
    int draws = 0;
    std::int64_t triangles = 0;
    for (auto _ : state) {
        if (frame % kFramesApart == 0) {
            Testing::BattlefieldTest::Gather(kSoldiers, {village.x, 0, village.z}, 40);
        }
        ++frame;
        WarAtPlay::RunFrames();
        draws = std::max(draws, GetRenderCounters().lastFrame.draws);
        triangles = std::max(triangles, GetRenderCounters().lastFrame.triangles);
    }
    state.counters["draws"] = draws;
    state.counters["triangles"] = static_cast<double>(triangles);
}
BENCHMARK(WarFrame)->Name("frame/war")->Iterations(300)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvessa::Keepwright
