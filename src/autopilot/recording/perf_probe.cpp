#include "autopilot/recording/perf_probe.hpp"

#include <fstream>

#include "core/clock.hpp"
#include "core/files.hpp"
#include "effects/flat/fx_pool.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/memory.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/registry.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Counts the scene's renderers too, which takes time itself.
constexpr OnWhenOne ScansScene{"-zarnperfscan"};

/// Those after `Begin` still pay for what came before.
constexpr int kWarmUpFrames = 3;
constexpr int kFramesBetweenCounts = 30;

int CountParticles(const std::vector<Handle<ParticleSystem>>& systems) {
    int count = 0;
    for (const Handle<ParticleSystem>& system : systems) {
        count += system ? system->ParticleCount() : 0;
    }
    return count;
}

int CountLit(const std::vector<Handle<Light>>& lights) {
    constexpr float kDark = 0.01f;
    return static_cast<int>(std::ranges::count_if(lights, [](const Handle<Light>& light) {
        return light && light->IsActive() && light->intensity > kDark;
    }));
}

bool IsAdditive(const SpriteRenderer& sprite) {
    return sprite.GetMaterial() && sprite.GetMaterial()->Name().find("Add") != std::string::npos;
}

/// The share of the main camera's view that additive sprites cover, each counted in full.
float AdditiveShare() {
    const Handle<Camera> camera = Camera::Main();
    if (!camera || !camera->orthographic) {
        return 0;
    }
    const float height = 2 * camera->orthographicSize;
    const float view = height * height * camera->Aspect();
    float covered = 0;
    for (const Handle<SpriteRenderer>& sprite : FindAll<SpriteRenderer>()) {
        if (sprite->IsVisible() && IsAdditive(*sprite)) {
            const Vec3 size = sprite->WorldBounds().Size();
            covered += size.x * size.y;
        }
    }
    return covered / view;
}

void AppendToSummary(const std::filesystem::path& folder, const std::string& row) {
    const std::filesystem::path path = folder / "perf_summary.csv";
    const bool isNew = !std::filesystem::exists(path);
    std::ofstream file;
    file.exceptions(std::ios::failbit | std::ios::badbit);
    file.open(path, std::ios::app);
    if (isNew) {
        file << PerfSummaryHeader() << '\n';
    }
    file << row << '\n' << std::flush;
}

}  // namespace

Handle<ZARN_PerfProbe> ZARN_PerfProbe::Begin(std::string tag) {
    ZARN_FxPool::ResetStats();
    Application::verticalSync = false;
    Application::targetFrameRate = -1;
    Graphics::Settings().timeDevice = true;
    return CreatePersistent<ZARN_PerfProbe>("~ZARN_PerfProbe", std::move(tag));
}

void ZARN_PerfProbe::OnCreated() {
    cachedPs = FindAll<ParticleSystem>();
    cachedLights = FindAll<Light>();
    lastFrameBegan_ = Clock::MachineSeconds();
}

void ZARN_PerfProbe::Update() {
    const double now = Clock::MachineSeconds();
    const double seconds = now - std::exchange(lastFrameBegan_, now);
    if (++frames <= kWarmUpFrames) {
        return;
    }
    const RenderCounters& counters = GetRenderCounters();
    PerfSample& sample = samples_.emplace_back();
    sample.frame = frames;
    sample.dt = static_cast<float>(seconds * 1000);
    sample.cpu = static_cast<float>(counters.lastFrame.workMilliseconds);
    sample.gpu = static_cast<float>(counters.gpuMilliseconds.value_or(-1));
    sample.work = counters.lastFrame;
    sample.memory = ResidentBytes();
    sample.graphics = counters.textureBytes;
    sample.fxAct = ZARN_FxPool::Total();
    if (frames % kFramesBetweenCounts == 0) {
        sample.particles = CountParticles(cachedPs);
        sample.lights = CountLit(cachedLights);
        if (ScansScene()) {
            ScanScene(sample);
        }
    }
    sample.addArea = addArea;
}

void ZARN_PerfProbe::ScanScene(PerfSample& sample) {
    sample.particles = CountParticles(FindAll<ParticleSystem>());
    sample.lights = CountLit(FindAll<Light>());
    addArea = AdditiveShare();
}

std::string ZARN_PerfProbe::End(const std::filesystem::path& folder) {
    const std::filesystem::path file = folder / Files::SafeName("perf_" + tag + ".csv");
    if (!Files::WriteText(file, PerfFrameTable(samples_))) {
        throw std::runtime_error("cannot write " + file.string());
    }
    std::string row = PerfSummaryRow(tag, samples_, ZARN_FxPool::Stats());
    AppendToSummary(folder, row);
    GetNode()->Destroy();
    return row;
}

}  // namespace Orvessa::Keepwright
