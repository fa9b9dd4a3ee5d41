/*
 * Steps a 64-bit state, mixes it into 32-bit numbers and derives floats and ranges from those; the
 * shared stream is seeded from the clock at its first use.
 */
#include "core/random.hpp"

#include "core/clock.hpp"

namespace Orvessa {

Random& Random::Shared() {
    static Random shared(static_cast<std::uint64_t>(Clock::UtcNow().ticks));
    return shared;
}

/// SplitMix64: neighbouring seeds give unrelated streams.
std::uint32_t Random::Next() {
    state_ += 0x9E3779B97F4A7C15;
    std::uint64_t mixed = (state_ ^ (state_ >> 30)) * 0xBF58476D1CE4E5B9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EB;
    return static_cast<std::uint32_t>((mixed ^ (mixed >> 31)) >> 32);
}

float Random::Value() {
    // A float holds 24 bits exactly, so the greatest result is 1 - 2^-24 and nothing rounds up to
    // 1.
    return static_cast<float>(Next() >> 8) * 0x1p-24f;
}

float Random::Range(float low, float high) {
    return low + (high - low) * Value();
}

int Random::Range(int low, int high) {
    if (high <= low) {
        return low;
    }
    // Counted in 64 bits, as the width may exceed an int. The product's upper half is the offset:
    // with width 10, a `Next()` of 0x80000000 gives 5.
    const auto width = static_cast<std::uint64_t>(std::int64_t{high} - low);
    return static_cast<int>(low + static_cast<std::int64_t>((Next() * width) >> 32));
}

}  // namespace Orvessa
