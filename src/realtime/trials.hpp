// Aids for automated runs: links cut on purpose, timed pictures, and a summary at the end.
#pragma once

#include <string>
#include <vector>

#include "launch/option.hpp"

namespace Orvessa::Keepwright {

class ZARN_MpLab;

/// Seconds count from the first room of this run of the program.
class MpTrials {
public:
    /// The trial's length, and the seconds at which the link is cut: "12,30".
    static constexpr NumberOption Length{"-zarnmpsec"};
    static constexpr TextOption CutsAt{"-zarnmpdrop"};

    static inline float TestSec = 0.0f;      ///< when the summary is written; 0 is never
    static inline std::vector<float> Drops;  ///< when the link is cut
    static inline bool TestDone = false;
    static inline std::string Summary;

    static void ReadOptions();
    /// Whatever is due in this frame.
    static void Tick(ZARN_MpLab& lab);
    /// Writes the summary.
    static void Finish(ZARN_MpLab& lab);

private:
    static void CutLink(ZARN_MpLab& lab, double seconds);
    static void TakePictures(ZARN_MpLab& lab, double seconds);

    static inline int dropsDone = 0;
    static inline int shots = 0;
    static inline int burstN = 0;
};

}  // namespace Orvessa::Keepwright
