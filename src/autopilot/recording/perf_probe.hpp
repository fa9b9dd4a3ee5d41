// The performance recorder of the phases.
#pragma once

#include <cstdint>
#include <filesystem>
#include <span>
#include <string>
#include <vector>

#include "engine/particles/particle_system.hpp"
#include "engine/render/light.hpp"
#include "engine/render/render_counters.hpp"

namespace Orvessa::Keepwright {

/// The value below which that share of the values lies. Like the averages, -1 without a value.
float Pct(std::vector<float> values, float share);
float Avg(std::span<const float> values);
double AvgL(std::span<const std::int64_t> values);
/// 0 without a value.
std::int64_t MaxL(std::span<const std::int64_t> values);
/// The frame rate of the slowest hundredth of the frames, of which there is at least one.
float LowFps(std::vector<float> frameMilliseconds);

/// One frame. What this machine or this frame did not measure is -1.
struct PerfSample {
    int frame = 0;  ///< since the probe began
    float dt = 0;   ///< from the frame before, in milliseconds
    float cpu = -1;
    float gpu = -1;
    FrameCounters work{};
    std::int64_t memory = 0;    ///< of the process, in bytes
    std::int64_t graphics = 0;  ///< of textures, in bytes
    int particles = -1;
    int lights = -1;
    int fxAct = 0;      ///< effect sprites that are lent out
    float addArea = 0;  ///< share of the view that additive sprites cover
};

/// Of the file "perf_<tag>.csv", with its header.
std::string PerfFrameTable(const std::vector<PerfSample>& samples);

/// Of the file "perf_summary.csv".
std::string PerfSummaryHeader();
/// The effect sprites' line is that of their pool.
std::string PerfSummaryRow(const std::string& tag, const std::vector<PerfSample>& samples,
                           const std::string& effectSprites);

/// Between `Begin` and `End` it samples every frame. Several, with different tags, may run at once.
class ZARN_PerfProbe : public Component {
public:
    /// It also lifts every cap on the frame rate, for good.
    static Handle<ZARN_PerfProbe> Begin(std::string tag);
    explicit ZARN_PerfProbe(std::string name) : tag(std::move(name)) {}

    /// Writes "perf_<tag>.csv" into the folder, adds a row to its "perf_summary.csv", and gives
    /// that row. The probe is gone then. Throws when a file cannot be written.
    std::string End(const std::filesystem::path& folder);

private:
    void OnCreated() override;
    void Update() override;
    void ScanScene(PerfSample& sample);

    const std::string tag;
    std::vector<Handle<ParticleSystem>> cachedPs;
    std::vector<Handle<Light>> cachedLights;
    std::vector<PerfSample> samples_;
    int frames = 0;
    float addArea = 0;           ///< of the last scan
    double lastFrameBegan_ = 0;  ///< machine seconds
};

}  // namespace Orvessa::Keepwright
