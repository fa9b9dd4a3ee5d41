/*
 * Works out averages, percentiles and the rate of the slowest frames from plain lists of numbers,
 * without any state.
 */
#include "autopilot/recording/perf_statistics.hpp"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>

namespace Orvessa::Keepwright {

float Pct(std::vector<float> values, float share) {
    if (values.empty()) {
        return -1;
    }
    const auto last = static_cast<float>(values.size() - 1);
    // The nearest rank, with nothing interpolated: for 100 values and a share of 0.95, 99 * 0.95 =
    // 94.05 gives index 94 in sorted order. The clamp keeps a share outside 0 to 1 within the
    // list.
    const float rank = std::clamp(std::nearbyint(last * share), 0.0f, last);
    const auto place = values.begin() + static_cast<std::ptrdiff_t>(rank);
    // Only this one place has to be right, which spares a full sort. It reorders the function's
    // own copy.
    std::ranges::nth_element(values, place);
    return *place;
}

float Avg(std::span<const float> values) {
    const float sum = std::accumulate(values.begin(), values.end(), 0.0f);
    return values.empty() ? -1 : sum / static_cast<float>(values.size());
}

double AvgL(std::span<const std::int64_t> values) {
    const double sum = std::accumulate(values.begin(), values.end(), 0.0);
    return values.empty() ? -1 : sum / static_cast<double>(values.size());
}

std::int64_t MaxL(std::span<const std::int64_t> values) {
    return std::accumulate(values.begin(), values.end(), std::int64_t{0}, std::ranges::max);
}

float LowFps(std::vector<float> frameMilliseconds) {
    // Of 250 frames this takes 2; if they took 40 and 60 ms, the mean of 50 gives 20 fps. For an
    // empty list the `min` below cuts the 1 back to 0, and the result is -1.
    const std::size_t slowest = std::max<std::size_t>(1, frameMilliseconds.size() / 100);
    std::ranges::sort(frameMilliseconds, std::greater());
    frameMilliseconds.resize(std::min(slowest, frameMilliseconds.size()));
    const float mean = Avg(frameMilliseconds);
    return mean > 0 ? 1000 / mean : -1;
}

}  // namespace Orvessa::Keepwright
