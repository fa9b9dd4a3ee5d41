#pragma once

#include "core/date_time.hpp"

/// The one place that asks the system what time it is. Safe on any thread.
namespace Orvessa::Clock {

/// Seconds since the process began, at the clock's rate.
double Seconds();

/// A calendar that moves with `Seconds` alone: for lengths of time, which no change of the
/// machine's own calendar may touch.
DateTime Steady();

/// The calendar.
DateTime UtcNow();
DateTime Now();

/// Seconds by which the machine's calendar has moved since the start beyond `MachineSeconds`:
/// somebody has set it, or the machine has slept. Follows in steps of a second or more.
double Shift();

/// Seconds of the machine, whatever the rate: for measuring work and for limits on blocking calls.
double MachineSeconds();

/// From now on the clock runs `rate` times as fast as the machine's; 0 stops it.
void SetRate(double rate);
double Rate();

/// Jumps ahead. With the rate at 0, this is how a test passes time.
void Advance(double seconds);

/// As if somebody had set the machine's calendar that much ahead, or back; for tests.
void MoveCalendar(double seconds);

}  // namespace Orvessa::Clock
