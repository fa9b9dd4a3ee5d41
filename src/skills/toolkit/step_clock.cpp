/*
 * Finds the moments between the last frame's age and this one's, so that a slow frame skips none
 * of a series.
 */
#include "skills/toolkit/step_clock.hpp"

#include <algorithm>
#include <cmath>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Skills {

bool StepClock::Every(float seconds, const Span& span) const {
    return In(span) && std::floor(t0 / seconds) != std::floor(t / seconds);
}

std::ranges::iota_view<int, int> StepClock::Due(const Series& series) const {
    // How many have come by a time.
    const auto count = [&series](float time) {
        const int came = FloorToInt((time - series.from) / series.every) + 1;
        return std::clamp(came, 0, series.count);
    };
    // From 0, every 0.1: ages 0.05 and 0.25 count 1 and 3, giving numbers 1 and 2.
    return {First() ? 0 : count(t0), count(t)};
}

}  // namespace Orvessa::Keepwright::Skills
