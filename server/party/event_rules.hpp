// When an event takes place, and what it pays: server/tables/battlefield_queue.json and
// war_queue.json.
#pragma once

#include "server/hero/rewards.hpp"
#include "server/party/schedule.hpp"

namespace Orvessa::Keepwright::Server {

struct EventRewards {
    Reward win;
    Reward draw;
    Reward loss;
};
RECORD(EventRewards, win, draw, loss);

struct EventRules {
    BfSchedule schedule;
    EventRewards rewards;
};
RECORD(EventRules, schedule, rewards);

}  // namespace Orvessa::Keepwright::Server
