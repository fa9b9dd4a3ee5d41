// The performance recorder of the phases.
#pragma once

#include <filesystem>

#include "autopilot/recording/perf_report.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/render/light.hpp"

namespace Orvessa::Keepwright {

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
