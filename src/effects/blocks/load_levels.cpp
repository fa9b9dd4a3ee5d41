/*
 * Turns elapsed seconds into a level, gathers the frame times met there, and on a change of level
 * hands the finished one's figures to `report`. Tick must call Summary before EnterLevel, which
 * overwrites the level, samples and byte count that Summary reads. Outside the range of loads,
 * nothing is gathered or played.
 */
#include "effects/blocks/load_levels.hpp"

#include <algorithm>
#include <array>
#include <numeric>

#include <fmt/format.h>

#include "core/numbers.hpp"
#include "engine/platform/memory.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The effects of a burst, by level.
constexpr std::array kLoads{0, 1, 5, 10, 20};
constexpr int kFewestSamples = 11;

}  // namespace

void LoadLevels::Tick(float seconds, int live, const std::function<void(int count)>& burst,
                      const std::function<void(const Report&)>& report) {
    // At 8 seconds to a level, 17 seconds give level 2, which plays 5 at a time.
    if (const int level = FloorToInt(seconds / pace_.level); level != level_) {
        if (InRange(level_, kLoads) && Count(frames_) >= kFewestSamples) {
            report(Summary());
        }
        EnterLevel(level);
    }
    if (!InRange(level_, kLoads)) {
        return;
    }
    frames_.push_back(Time::UnscaledDelta() * 1000);
    mostLive_ = std::max(mostLive_, live);
    if (seconds >= nextBurst_ && kLoads[level_] > 0) {
        // Timed from this frame, so a long frame delays later bursts and never makes several catch
        // up at once.
        nextBurst_ = seconds + pace_.burst;
        burst(kLoads[level_]);
    }
}

void LoadLevels::EnterLevel(int level) {
    level_ = level;
    frames_.clear();
    mostLive_ = 0;
    bytesBefore_ = AllocatedBytes();
}

LoadLevels::Report LoadLevels::Summary() {
    // The percentile and the maximum need ascending order: with 40 samples, p95 is the one at
    // index 38.
    std::ranges::sort(frames_);
    const int count = Count(frames_);
    return {.frameTimes = fmt::format("n={} frames={} avg_ms={:.2f} p95_ms={:.2f} max_ms={:.2f}",
                                      kLoads.at(level_), count,
                                      std::accumulate(frames_.begin(), frames_.end(), 0.0) / count,
                                      frames_[ToInt(count * 0.95)], frames_.back()),
            .mostLive = mostLive_,
            .grownKb = (AllocatedBytes() - bytesBefore_) / 1024};
}

}  // namespace Orvessa::Keepwright
