#include "core/clock.hpp"

#include <chrono>
#include <mutex>

namespace Orvessa::Clock {
namespace {

using Duration = std::chrono::duration<double>;

struct State {
    const std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
    const DateTime calendarAtStart = DateTime::FromUnixSeconds(
        Duration(std::chrono::system_clock::now().time_since_epoch()).count());

    std::mutex mutex;
    double rate = 1.0;
    double machineAtChange = 0.0;  ///< when the rate was last set
    double secondsAtChange = 0.0;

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

DateTime UtcNow() {
    return TheClock().calendarAtStart.AddSeconds(Seconds());
}

DateTime Now() {
    return UtcNow().ToLocal();
}

double MachineSeconds() {
    const auto start = TheClock().start;
    return Duration(std::chrono::steady_clock::now() - start).count();
}

void SetRate(double rate) {
    State& clock = TheClock();
    const std::scoped_lock lock(clock.mutex);
    const double machine = MachineSeconds();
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

}  // namespace Orvessa::Clock
