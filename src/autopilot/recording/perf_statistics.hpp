// The statistics of the performance probe.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace Orvessa::Keepwright {

/// The value below which that share of the values lies. Like the averages, -1 without a value.
float Pct(std::vector<float> values, float share);
float Avg(std::span<const float> values);
double AvgL(std::span<const std::int64_t> values);
/// 0 without a value.
std::int64_t MaxL(std::span<const std::int64_t> values);
/// The frame rate of the slowest hundredth of the frames, of which there is at least one.
float LowFps(std::vector<float> frameMilliseconds);

}  // namespace Orvessa::Keepwright
