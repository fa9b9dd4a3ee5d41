// Tells which moments of an effect have come since its last frame.
#pragma once

#include <limits>
#include <ranges>

namespace Orvessa::Keepwright::Skills {

/// Part of an effect's time, without its ends.
struct Span {
    float from = 0;
    float to = std::numeric_limits<float>::max();
};

/// Several moments, evenly apart.
struct Series {
    float from = 0;
    float every = 0;
    int count = 0;
};

struct StepClock {
    bool First() const { return t0 == 0; }
    /// In the one frame in which that time comes.
    bool Once(float time) const { return time <= t && (t0 < time || First()); }
    bool In(const Span& span) const { return span.from < t && t < span.to; }
    /// At most once a frame.
    bool Every(float seconds, const Span& span = {}) const;
    /// The numbers, from 0, of those moments that have come in this frame.
    std::ranges::iota_view<int, int> Due(const Series& series) const;

    float t = 0;   ///< the effect's age in seconds
    float t0 = 0;  ///< what it was in the last frame
};

}  // namespace Orvessa::Keepwright::Skills
