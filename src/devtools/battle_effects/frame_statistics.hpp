#pragma once

#include <string>

namespace Orvessa::Keepwright {

/// The cost of frames, and of the effects in them, over a window of seconds.
struct FrameStatistics {
    float acc = 0;  ///< seconds of real time
    int frames = 0;
    float worst = 0;  ///< the longest frame, in seconds
    int peakP = 0;    ///< the most particles of effects alive at once
    int peakA = 0;    ///< the most effect modules alive at once

    void AddFrame(float seconds);
    std::string Describe() const;
};

}  // namespace Orvessa::Keepwright
