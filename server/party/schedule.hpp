// When the matches of an event begin.
#pragma once

#include "core/date_time.hpp"
#include "data/record.hpp"
#include "net/wire/battlefield/queue.hpp"

namespace Orvessa::Keepwright::Server {

/// One match of every day, with local times as "HH:mm".
struct BfHours {
    std::string registers;
    std::string opens;
    std::string closes;
};
RECORD(BfHours, registers, opens, closes);

/// What the queue stands at.
struct BfWindow {
    BfQueueStatus::Stage stage = BfQueueStatus::CLOSED;
    // Local times.
    DateTime registers;
    DateTime opens;
    DateTime closes;

    /// The end of the stage.
    DateTime Ends() const;
};

struct BfSchedule {
    /// In the order of the day. With them, registration is only open before a match.
    std::vector<BfHours> daily;
    /// Without, it always is, and a match begins this often.
    double everySeconds = 0.0;

    BfWindow WindowAt(DateTime local, double battleSeconds) const;
};
RECORD(BfSchedule, daily, everySeconds);

}  // namespace Orvessa::Keepwright::Server
