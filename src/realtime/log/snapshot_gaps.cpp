/*
 * Measures how evenly snapshots arrive, by tick number and by local time; the first one only sets
 * the starting points.
 */
#include "realtime/log/snapshot_gaps.hpp"

#include <algorithm>

namespace Orvessa::Keepwright {

void MpSnapshotGaps::Take(int tick, double localMs, bool keepAll) {
    constexpr std::size_t kMostKept = 1000;
    ++snaps;
    tickGaps += lastTick >= 1 && tick != lastTick + 1 ? 1 : 0;
    lastTick = tick;
    if (lastSnapLocal_ > 0.0) {
        const auto gap = static_cast<float>(localMs - lastSnapLocal_);
        if (!keepAll && snapGaps.size() >= kMostKept) {
            // Dropping 500 at once spares a shift of the whole vector at each snapshot.
            snapGaps.erase(snapGaps.begin(), snapGaps.begin() + kMostKept / 2);
        }
        snapGaps.push_back(gap);
        snapGapMax = std::max(snapGapMax, gap);
    }
    lastSnapLocal_ = localMs;
}

}  // namespace Orvessa::Keepwright
