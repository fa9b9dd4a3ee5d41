// The launch options of the combo, its counters and its log.
#pragma once

#include <string_view>

#include "heroes/blade/trace_log.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {

struct ComboOptions {
    /// A core sequence of two segments or more is played as phrases.
    static constexpr OnUnlessZero CHAIN{"-zarncombo"};
    static ComboOptions Read();

    bool SINGLECUT = false;    ///< a late request draws the blade back and repeats B
    float COMBO_EXIT_F = 21;   ///< the frame of its clip from which B may be left,
    float COMBO_ENTRY_F = 9;   ///< and at which a chain enters it again
    float COMBO_LEAD = 0.55f;  ///< seconds by which a swing may start ahead of its blow
    bool logs = false;
};

namespace ComboStats {

inline int CbPre = 0;  ///< predicted swings
inline int CbPreConsumed = 0;
inline int CbPreOrphan = 0;
inline int CbHits0 = 0;  ///< phrases B,
inline int CbHits1 = 0;  ///< and N1
inline int CbRequests = 0;
inline int CbBuffered = 0;
inline int CbLate = 0;
inline int CbChains = 0;
inline int CbStops = 0;
// Swings of a hero that walked.
inline int SfDeferred = 0;
inline int SfDropped = 0;
inline int SfCut = 0;

}  // namespace ComboStats

/// Events, and a row of measures for each frame; only if they are asked for.
inline TraceLog CbLog;
void CbEv(std::string_view event);

}  // namespace Orvessa::Keepwright
