// How regularly the snapshots come.
#pragma once

#include <vector>

namespace Orvessa::Keepwright {

struct MpSnapshotGaps {
    int snaps = 0;     ///< received
    int lastTick = 0;  ///< the server's
    int tickGaps = 0;  ///< times that ticks were skipped
    /// Milliseconds between two snapshots. Only the latest are kept, unless a trial sums them up.
    std::vector<float> snapGaps;
    float snapGapMax = 0.0f;

    void Take(int tick, double localMs, bool keepAll);

private:
    double lastSnapLocal_ = 0.0;
};

}  // namespace Orvessa::Keepwright
