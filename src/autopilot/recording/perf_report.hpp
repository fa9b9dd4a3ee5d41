// What the performance probe writes: a row for each frame, and one that sums them up.
#pragma once

#include <string>
#include <vector>

#include "engine/render/render_counters.hpp"

namespace Orvessa::Keepwright {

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

}  // namespace Orvessa::Keepwright
