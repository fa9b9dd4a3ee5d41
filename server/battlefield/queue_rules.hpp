// How people come into battlefield matches, and what those bring:
// server/tables/battlefield_queue.json.
#pragma once

#include "server/hero/rewards.hpp"
#include "server/party/schedule.hpp"

namespace Orvessa::Keepwright::Server {

struct BfQueueRules {
    BfSchedule schedule;
    Reward win;
    Reward draw;
    Reward loss;
};
RECORD(BfQueueRules, schedule, win, draw, loss);

}  // namespace Orvessa::Keepwright::Server
