/*
 * Gives the server a time made of the process's clock and an offset, and carries it over a
 * restart. Tick stores the reading and its lead over the machine's calendar; Resume rebuilds the
 * offset from both, and Skip enlarges it.
 */
#include "server/frame/server_clock.hpp"

#include <algorithm>

#include "core/clock.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

constexpr Sql kFirstStep = R"(
    CREATE TABLE IF NOT EXISTS clock (
        id INTEGER PRIMARY KEY CHECK (id = 1),
        reading INTEGER NOT NULL,
        ahead INTEGER NOT NULL  -- of the machine's calendar, in ticks
    );
)";

/// The calendar as it would stand had the clock's rate always been 1.
DateTime MachineCalendar() {
    // With 10 machine seconds gone and 20 on the clock, this takes 10 seconds off.
    return Clock::UtcNow().AddSeconds(Clock::MachineSeconds() - Clock::Seconds());
}

}  // namespace

void ServerClock::AddSchema(Schema& schema) {
    schema.Add("clock", {kFirstStep});
}

void ServerClock::Resume() {
    now_ = Clock::UtcNow();
    if (const auto stored = db_.FirstRow("SELECT reading, ahead FROM clock")) {
        const DateTime resumed = MachineCalendar() + TimeSpan{stored->Long("ahead")};
        // If the machine's calendar was set back, the stored reading is the later one and wins.
        now_ = std::max(resumed, stored->Time("reading"));
        offset_ = now_ - Clock::UtcNow();
    }
}

void ServerClock::Tick() {
    now_ = Clock::UtcNow() + offset_;
    db_.Run("REPLACE INTO clock VALUES (1, ?, ?)", now_, (now_ - MachineCalendar()).ticks);
}

void ServerClock::Skip(double seconds) {
    offset_ = offset_ + TimeSpan::FromSeconds(seconds);
    Tick();
}

}  // namespace Orvessa::Keepwright::Server
