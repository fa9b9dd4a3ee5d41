/*
 * Works out which match window a local moment belongs to, either from a fixed daily list or from
 * an endless row of equal gaps. The window carries its stage and three times, and `Ends` picks
 * from them the moment at which that stage gives way to the next.
 */
#include "server/party/schedule.hpp"

#include <stdexcept>

namespace Orvessa::Keepwright::Server {
namespace {

DateTime DayOf(DateTime time) {
    return time - TimeSpan{time.ticks % TimeSpan::kTicksPerDay};
}

/// "18:50" of that day.
DateTime At(DateTime day, const std::string& time) {
    const int hour = std::stoi(time.substr(0, 2));
    const int minute = std::stoi(time.substr(3));
    return day.AddSeconds((hour * 60 + minute) * 60);
}

}  // namespace

DateTime BfWindow::Ends() const {
    switch (stage) {
        case BfQueueStatus::CLOSED:
            return registers;
        case BfQueueStatus::REGISTERING:
            return opens;
        case BfQueueStatus::PLAYING:
            break;
    }
    return closes;
}

BfWindow BfSchedule::WindowAt(DateTime local, double battleSeconds) const {
    if (daily.empty()) {
        const std::int64_t gap = TimeSpan::FromSeconds(everySeconds).ticks;
        // Gaps are counted from tick zero: with 600 seconds, 10:07 gives 10:00 as `begun` and
        // 10:10 as `opens`.
        const DateTime begun = local - TimeSpan{local.ticks % gap};
        const DateTime opens = begun + TimeSpan{gap};
        return {.stage = BfQueueStatus::REGISTERING,
                .registers = begun,
                .opens = opens,
                .closes = opens.AddSeconds(battleSeconds)};
    }
    const DateTime today = DayOf(local);
    // Tomorrow is needed once today's last match is over: after a close at 19:30, the answer is
    // tomorrow's first match, CLOSED until its registration.
    for (const DateTime day : {today, today + TimeSpan{TimeSpan::kTicksPerDay}}) {
        for (const BfHours& hours : daily) {
            BfWindow window{.registers = At(day, hours.registers),
                            .opens = At(day, hours.opens),
                            .closes = At(day, hours.closes)};
            if (local < window.closes) {
                window.stage = local < window.registers ? BfQueueStatus::CLOSED
                               : local < window.opens   ? BfQueueStatus::REGISTERING
                                                        : BfQueueStatus::PLAYING;
                return window;
            }
        }
    }
    // Every time of tomorrow lies after `local`, so a valid entry in `daily` has returned before
    // this.
    throw std::logic_error("a match of tomorrow ends before today does");
}

}  // namespace Orvessa::Keepwright::Server
