/*
 * Holds sound back by two blocks of 128 frames, so that the gain can slide down before a peak
 * leaves. Pass swaps each incoming sample for a delayed one, and BeginBlock sets the next gain
 * from the peaks heard. Position and gains carry over between calls, so buffers need not match
 * blocks.
 */
#include "engine/audio/limiter.hpp"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/numbers.hpp"

namespace Orvessa {

void Limiter::Pass(std::span<float> mix) {
    for (std::size_t frame = 0; frame < mix.size() / kMixChannels; ++frame) {
        const int inBlock = frame_ % kBlockFrames;
        if (inBlock == 0) {
            BeginBlock();
        }
        const float gain = LerpUnclamped(from_, to_, (inBlock + 1.0f) / kBlockFrames);
        for (int channel = 0; channel < kMixChannels; ++channel) {
            float& sample = mix[frame * kMixChannels + channel];
            peak_ = std::max(peak_, std::abs(sample));
            sample = gain * std::exchange(delayed_[frame_ * kMixChannels + channel], sample);
        }
        frame_ = (frame_ + 1) % kDelayFrames;
    }
}

void Limiter::BeginBlock() {
    constexpr float kRisePerBlock = 0.007f;  // back to full in a fifth of a second from one half
    const float needed = kCeiling / std::max(peak_, kCeiling);
    from_ = to_;
    // `lastNeeded_` belongs to the block now leaving and `needed` to the one after it. Both ends
    // of the ramp therefore suit the leaving block.
    to_ = std::min({needed, lastNeeded_, from_ + kRisePerBlock});
    lastNeeded_ = needed;
    peak_ = 0;
}

}  // namespace Orvessa
