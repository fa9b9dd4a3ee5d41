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

/// The rules of battles, as `Data::BattleReport::zarnMoveLock` counts them. A client ends its
/// `BATTLESTART` with the newest that it knows, and the answer ends with those of the battle. Where
/// either is missing, they are the first.
inline constexpr int kFirstBattleRules = 1;
inline constexpr int kNewestBattleRules = 2;

}  // namespace Orvessa::Keepwright
