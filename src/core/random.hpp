#pragma once

#include <cstdint>

namespace Orvessa {

/// A seedable stream of numbers that is the same on every machine. For looks and play only:
/// tokens and ids come from `Digest::SecureRandom`.
class Random {
public:
    explicit constexpr Random(std::uint64_t seed) : state_(seed) {}

    /// The game's shared stream; assign to it to seed it. Main thread only.
    static Random& Shared();

    std::uint32_t Next();

    /// 0 up to, but never, 1.
    float Value();
    float Range(float low, float high);
    /// `low` up to, but never, `high`; `low` when the range is empty.
    int Range(int low, int high);
    bool Chance(float probability) { return Value() < probability; }

private:
    std::uint64_t state_;
};

/// From the game's shared stream.
inline float RandomBetween(float low, float high) {
    return Random::Shared().Range(low, high);
}

}  // namespace Orvessa
