#pragma once

#include <array>
#include <span>

#include "engine/audio/voice.hpp"

namespace Orvessa {

/// Turns loud moments down, so that no sum of voices clips. It hears them a little ahead, and so
/// can do it smoothly.
class Limiter {
public:
    /// Nothing comes out louder than this.
    static constexpr float kCeiling = 0.89f;
    /// How many frames later everything comes out.
    static constexpr int kDelayFrames = 256;

    void Pass(std::span<float> mix);

private:
    static constexpr int kBlockFrames = kDelayFrames / 2;

    void BeginBlock();

    std::array<float, kDelayFrames * kMixChannels> delayed_{};
    int frame_ = 0;         ///< in `delayed_`: the next to leave
    float peak_ = 0;        ///< so far, of the block that comes in
    float lastNeeded_ = 1;  ///< the gain that the block before needs
    /// The gains at the ends of the block that leaves.
    float from_ = 1;
    float to_ = 1;
};

}  // namespace Orvessa
