/*
 * Holds the frame times and work totals of one report window and derives rates and averages from
 * them, next to a reading of allocator and texture memory. Add must run once for each frame; the
 * other methods of the window just read what it has summed.
 */
#include "services/quality/frame_window.hpp"

#include <algorithm>
#include <numeric>

#include <malloc.h>

namespace Orvessa::Keepwright {
namespace {

constexpr double kShortestWindow = 0.001;
constexpr double kShortestSlowFrames = 0.0001;
constexpr double kMebibyte = 1 << 20;

}  // namespace

void FrameWindow::Add(float seconds, const FrameCounters& work) {
    win.push_back(seconds);
    seconds_ += seconds;
    work_.draws += work.draws;
    work_.materialChanges += work.materialChanges;
    work_.shadowCasters += work.shadowCasters;
    work_.triangles += work.triangles;
    work_.deviceMilliseconds += work.deviceMilliseconds;
    work_.workMilliseconds += work.workMilliseconds;
}

double FrameWindow::AverageFps() const {
    return static_cast<double>(win.size()) / std::max(seconds_, kShortestWindow);
}

double FrameWindow::LowFps() const {
    // At least one entry, so a short window still gives a rate. Sorting into a copy leaves the
    // window's own order alone.
    std::vector<float> slowest(std::max<std::size_t>(1, win.size() / 100));
    std::ranges::partial_sort_copy(win, slowest, std::greater());
    const double seconds = std::accumulate(slowest.begin(), slowest.end(), 0.0);
    return static_cast<double>(slowest.size()) / std::max(seconds, kShortestSlowFrames);
}

double FrameWindow::SlowestMs() const {
    // An empty range has no largest element, hence the test.
    return win.empty() ? 0 : std::ranges::max(win) * 1000;
}

double FrameWindow::PerFrame(double total) const {
    return win.empty() ? 0 : total / static_cast<double>(win.size());
}

MemoryUse MemoryUse::Now() {
    const struct mallinfo2 heap = mallinfo2();
    // The first sum includes freed blocks that malloc still keeps, the second only blocks in use.
    return {.reserved = static_cast<double>(heap.arena + heap.hblkhd) / kMebibyte,
            .allocated = static_cast<double>(heap.uordblks + heap.hblkhd) / kMebibyte,
            .textures = static_cast<double>(GetRenderCounters().textureBytes) / kMebibyte};
}

}  // namespace Orvessa::Keepwright
