/*
 * Gathers frame times and effect counts frame by frame and sums them up in one line of text.
 * `Describe` divides by both the time and the frame count, so `AddFrame` must have run with a
 * positive time before it.
 */
#include "devtools/battle_effects/frame_statistics.hpp"

#include <algorithm>

#include "core/format.hpp"
#include "effects/playback/pool.hpp"

namespace Orvessa::Keepwright {

void FrameStatistics::AddFrame(float seconds) {
    acc += seconds;
    ++frames;
    worst = std::max(worst, seconds);
    peakP = std::max(peakP, ZARN_VfxPool::Particles());
    peakA = std::max(peakA, ZARN_VfxPool::ActiveCount());
}

std::string FrameStatistics::Describe() const {
    const auto count = static_cast<float>(frames);
    // Thirty frames in 0.5 seconds give fps=60.0 and avgMs=16.67.
    return fmt::format("fps={} avgMs={} worstMs={} peakParticles={} peakModules={}",
                       Format::Number(count / acc, "0.0"),
                       Format::Number(acc * 1000 / count, "0.00"),
                       Format::Number(worst * 1000, "0.0"), peakP, peakA);
}

}  // namespace Orvessa::Keepwright
