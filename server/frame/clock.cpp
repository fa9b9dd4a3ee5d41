/*
 * Keeps a server clock that moves on steadily over restarts and calendar changes, and runs the
 * work that time brings. The clock is Clock::UtcNow plus an offset, which Resume rebuilds from the
 * row that Store wrote. Jobs and Ticker are polled through RunDue and count on Clock::Seconds, so
 * Skip moves neither.
 */
#include "server/frame/clock.hpp"

#include <algorithm>
#include <utility>

#include "core/clock.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "server/frame/realm.hpp"
#include "sim/rooms/mp_core.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr Sql kFirstStep = R"(
    CREATE TABLE IF NOT EXISTS clock (
        id INTEGER PRIMARY KEY CHECK (id = 1),
        reading INTEGER NOT NULL,
        ahead INTEGER NOT NULL  -- of the machine's calendar, in ticks
    );
)";
constexpr Sql kWithLag = "ALTER TABLE clock ADD COLUMN lag INTEGER NOT NULL DEFAULT 0";

/// The calendar as it would stand had the clock's rate always been 1.
DateTime MachineCalendar() {
    return Clock::UtcNow().AddSeconds(Clock::MachineSeconds() - Clock::Seconds());
}

}  // namespace

void ServerClock::AddSchema(Schema& schema) {
    schema.Add("clock", {kFirstStep, kWithLag});
}

void ServerClock::Resume() {
    shift_ = Clock::Shift();
    DateTime start = MachineCalendar();
    if (const auto stored = db_.FirstRow("SELECT * FROM clock")) {
        start = start + TimeSpan{stored->Long("ahead")};
        const TimeSpan missing = stored->Time("reading") - start;
        if (missing.ticks > 0) {
            // The larger lag is kept so that time spent shut down still counts. With a reading of
            // 12:00, nothing ahead and a lag of 1 h, a restart at 11:30 misses only 30 minutes but
            // goes on at 12:30.
            machineLag_ = {std::max(missing.ticks, stored->Long("lag"))};
        }
    }
    offset_ = start + machineLag_ - Clock::UtcNow();
    now_ = Clock::UtcNow() + offset_;
}

void ServerClock::Tick() {
    // The offset is corrected before the reading, so a calendar just set back does not show in
    // now_.
    FollowCalendar();
    now_ = Clock::UtcNow() + offset_;
}

/// A machine that has slept, or whose calendar was put right, brings the time that is missing. One
/// that is set back changes nothing here, nor does its return from there.
void ServerClock::FollowCalendar() {
    const double shift = Clock::Shift();
    const TimeSpan risen = TimeSpan::FromSeconds(shift - std::exchange(shift_, shift));
    // Set back by 1 h, the calendar gives -1 h here, and offset and lag both grow by 1 h. If it
    // later jumps 3 h ahead, 1 h is ignored and the clock gains the other 2.
    const TimeSpan ignored{std::min(risen.ticks, machineLag_.ticks)};
    offset_ = offset_ - ignored;
    machineLag_ = machineLag_ - ignored;
}

void ServerClock::Keep(bool hasChanges) {
    constexpr double kBetweenIdleReadings = 60.0;  // seconds
    if (hasChanges || (now_ - stored_).TotalSeconds() >= kBetweenIdleReadings) {
        Store();
    }
}

void ServerClock::Store() {
    // The lag has its own column, so it is left out; what remains is the lead from a fast rate or
    // from Skip.
    const TimeSpan ahead = now_ - machineLag_ - MachineCalendar();
    db_.Run("REPLACE INTO clock VALUES (1, ?, ?, ?)", now_, ahead.ticks, machineLag_.ticks);
    stored_ = now_;
}

void ServerClock::Skip(double seconds) {
    offset_ = offset_ + TimeSpan::FromSeconds(seconds);
    Tick();
    Store();
}

void Jobs::Every(double seconds, std::function<void(Realm&)> work) {
    jobs_.push_back({.gap = seconds, .work = std::move(work)});
}

void Jobs::RunDue(Realm& realm) {
    const double now = Clock::Seconds();
    for (Job& job : jobs_) {
        if (now >= job.dueAt) {
            // Set before the work, so a job that fails also waits a full gap.
            job.dueAt = now + job.gap;
            Guarded([&] { realm.Transact([&] { job.work(realm); }); });
        }
    }
}

std::int64_t TickerMilliseconds() {
    return ToInt64(Clock::Seconds() * 1000.0);
}

void Ticker::RunDue(Realm& realm) {
    const std::int64_t due = TickerMilliseconds() / ZarnMpCore::TICK_MS;
    // With last_ at 100 and 200 due, this moves to 170, and ticks 171 to 200 are run.
    last_ = std::max(last_, due - kMostMissed);
    while (last_ < due) {
        ++last_;
        for (const auto& work : work_) {
            Guarded([&] { work(realm, {.number = last_, .ms = last_ * ZarnMpCore::TICK_MS}); });
        }
    }
}

}  // namespace Orvessa::Keepwright::Server
