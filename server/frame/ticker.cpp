/*
 * Derives tick numbers from the process's clock and runs the work of each due tick, oldest first.
 */
#include "server/frame/ticker.hpp"

#include <algorithm>

#include "core/clock.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::Server {

std::int32_t TickerMilliseconds() {
    return FloorToInt(Clock::Seconds() * 1000.0);
}

void Ticker::RunDue(Realm& realm) {
    const std::int32_t due = TickerMilliseconds() / ZarnMpCore::TICK_MS;
    // With last_ at 100 and 200 due, last_ becomes 170, and ticks 171 to 200 run.
    last_ = std::max(last_, due - kMostMissed);
    while (last_ < due) {
        ++last_;
        for (const auto& work : work_) {
            Guarded([&] { work(realm, {.number = last_, .ms = last_ * ZarnMpCore::TICK_MS}); });
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
