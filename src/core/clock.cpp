/*
 * Derives the game's time from the steady clock, and its calendar from the start time plus that
 * time and a shift. One shared state, made on first use, holds the rate and the corrections; its
 * mutex guards what can change.
 */
#include "core/clock.hpp"

#include <chrono>
#include <cmath>
#include <mutex>

namespace Orvessa::Clock {
namespace {

using Duration = std::chrono::duration<double>;

double MachineCalendar() {
    return Duration(std::chrono::system_clock::now().time_since_epoch()).count();
}

struct State {
    const std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
    const double calendarAtStart = MachineCalendar();  ///< Unix seconds

    std::mutex mutex;
    double rate = 1.0;
    double machineAtChange = 0.0;  ///< when the rate was last set
    double secondsAtChange = 0.0;
    double shift = 0.0;
    double movedByTests = 0.0;

    // Counts from the last change of rate: with rate 2 set at machine second 10, when the clock
    // also read 10, machine second 15 gives 20. The caller holds the mutex.
    double SecondsAt(double machine) const {
        return secondsAtChange + (machine - machineAtChange) * rate;
    }
};

State& TheClock() {
    static State state;
    return state;
}

}  // namespace

double Seconds() {
    const std::scoped_lock lock(TheClock().mutex);
    return TheClock().SecondsAt(MachineSeconds());
}

DateTime Steady() {
    return DateTime::FromUnixSeconds(TheClock().calendarAtStart).AddSeconds(Seconds());
}

DateTime UtcNow() {
    // The two calls lock one after the other; the mutex is not recursive, so neither may run under
    // the lock.
    return Steady().AddSeconds(Shift());
}

DateTime Now() {
    return UtcNow().ToLocal();
}

double Shift() {
    constexpr double kNoticed = 1.0;  // seconds: the two clocks drift apart by less
    State& clock = TheClock();
    const std::scoped_lock lock(clock.mutex);
    // If the calendar gained 3660 seconds while the machine counted 60, it has moved by 3600.
    const double moved =
        MachineCalendar() - clock.calendarAtStart - MachineSeconds() + clock.movedByTests;
    // Smaller differences keep the old shift, so the calendar does not jitter.
    if (std::abs(moved - clock.shift) >= kNoticed) {
        clock.shift = moved;
    }
    return clock.shift;
}

// Takes no lock, as `start` is constant, and so may be called while the mutex is held.
double MachineSeconds() {
    const auto start = TheClock().start;
    return Duration(std::chrono::steady_clock::now() - start).count();
}

void SetRate(double rate) {
    State& clock = TheClock();
    const std::scoped_lock lock(clock.mutex);
    const double machine = MachineSeconds();
    // Settles the time so far at the old rate, before the fields it is worked out from are
    // replaced. Otherwise the clock would jump.
    clock.secondsAtChange = clock.SecondsAt(machine);
    clock.machineAtChange = machine;
    clock.rate = rate;
}

double Rate() {
    const std::scoped_lock lock(TheClock().mutex);
    return TheClock().rate;
}

void Advance(double seconds) {
    const std::scoped_lock lock(TheClock().mutex);
    TheClock().secondsAtChange += seconds;
}

void MoveCalendar(double seconds) {
    const std::scoped_lock lock(TheClock().mutex);
    TheClock().movedByTests += seconds;
}

}  // namespace Orvessa::Clock
