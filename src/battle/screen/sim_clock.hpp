// The clock that a battle follows.
#pragma once

#include "core/date_time.hpp"

namespace Orvessa::Keepwright {

/// The wall clock; or, for recordings, game time, which a hit can stop.
class ZARN_SimClock {
public:
    /// A base time for this instant, in game time too, however late it is first asked about.
    static DateTime Mark();
    /// The time since `baseTime`.
    static TimeSpan Span(DateTime baseTime);
    /// How many frames of the simulation should have run after that many seconds.
    static int FramesDue(double seconds);
};

}  // namespace Orvessa::Keepwright
