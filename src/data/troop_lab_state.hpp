// Which troop kinds a player has learned, and what the others cost.
#pragma once

#include "data/record.hpp"

namespace Orvessa::Keepwright {

/// The first field of a request `TROOPLAB`.
enum class TroopLabOperation { State = 1, Learn = 2 };

/// Kinds are `UnitID` names. The four lists after `ids` are parallel to it.
struct ZarnTroopLabState {
    bool hasResult = false;  ///< this answers a request to learn
    bool ok = false;
    std::string message;
    std::vector<std::string> learned;
    std::vector<std::string> ids;  ///< the kinds that can be learned
    std::vector<int> unlockGold;
    std::vector<int> unlockFood;
    std::vector<int> needTH;  ///< town-hall level
    std::vector<int> needBarracks;
    int townHall = 0;
    int barracks = 0;
    int lab = 0;  ///< 0 without a laboratory
};
RECORD(ZarnTroopLabState, hasResult, ok, message, learned, ids, unlockGold, unlockFood, needTH,
       needBarracks, townHall, barracks, lab);

}  // namespace Orvessa::Keepwright
