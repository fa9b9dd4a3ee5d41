// The messages of battles that bring a town to fight.
#pragma once

#include "data/battle_report.hpp"
#include "net/wire/message.hpp"

namespace Orvessa::Keepwright {

/// The answer to `WARATTACK`. That to `BATTLEFIND` begins with it, and goes on with a `FindStatus`,
/// the gold that was charged (an int) and the match's id (a string).
struct TargetAnswer {
    std::int64_t target = 0;  ///< below 1 when it cannot be attacked
    std::optional<Data::OpponentData> opponent;

    static void Fields(auto& answer, const auto& pass) {
        pass(answer.target);
        if (answer.target >= 1) {
            pass(answer.opponent);
        }
    }
};

enum class FindStatus {
    Found = 1,
    Nobody = 2,
    NoGold = 3,
    Ignored = 4,  ///< the client goes on showing what it shows
};

}  // namespace Orvessa::Keepwright
