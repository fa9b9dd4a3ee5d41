#pragma once

#include "core/date_time.hpp"

/// The one place that asks the system what time it is. Safe on any thread.
namespace Orvessa::Clock {

/// Seconds since the process began, at the clock's rate.
double Seconds();

/// The calendar, which moves with `Seconds`.
DateTime UtcNow();
DateTime Now();

/// Seconds of the machine, whatever the rate: for measuring work and for limits on blocking calls.
double MachineSeconds();

/// From now on the clock runs `rate` times as fast as the machine's; 0 stops it.
void SetRate(double rate);
double Rate();

/// Jumps ahead. With the rate at 0, this is how a test passes time.
void Advance(double seconds);

}  // namespace Orvessa::Clock
