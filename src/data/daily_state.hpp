// The daily quests, as the server lists them.
#pragma once

#include "data/record.hpp"

namespace Orvessa::Keepwright {

enum class DailyOperation { State = 1, Claim = 2 };

/// The six lists are parallel: entry i of each describes quest i.
struct ZarnDailyState {
    bool hasResult = false;  ///< this answers a claim
    bool ok = false;
    std::string message;
    std::string day;
    std::vector<std::string> ids;
    std::vector<std::string> names;
    std::vector<std::string> rewards;
    std::vector<int> progress;
    std::vector<int> goal;
    std::vector<bool> claimed;
};
RECORD(ZarnDailyState, hasResult, ok, message, day, ids, names, rewards, progress, goal, claimed);

}  // namespace Orvessa::Keepwright
