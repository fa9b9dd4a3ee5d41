#include "devtools/effect_lab/perf_report.hpp"

#include <algorithm>
#include <numeric>

#include "core/files.hpp"
#include "core/periodic.hpp"
#include "data/json.hpp"
#include "devtools/effect_lab/perf_scenes.hpp"
#include "effects/playback/pool.hpp"
#include "effects/playback/status.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/memory.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "realtime/log/statistics.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::int64_t kKilobyte = 1024;

int LiveStatuses() {
    return static_cast<int>(std::ranges::count_if(
        FindAll<ZARN_VfxStatus>(), [](const auto& status) { return status->Alive(); }));
}

/// `frameTimes` are milliseconds, and `elapsed` the seconds of the whole sample.
void SumUp(PerfRow& row, const std::vector<float>& frameTimes, float elapsed) {
    row.frames = Count(frameTimes);
    const float sum = std::accumulate(frameTimes.begin(), frameTimes.end(), 0.0f);
    row.avgMs = sum / static_cast<float>(std::max(row.frames, 1));
    row.p95Ms = Percentile(frameTimes, 0.95f);
    row.maxMs = Percentile(frameTimes, 1);
    row.fps = static_cast<float>(row.frames) / elapsed;
    row.allocKBPerSec = ToInt(static_cast<float>(row.monoDeltaKB) / std::max(elapsed, 0.01f));
}

/// Plays a scene that is set up, and measures every frame of it.
StepsOf<PerfRow> Sample(PerfStage stage, PerfScene scene) {
    PerfRow row{.scene = std::string(scene.name)};
    std::array<Periodic, 2> timers{Periodic{scene.plays[0].every}, Periodic{scene.plays[1].every}};
    std::vector<float> frameTimes;
    const std::int64_t heap = AllocatedBytes();
    const float started = Time::Real();
    while (Time::Real() - started < scene.seconds) {
        for (std::size_t i = 0; i < timers.size(); ++i) {
            if (scene.plays[i].play && timers[i].IsDue(Time::Now())) {
                scene.plays[i].play(stage);
            }
        }
        co_await NextFrame();
        frameTimes.push_back(Time::UnscaledDelta() * 1000);
        row.peakParticles = std::max(row.peakParticles, ZARN_VfxPool::Particles());
        row.peakActiveModules = std::max(row.peakActiveModules, ZARN_VfxPool::ActiveCount());
    }
    const float elapsed = Time::Real() - started;
    row.monoDeltaKB = (AllocatedBytes() - heap) / kKilobyte;
    SumUp(row, frameTimes, elapsed);
    co_return row;
}

StepsOf<PerfRow> Perf(Lab& lab, PerfScene scene) {
    constexpr int kSettlingFrames = 20;
    lab.stage.Clear();
    co_await NextFrame();
    PerfStage stage{.lab = lab};
    scene.setUp(stage);
    for (int frame = 0; frame < kSettlingFrames; ++frame) {
        co_await NextFrame();
    }
    PerfRow row = co_await Sample(std::move(stage), scene);
    row.pooledObjects = ZARN_VfxPool::Objects();
    row.statuses = LiveStatuses();
    row.troops = Count(FindAll<LabWalker>());
    lab.log.L("PERF {}", Data::ToJson(row));
    co_return row;
}

/// Frames then take as long as their work.
void RunFreely() {
    Time::SetCaptureStep(0);
    Application::verticalSync = false;
    Application::targetFrameRate = -1;
}

}  // namespace

StepsOf<bool> PerfAll(Lab& lab) {
    RunFreely();
    PerfDoc report{.gpu = Platform().graphicsDevice,
                   .cpu = Platform().processor,
                   .engine = std::string(Application::Version()),
                   .res = fmt::format("{}x{}", Screen::Width(), Screen::Height())};
    for (const PerfScene& scene : PerfScenes()) {
        report.rows.push_back(co_await Perf(lab, scene));
    }
    co_return Files::WriteText(lab.outDir / "PERF_RAW.json",
                               Data::ToJson(report, Data::JsonLayout::Pretty));
}

}  // namespace Orvessa::Keepwright
