/*
 * Measures how smoothly the game runs and what its frames cost, and writes one table row per
 * report. Update adds each frame to a window; once that is due, Flush swaps it for an empty one,
 * turns the old one into a row of named cells and sends it to the CSV file and the log. Frame
 * times and drawing work are averages or extremes over the window, while memory and object counts
 * are taken at the moment of the report.
 */
#include "services/quality/frame_statistics.hpp"

#include <algorithm>
#include <fstream>
#include <numeric>

#include <malloc.h>

#include "core/clock.hpp"
#include "core/format.hpp"
#include "core/strings.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/platform/folders.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/light.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/scenes.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "services/quality/platform_hd.hpp"
#include "services/quality/quality_settings.hpp"

namespace Orvessa::Keepwright {
namespace {

// Floors for the divisors below, so that a window without time does not divide by zero.
constexpr double kShortestWindow = 0.001;
constexpr double kShortestSlowFrames = 0.0001;
constexpr double kMebibyte = 1 << 20;

using Format::Number;

/// The file of the table. Otherwise it lies in the data folder and is named by the time.
constexpr TextOption TableFile{"-zarnplatcsv"};

// Name and value travel together, so the header and the rows cannot get out of step.
struct Cell {
    const char* column;
    std::string value = "0";  ///< stays where this engine has no such thing
};

template <class T>
std::string CountOf(const std::function<bool(const T&)>& test = [](const T&) { return true; }) {
    return std::to_string(
        std::ranges::count_if(FindAll<T>(), [&](const Handle<T>& found) { return test(*found); }));
}

bool ShowsParticles(const ParticleSystem& system) {
    return system.IsPlaying() && system.ParticleCount() > 0;
}

bool CastsShadows(const Light& light) {
    return light.shadowStrength > 0;
}

// The antiAliasing setting reaches the renderer as the samples of the screen, so a camera with its
// own target does not count. A setting of 0 or 1 means a single sample.
bool IsMultisampled(const Camera& camera) {
    return !camera.target && Quality::Get().antiAliasing > 1;
}

// The order here is the order of the columns in the file. A cell without a value still holds its
// column's place. Some columns share one measurement: draw_calls and batches, and the current,
// desired and total texture sizes.
std::vector<Cell> Row(const FrameWindow& frames) {
    const MemoryUse memory = MemoryUse::Now();
    return {
        {"t", Number(Time::Real(), "F1")},
        {"tier", std::string(ZARN_PlatformHD::TierName())},
        {"api", Platform().graphicsInterface},
        {"fps_avg", Number(frames.AverageFps(), "F1")},
        {"fps_1pct_low", Number(frames.LowFps(), "F1")},
        {"ft_max_ms", Number(frames.SlowestMs(), "F1")},
        {"cpu_ms", Number(frames.CpuMs(), "F2")},
        {"gpu_ms", Number(frames.GpuMs(), "F2")},
        {"scale", Number(ZARN_PlatformHD::RenderScale(), "F2")},
        {"reserved_mb", Number(memory.reserved, "F0")},
        {"allocated_mb", Number(memory.allocated, "F0")},
        {"mono_heap_mb"},
        {"mono_used_mb"},
        {"gfx_driver_mb"},
        {"tex_current_mb", Number(memory.textures, "F0")},
        {"tex_desired_mb", Number(memory.textures, "F0")},
        {"tex_total_mb", Number(memory.textures, "F0")},
        {"tex_stream_budget_mb"},
        {"gc_count"},
        {"scene", Scenes::ActiveName()},
        {"draw_calls", Number(frames.Draws(), "F0")},
        {"setpass", Number(frames.MaterialChanges(), "F0")},
        {"batches", Number(frames.Draws(), "F0")},
        {"tris_k", Number(frames.Triangles() / 1000, "F0")},
        {"shadow_casters", Number(frames.ShadowCasters(), "F0")},
        {"lights", CountOf<Light>()},
        {"lights_shadow", CountOf<Light>(CastsShadows)},
        {"particles_playing", CountOf<ParticleSystem>(ShowsParticles)},
        {"cameras", CountOf<Camera>()},
        {"cameras_msaa", CountOf<Camera>(IsMultisampled)},
    };
}

}  // namespace

// The total is kept next to the single times, so IsDue and AverageFps need no pass over them.
void FrameWindow::Add(float seconds, const FrameCounters& work) {
    win.push_back(seconds);
    seconds_ += seconds;
    work_.draws += work.draws;
    work_.materialChanges += work.materialChanges;
    work_.shadowCasters += work.shadowCasters;
    work_.triangles += work.triangles;
    work_.deviceMilliseconds += work.deviceMilliseconds;
    work_.workMilliseconds += work.workMilliseconds;
}

// Frames over total time, not a mean of the single rates: 300 frames in 5 seconds give 60, however
// unevenly they came.
double FrameWindow::AverageFps() const {
    return static_cast<double>(win.size()) / std::max(seconds_, kShortestWindow);
}

// Sorts out the slowest hundredth and takes its rate. Of 300 frames that is 3; at 0.05 s each they
// last 0.15 s, so the result is 20. Below 200 frames it is the single slowest one.
double FrameWindow::LowFps() const {
    std::vector<float> slowest(std::max<std::size_t>(1, win.size() / 100));
    std::ranges::partial_sort_copy(win, slowest, std::greater());
    const double seconds = std::accumulate(slowest.begin(), slowest.end(), 0.0);
    return static_cast<double>(slowest.size()) / std::max(seconds, kShortestSlowFrames);
}

double FrameWindow::SlowestMs() const {
    return win.empty() ? 0 : std::ranges::max(win) * 1000;
}

double FrameWindow::PerFrame(double total) const {
    return win.empty() ? 0 : total / static_cast<double>(win.size());
}

// Large blocks that malloc maps on their own are counted in hblkhd, not in arena or uordblks, so
// they are added to both sums.
MemoryUse MemoryUse::Now() {
    const struct mallinfo2 heap = mallinfo2();
    return {.reserved = static_cast<double>(heap.arena + heap.hblkhd) / kMebibyte,
            .allocated = static_cast<double>(heap.uordblks + heap.hblkhd) / kMebibyte,
            .textures = static_cast<double>(GetRenderCounters().textureBytes) / kMebibyte};
}

void PlatformStatistics::OnCreated() {
    const std::string name = "plathd_" + Clock::Now().Format("yyyyMMdd_HHmmss") + ".csv";
    csvPath = TableFile.Or((Folders::Data() / name).string());
}

void PlatformStatistics::Update() {
    // Unscaled time, so slow motion in the game does not bend the figures.
    window_.Add(Time::UnscaledDelta(), GetRenderCounters().lastFrame);
    if (window_.IsDue()) {
        Flush();
    }
}

void PlatformStatistics::Flush() {
    std::vector<std::string> columns;
    std::vector<std::string> values;
    // The window is emptied before the row is built, so the next frame starts a new one. The cells
    // own their values and do not refer to the old window.
    for (const Cell& cell : Row(std::exchange(window_, {}))) {
        columns.emplace_back(cell.column);
        values.push_back(cell.value);
    }
    const std::string row = Strings::Join(values, ",");
    // The first write replaces a file of the same name, later ones append. The flag turns true
    // only when the header went through, so after a failure the next report starts the file anew.
    // The log gets its row either way.
    std::ofstream file(csvPath, csvHead ? std::ios::app : std::ios::trunc);
    if (!csvHead) {
        csvHead = static_cast<bool>(file << Strings::Join(columns, ",") << '\n');
    }
    file << row << '\n';
    Log::Info("[PLATHD] {}", row);
}

}  // namespace Orvessa::Keepwright
