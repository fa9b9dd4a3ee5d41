/*
 * Measures how long frames take and what they draw, and writes a table with a row for each
 * measured frame and a summary that gains one row a run. Begin resets the effect pool's figures,
 * frees the frame rate and creates the probe; Update then adds a sample a frame once the warm-up
 * is over, and End writes both files and destroys the probe's node. Headers and rows come from the
 * same column lists, so a column added there appears in both.
 */
#include "autopilot/recording/perf_probe.hpp"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <functional>
#include <numeric>

#include "core/clock.hpp"
#include "core/files.hpp"
#include "core/format.hpp"
#include "core/strings.hpp"
#include "effects/flat/fx_pool.hpp"
#include "engine/platform/application.hpp"
#include "engine/platform/memory.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/registry.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;

struct Column {
    std::string name;
    std::string value;
};

// `part` chooses the names for a header or the values for a row, which keeps both in the same
// order.
std::string Join(const std::vector<Column>& columns, std::string Column::* part) {
    std::vector<std::string> parts;
    for (const Column& column : columns) {
        parts.push_back(column.*part);
    }
    return Strings::Join(parts, ",");
}

float Megabytes(std::int64_t bytes) {
    constexpr float kMegabyte = 1 << 20;
    return static_cast<float>(bytes) / kMegabyte;
}

// Keeps a comma within the text from starting a new column.
std::string Quoted(const std::string& text) {
    return '"' + text + '"';
}

std::vector<Column> FrameColumns(const PerfSample& sample) {
    // One count fills both the draw and the batches column.
    const std::string draws = std::to_string(sample.work.draws);
    return {
        {"frame", std::to_string(sample.frame)},
        {"dt_ms", Number(sample.dt, "0.00")},
        {"cpu_ms", Number(sample.cpu, "0.00")},
        {"gpu_ms", Number(sample.gpu, "0.00")},
        {"draw", draws},
        {"batches", draws},
        {"setpass", std::to_string(sample.work.materialChanges)},
        {"tris", std::to_string(sample.work.triangles)},
        {"verts", std::to_string(sample.work.vertices)},
        {"mem_mb", Number(Megabytes(sample.memory), "0.0")},
        {"gfx_mb", Number(Megabytes(sample.graphics), "0.0")},
        {"particles", std::to_string(sample.particles)},
        {"wow_sprites", std::to_string(sample.fxAct)},
        {"lights", std::to_string(sample.lights)},
        {"add_area", Number(sample.addArea, "0.000")},
    };
}

/// One figure of each frame, in its frames' order.
template <class T>
std::vector<T> Each(const std::vector<PerfSample>& samples, auto figure) {
    std::vector<T> figures;
    figures.reserve(samples.size());
    for (const PerfSample& sample : samples) {
        // std::invoke takes a pointer to a member as well as a lambda, so callers can pass either.
        figures.push_back(static_cast<T>(std::invoke(figure, sample)));
    }
    return figures;
}

/// The milliseconds of those frames where they were measured.
std::vector<float> Measured(const std::vector<PerfSample>& samples, float PerfSample::* time) {
    std::vector<float> times = Each<float>(samples, time);
    // A time that could not be taken is stored as -1 and must not pull the average down: 4, -1 and
    // 6 give 5, not 3. If none is left, the averages and percentiles show -1.
    std::erase_if(times, [](float milliseconds) { return milliseconds <= 0; });
    return times;
}

/// The largest value of any frame, from 0.
auto Most(const std::vector<PerfSample>& samples, auto PerfSample::* figure) {
    // `samples.front()` stands only inside decltype and is never run, so an empty list is allowed
    // and gives 0.
    std::remove_cvref_t<decltype(samples.front().*figure)> most = 0;
    for (const PerfSample& sample : samples) {
        most = std::max(most, sample.*figure);
    }
    return most;
}

// Also called without samples, just for the names, so each helper used here has to accept an empty
// list.
std::vector<Column> SummaryColumns(const std::string& tag, const std::vector<PerfSample>& samples,
                                   const std::string& effectSprites) {
    const auto ft = Each<float>(samples, &PerfSample::dt);
    const auto cpu = Measured(samples, &PerfSample::cpu);
    const auto gpu = Measured(samples, &PerfSample::gpu);
    const auto draw = Each<std::int64_t>(samples, [](const auto& s) { return s.work.draws; });
    const auto tris = Each<std::int64_t>(samples, [](const auto& s) { return s.work.triangles; });
    const auto setp =
        Each<std::int64_t>(samples, [](const auto& s) { return s.work.materialChanges; });
    // The average rate is taken from the mean time, not from the rates of single frames: 10 ms and
    // 30 ms give a mean of 20 ms, and so 50 frames a second.
    const float mean = Avg(ft);
    const std::string draws = Number(AvgL(draw), "0");
    return {
        {"tag", tag},
        {"low1pct_fps", Number(LowFps(ft), "0.0")},
        // Nothing here is collected, so nothing is allocated on a collector's heap.
        {"gc_kb_total", "0"},
        {"gc_kb_max_frame", "0.0"},
        {"gc_frames", "0"},
        {"fx_pool", Quoted(effectSprites)},
        {"frames", std::to_string(ft.size())},
        {"fps_avg", Number(mean > 0 ? 1000 / mean : -1, "0.0")},
        {"ft_avg_ms", Number(mean, "0.00")},
        {"ft_p50", Number(Pct(ft, 0.5f), "0.00")},
        {"ft_p95", Number(Pct(ft, 0.95f), "0.00")},
        {"ft_p99", Number(Pct(ft, 0.99f), "0.00")},
        {"ft_max", Number(Pct(ft, 1), "0.00")},
        {"cpu_avg_ms", Number(Avg(cpu), "0.00")},
        {"cpu_p95", Number(Pct(cpu, 0.95f), "0.00")},
        {"gpu_avg_ms", Number(Avg(gpu), "0.00")},
        {"gpu_p95", Number(Pct(gpu, 0.95f), "0.00")},
        {"draw_avg", draws},
        {"draw_max", std::to_string(MaxL(draw))},
        {"batches_avg", draws},
        {"setpass_avg", Number(AvgL(setp), "0")},
        {"tris_avg", Number(AvgL(tris), "0")},
        {"tris_max", std::to_string(MaxL(tris))},
        {"mem_max_mb", Number(Megabytes(Most(samples, &PerfSample::memory)), "0")},
        {"gfx_max_mb", Number(Megabytes(Most(samples, &PerfSample::graphics)), "0")},
        {"particles_max", std::to_string(Most(samples, &PerfSample::particles))},
        {"wow_sprites_max", std::to_string(Most(samples, &PerfSample::fxAct))},
        {"lights_max", std::to_string(Most(samples, &PerfSample::lights))},
        {"add_area_max", Number(Most(samples, &PerfSample::addArea), "0.000")},
        {"gpu_name", Quoted(Platform().graphicsDevice)},
        {"cpu_name", Quoted(Platform().processor)},
        {"res", fmt::format("{}x{}", Screen::Width(), Screen::Height())},
    };
}

/// Counts the scene's renderers too, which takes time itself.
constexpr OnWhenOne ScansScene{"-zarnperfscan"};

/// Those after `Begin` still pay for what came before.
constexpr int kWarmUpFrames = 3;
// Counting walks through every cached system and light, so it is done only on frames whose number
// is a multiple of this. The summary's largest counts can therefore miss a short peak.
constexpr int kFramesBetweenCounts = 30;

int CountParticles(const std::vector<Handle<ParticleSystem>>& systems) {
    int count = 0;
    for (const Handle<ParticleSystem>& system : systems) {
        // The list was gathered earlier, so a handle may be empty by now; it then adds nothing.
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

// Goes by the material's name alone: "Add" anywhere in it counts, in just this spelling.
bool IsAdditive(const SpriteRenderer& sprite) {
    return sprite.GetMaterial() && sprite.GetMaterial()->Name().find("Add") != std::string::npos;
}

/// The share of the main camera's view that additive sprites cover, each counted in full.
float AdditiveShare() {
    const Handle<Camera> camera = Camera::Main();
    // Only an orthographic view has one area for all depths, so anything else gives 0.
    if (!camera || !camera->orthographic) {
        return 0;
    }
    // The camera's size is half the height of its view. With size 5 and aspect 1.6 the view is 10
    // * 10 * 1.6 = 160; sprites of 240 in all give 1.5, so overlaps can take the share above 1.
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
    // Asked before the file is opened, since opening it to append creates it and the header would
    // then never be written.
    const bool isNew = !std::filesystem::exists(path);
    std::ofstream file;
    // Makes a failed open or write throw, so that a row is not lost in silence.
    file.exceptions(std::ios::failbit | std::ios::badbit);
    file.open(path, std::ios::app);
    if (isNew) {
        file << PerfSummaryHeader() << '\n';
    }
    // Flushed here so that a late write error still throws; the stream's destructor would swallow
    // it.
    file << row << '\n' << std::flush;
}

}  // namespace

float Pct(std::vector<float> values, float share) {
    if (values.empty()) {
        return -1;
    }
    const auto last = static_cast<float>(values.size() - 1);
    const float rank = std::clamp(std::nearbyint(last * share), 0.0f, last);
    const auto place = values.begin() + static_cast<std::ptrdiff_t>(rank);
    // Puts the right value at `place` without sorting the rest.
    std::ranges::nth_element(values, place);
    return *place;
}

float Avg(std::span<const float> values) {
    const float sum = std::accumulate(values.begin(), values.end(), 0.0f);
    return values.empty() ? -1 : sum / static_cast<float>(values.size());
}

double AvgL(std::span<const std::int64_t> values) {
    // Starting from 0.0 makes the sum a double, so large counts cannot overflow an integer.
    const double sum = std::accumulate(values.begin(), values.end(), 0.0);
    return values.empty() ? -1 : sum / static_cast<double>(values.size());
}

std::int64_t MaxL(std::span<const std::int64_t> values) {
    // Starts from 0, which is therefore the result for an empty list.
    return std::accumulate(values.begin(), values.end(), std::int64_t{0}, std::ranges::max);
}

// The rate over the slowest hundredth of the frames, but at least one frame. Of 250 frames the 2
// slowest count; if they took 60 ms and 40 ms, the mean of 50 ms gives 20. An empty list stays
// empty, its mean is -1, and so is the result.
float LowFps(std::vector<float> frameMilliseconds) {
    const std::size_t slowest = std::max<std::size_t>(1, frameMilliseconds.size() / 100);
    std::ranges::sort(frameMilliseconds, std::greater());
    frameMilliseconds.resize(std::min(slowest, frameMilliseconds.size()));
    const float mean = Avg(frameMilliseconds);
    return mean > 0 ? 1000 / mean : -1;
}

std::string PerfFrameTable(const std::vector<PerfSample>& samples) {
    // The header needs only the names, so a default sample will do.
    std::string table = Join(FrameColumns({}), &Column::name) + "\n";
    for (const PerfSample& sample : samples) {
        table += Join(FrameColumns(sample), &Column::value) + "\n";
    }
    return table;
}

std::string PerfSummaryHeader() {
    return Join(SummaryColumns({}, {}, {}), &Column::name);
}

std::string PerfSummaryRow(const std::string& tag, const std::vector<PerfSample>& samples,
                           const std::string& effectSprites) {
    return Join(SummaryColumns(tag, samples, effectSprites), &Column::value);
}

Handle<ZARN_PerfProbe> ZARN_PerfProbe::Begin(std::string tag) {
    ZARN_FxPool::ResetStats();
    // Waiting for the display would lengthen the frames and hide what they really cost. These
    // settings stay in force after End.
    Application::verticalSync = false;
    Application::targetFrameRate = -1;
    Graphics::Settings().timeDevice = true;
    return CreatePersistent<ZARN_PerfProbe>("~ZARN_PerfProbe", std::move(tag));
}

void ZARN_PerfProbe::OnCreated() {
    // Found once, as searching the scene on each count would disturb the measurement. What is
    // created later is missed unless the scan is switched on.
    cachedPs = FindAll<ParticleSystem>();
    cachedLights = FindAll<Light>();
    lastFrameBegan_ = Clock::MachineSeconds();
}

void ZARN_PerfProbe::Update() {
    const double now = Clock::MachineSeconds();
    // Stores the new start while giving back the old one, so a frame is timed from one Update to
    // the next. This runs during the warm-up too; otherwise the first sample would contain all of
    // it.
    const double seconds = now - std::exchange(lastFrameBegan_, now);
    // Warm-up frames are counted but not kept, so the first sample has the number 4.
    if (++frames <= kWarmUpFrames) {
        return;
    }
    const RenderCounters& counters = GetRenderCounters();
    PerfSample& sample = samples_.emplace_back();
    sample.frame = frames;
    sample.dt = static_cast<float>(seconds * 1000);
    sample.cpu = static_cast<float>(counters.lastFrame.workMilliseconds);
    // -1 marks a frame without a time from the graphics device, which Measured leaves out.
    sample.gpu = static_cast<float>(counters.gpuMilliseconds.value_or(-1));
    sample.work = counters.lastFrame;
    sample.memory = ResidentBytes();
    sample.graphics = counters.textureBytes;
    sample.fxAct = ZARN_FxPool::Total();
    if (frames % kFramesBetweenCounts == 0) {
        sample.particles = CountParticles(cachedPs);
        sample.lights = CountLit(cachedLights);
        if (ScansScene()) {
            // Replaces the two cached counts with those of a fresh search.
            ScanScene(sample);
        }
    }
    // The share is found only by a scan, so the frames in between carry the last one on.
    sample.addArea = addArea;
}

void ZARN_PerfProbe::ScanScene(PerfSample& sample) {
    sample.particles = CountParticles(FindAll<ParticleSystem>());
    sample.lights = CountLit(FindAll<Light>());
    addArea = AdditiveShare();
}

std::string ZARN_PerfProbe::End(const std::filesystem::path& folder) {
    const std::filesystem::path file = folder / Files::SafeName("perf_" + tag + ".csv");
    // Written first: if it fails, the summary gets no row for this run and the probe stays alive.
    if (!Files::WriteText(file, PerfFrameTable(samples_))) {
        throw std::runtime_error("cannot write " + file.string());
    }
    // Built while the probe's samples still exist; as a local string it can be returned after the
    // node is destroyed.
    std::string row = PerfSummaryRow(tag, samples_, ZARN_FxPool::Stats());
    AppendToSummary(folder, row);
    GetNode()->Destroy();
    return row;
}

}  // namespace Orvessa::Keepwright
