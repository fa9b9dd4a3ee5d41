// A player's standing in the tower of ten floors.
#pragma once

#include "data/record.hpp"

namespace Orvessa::Keepwright {

/// The first field of a request `TOWER`.
enum class TowerOperation { State = 1, StartIdling = 2, StopIdling = 3 };

struct ZarnTowerState {
    bool hasResult = false;  ///< this answers a floor action
    bool ok = false;
    std::string message;
    bool active = false;  ///< the hero is idling
    int floor = 0;        ///< where, from 1
    bool online = true;
    int freeLeftSec = 0;  ///< of today's time for real fights
    int paidSec = 0;      ///< idle time left
    int freePerDay = 7200;
    int uyThacSec = 14400;  ///< the idle time that one token buys
    int uyThacToday = 0;    ///< tokens used today
    int uyThacDaily = 2;
    int score = 0;         ///< the hero's strength
    std::vector<int> req;  ///< the strength recommended for each floor
    std::int64_t silverToday = 0;
    int xpToday = 0;
    int minutesToday = 0;
    std::vector<std::string> log;  ///< newest first
    bool heroKo = false;
    std::string status;
};
RECORD(ZarnTowerState, hasResult, ok, message, active, floor, online, freeLeftSec, paidSec,
       freePerDay, uyThacSec, uyThacToday, uyThacDaily, score, req, silverToday, xpToday,
       minutesToday, log, heroKo, status);

}  // namespace Orvessa::Keepwright
