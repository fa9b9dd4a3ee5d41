#pragma once

#include "core/clock.hpp"

namespace Orvessa::Keepwright {

/// While it lives, a clock that runs fast has this rate instead. Any other is left alone.
class SlowedClock {
public:
    explicit SlowedClock(double rate) { Clock::SetRate(before_ > 1 ? rate : before_); }
    ~SlowedClock() { Clock::SetRate(before_); }
    SlowedClock(const SlowedClock&) = delete;
    SlowedClock& operator=(const SlowedClock&) = delete;

private:
    const double before_ = Clock::Rate();
};

}  // namespace Orvessa::Keepwright
