// How a move speeds up and slows down.
#pragma once

#include "core/numbers.hpp"

namespace Orvessa {

/// Each takes the share of the move's time that has passed, held to 0..1. `In` starts slowly, and
/// `Out` ends so.
struct Easing {
    static constexpr float InCubic(float x) { return Clamp01(x) * Clamp01(x) * Clamp01(x); }
    static constexpr float OutCubic(float x) { return 1 - InCubic(1 - x); }
    static constexpr float OutQuad(float x) { return 1 - Clamp01(1 - x) * Clamp01(1 - x); }
    static constexpr float OutQuart(float x) { return OutQuad(OutQuad(x)); }
    static constexpr float Smooth(float x) { return SmoothStep(0, 1, x); }

    /// 0 until `start`, 1 at `peak`, 0 from `end` on.
    static constexpr float Pulse(float x, float start, float peak, float end) {
        if (x < start || x >= end) {
            return 0;
        }
        return x < peak ? (x - start) / (peak - start) : 1 - (x - peak) / (end - peak);
    }
};

}  // namespace Orvessa
