// Time on the server: its clock, and the work that time brings about.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "core/date_time.hpp"
#include "server/frame/schema.hpp"

namespace Orvessa::Keepwright::Server {

struct Realm;

/// The calendar plus an offset that the database keeps, so that neither time which ran fast under
/// `--clock-rate` nor a machine whose calendar is set back makes it run back, also over a restart.
class ServerClock {
public:
    explicit ServerClock(Database& db) : db_(db) {}

    static void AddSchema(Schema& schema);
    /// Goes on from the time that the database has reached.
    void Resume();

    /// In UTC. It stands still during a transaction.
    DateTime Now() const { return now_; }

    /// Takes a new reading. Every transaction begins with this.
    void Tick();

    /// Ends every transaction: whatever it has changed is never newer than the stored reading. One
    /// that has changed nothing stores it once a minute, or an idle server would write all day.
    void Keep(bool hasChanges);

    /// Jumps ahead, for seeds and tests. The process's clock is left alone.
    void Skip(double seconds);

private:
    void FollowCalendar();
    void Store();

    Database& db_;
    TimeSpan offset_;
    /// By how much the machine's calendar was set back, until it is right again.
    TimeSpan machineLag_;
    double shift_ = 0.0;  ///< of the machine's calendar, as far as it is allowed for
    DateTime now_;
    DateTime stored_;
};

/// Work that is done again and again.
class Jobs {
public:
    /// Runs `work`, in a transaction of its own, whenever `seconds` of the clock have passed.
    /// Turns that were missed are not made up for: a job looks at the time and does what is due.
    void Every(double seconds, std::function<void(Realm&)> work);

    void RunDue(Realm& realm);

private:
    struct Job {
        double gap = 0.0;
        double dueAt = 0.0;
        std::function<void(Realm&)> work;
    };

    std::vector<Job> jobs_;
};

/// Ticks fall 33 ms apart on `Clock::Seconds`, whatever delays the loop: a late one is made up for,
/// with the time at which it was due. Their work is in no transaction. With the clock's rate at 0,
/// a test passes them one by one.
class Ticker {
public:
    struct Tick {
        std::int64_t number = 0;
        std::int64_t ms = 0;  ///< of `Clock::Seconds`
    };

    /// After a longer halt the older ticks are left out.
    static constexpr int kMostMissed = 30;

    void Add(std::function<void(Realm&, const Tick&)> work) { work_.push_back(std::move(work)); }

    void RunDue(Realm& realm);

private:
    std::vector<std::function<void(Realm&, const Tick&)>> work_;
    std::int64_t last_ = 0;
};

/// The clock of the ticks, between them too. Messages carry its lowest 32 bits, which start anew
/// every 49 days.
std::int64_t TickerMilliseconds();

}  // namespace Orvessa::Keepwright::Server
