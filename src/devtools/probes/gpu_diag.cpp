#include "devtools/probes/gpu_diag.hpp"

#include <algorithm>
#include <limits>

#include "core/clock.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "devtools/probes/scene_census.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Where the frame time goes is logged.
constexpr OnWhenOne LogsFrameCosts{"-zarngpudiag"};
/// What is switched off in turn: "cams" or "groups".
constexpr TextOption Probed{"-zarngpuprobe"};

constexpr float kPause = 10;  ///< between reports, and between steps
constexpr float kNever = std::numeric_limits<float>::max();

}  // namespace

void ZARN_GpuDiag::Boot() {
    if (LogsFrameCosts()) {
        Graphics::Settings().timeDevice = true;
        CreatePersistent<ZARN_GpuDiag>("~ZARN_GpuDiag");
    }
}

void ZARN_GpuDiag::Start() {
    constexpr float kSettling = 25;
    t0 = Time::Unscaled();
    probeT = t0 + kSettling;
    Log::Info("[GPUDIAG] bat | probe {}", Probed.Or("-"));
}

void ZARN_GpuDiag::Update() {
    AddFrame();
    if (Time::Unscaled() >= probeT) {
        probeT = Time::Unscaled() + kPause;
        Experiment();
    }
    if (Time::Unscaled() - t0 >= kPause) {
        Report();
        t0 = Time::Unscaled();
    }
}

void ZARN_GpuDiag::AddFrame() {
    const double now = Clock::MachineSeconds();
    if (const double before = std::exchange(lastFrame_, now); before > 0) {
        const FrameCounters& last = GetRenderCounters().lastFrame;
        const double frame = (now - before) * 1000;
        timings_.sMain += last.workMilliseconds;
        timings_.sRender += last.deviceMilliseconds;
        timings_.sPresent += std::max(0.0, frame - last.workMilliseconds);
        timings_.sGpu += GetRenderCounters().gpuMilliseconds.value_or(0);
        timings_.sCpu += frame;
        ++timings_.n;
    }
}

void ZARN_GpuDiag::Experiment() {
    const std::string probed = Probed();
    if (probed == "cams") {
        probeLabel = cameras_.ProbeStep();
    } else if (probed == "groups") {
        probeLabel = groups_.GroupStep();
    }
    if (probeLabel.starts_with("DONE")) {
        probeT = kNever;
    }
}

void ZARN_GpuDiag::Report() {
    const Timings sums = std::exchange(timings_, {});
    const auto average = [&](double sum) {
        return Format::Number(sums.n > 0 ? sum / sums.n : 0, "0.0");
    };
    const GraphicsSettings& settings = Graphics::Settings();
    const auto side = [&](int pixels) {
        return static_cast<int>(static_cast<float>(pixels) * settings.renderScale);
    };
    const int vsync = Application::verticalSync ? 1 : 0;
    Log::Info(
        "[GPUDIAG] {} | ms main {} render {} PRESENT_WAIT {} gpu {} frame {} sync {} | screen "
        "{}x{} render {}x{} dynres {} | fps cap {} vsync {} hz {} | AA {} pxl {}",
        probeLabel.empty() ? "-" : probeLabel, average(sums.sMain), average(sums.sRender),
        average(sums.sPresent), average(sums.sGpu), average(sums.sCpu), vsync, Screen::Width(),
        Screen::Height(), side(Screen::Width()), side(Screen::Height()),
        Format::Number(settings.renderScale, "0.00"), Application::targetFrameRate, vsync,
        Platform().displayRate, settings.screenSamples, settings.pointLights);
    Log::Info("[GPUDIAG] {}", SceneCensus::DescribeCameras());
    Log::Info("[GPUDIAG] {}", SceneCensus::DescribeRenderTextures());
    Log::Info("[GPUDIAG] {}", SceneCensus::DescribeVisible());
}

}  // namespace Orvessa::Keepwright
