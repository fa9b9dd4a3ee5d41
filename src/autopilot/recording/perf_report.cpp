/*
 * Turns the samples of a measured run into lines of values with commas between them: one line for
 * each frame, or one line that sums all of them up. Both kinds start as a list of `Column`, each a
 * name beside its value, and `Join` then takes either the names or the values, so a header keeps
 * in step with its rows. The summary gets its averages and percentiles from the functions of
 * perf_statistics, which also take an empty list. No state is kept between calls.
 */
#include "autopilot/recording/perf_report.hpp"

#include <algorithm>

#include "autopilot/recording/perf_statistics.hpp"
#include "core/format.hpp"
#include "core/strings.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/screen.hpp"

namespace Orvessa::Keepwright {
namespace {

using Format::Number;

struct Column {
    std::string name;
    std::string value;
};

std::string Join(const std::vector<Column>& columns, std::string Column::* part) {
    std::vector<std::string> parts;
    for (const Column& column : columns) {
        parts.push_back(column.*part);
    }
    return Strings::Join(parts, ",");
}

// 1 << 20 is 1048576, so 3145728 bytes give 3.
float Megabytes(std::int64_t bytes) {
    constexpr float kMegabyte = 1 << 20;
    return static_cast<float>(bytes) / kMegabyte;
}

// The quotes keep a text with commas in it, such as a device's name, in one column.
std::string Quoted(const std::string& text) {
    return '"' + text + '"';
}

// `PerfFrameTable` also passes a default sample, just for the names, so this must not need a real
// frame. A time that was not measured is written as -1, not left out.
std::vector<Column> FrameColumns(const PerfSample& sample) {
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
        // `std::invoke` takes a pointer to a field, such as `&PerfSample::dt`, as well as a lambda
        // that reaches into `work`.
        figures.push_back(static_cast<T>(std::invoke(figure, sample)));
    }
    return figures;
}

/// The milliseconds of those frames where they were measured.
std::vector<float> Measured(const std::vector<PerfSample>& samples, float PerfSample::* time) {
    std::vector<float> times = Each<float>(samples, time);
    // The -1 of a frame without a measurement would pull the mean down: 4, -1 and 6 average 5
    // here, not 3. The list may end up empty, and then `Avg` and `Pct` give -1.
    std::erase_if(times, [](float milliseconds) { return milliseconds <= 0; });
    return times;
}

/// The largest value of any frame, from 0.
auto Most(const std::vector<PerfSample>& samples, auto PerfSample::* figure) {
    // The type is the field's own, so byte counts keep their 64 bits. `front()` is only asked for
    // its type and never called, so an empty list gives 0. A figure that is -1 in every frame
    // gives 0 too.
    std::remove_cvref_t<decltype(samples.front().*figure)> most = 0;
    for (const PerfSample& sample : samples) {
        most = std::max(most, sample.*figure);
    }
    return most;
}

std::vector<Column> SummaryColumns(const std::string& tag, const std::vector<PerfSample>& samples,
                                   const std::string& effectSprites) {
    const auto ft = Each<float>(samples, &PerfSample::dt);
    const auto cpu = Measured(samples, &PerfSample::cpu);
    const auto gpu = Measured(samples, &PerfSample::gpu);
    const auto draw = Each<std::int64_t>(samples, [](const auto& s) { return s.work.draws; });
    const auto tris = Each<std::int64_t>(samples, [](const auto& s) { return s.work.triangles; });
    const auto setp =
        Each<std::int64_t>(samples, [](const auto& s) { return s.work.materialChanges; });
    // The frame rate below comes from this mean, not from a mean of rates: frames of 10 and 30 ms
    // average 20 ms, which is 50 fps. Without samples the mean is -1, and the check for more than
    // 0 makes the rate -1 as well.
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

}  // namespace

std::string PerfFrameTable(const std::vector<PerfSample>& samples) {
    // Every line ends with a line break, the last one too. Without samples only the header is
    // left.
    std::string table = Join(FrameColumns({}), &Column::name) + "\n";
    for (const PerfSample& sample : samples) {
        table += Join(FrameColumns(sample), &Column::value) + "\n";
    }
    return table;
}

std::string PerfSummaryHeader() {
    // This works out the whole summary of no samples, so each figure in `SummaryColumns` must bear
    // an empty list. Neither the header nor the row ends with a line break.
    return Join(SummaryColumns({}, {}, {}), &Column::name);
}

std::string PerfSummaryRow(const std::string& tag, const std::vector<PerfSample>& samples,
                           const std::string& effectSprites) {
    return Join(SummaryColumns(tag, samples, effectSprites), &Column::value);
}

}  // namespace Orvessa::Keepwright
