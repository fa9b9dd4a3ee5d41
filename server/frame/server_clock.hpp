// The time by which every rule of the server goes.
#pragma once

#include "core/date_time.hpp"
#include "server/frame/schema.hpp"

namespace Orvessa::Keepwright::Server {

/// The process's clock plus an offset that the database keeps, so that time which ran fast under
/// `--clock-rate` does not run back over a restart.
class ServerClock {
public:
    explicit ServerClock(Database& db) : db_(db) {}

    static void AddSchema(Schema& schema);
    /// Goes on from the time that the database has reached.
    void Resume();

    /// In UTC. It stands still during a transaction.
    DateTime Now() const { return now_; }

    /// Takes a new reading and stores it. Every transaction begins with this.
    void Tick();

    /// Jumps ahead, for seeds and tests. The process's clock is left alone.
    void Skip(double seconds);

private:
    Database& db_;
    TimeSpan offset_;
    /// By how much the machine's calendar was set back, until it is right again.
    TimeSpan machineLag_;
    DateTime now_;
};

}  // namespace Orvessa::Keepwright::Server
