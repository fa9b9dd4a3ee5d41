// The numbers of battles.
#pragma once

#include <string>

#include "data/record.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// server/tables/battle.json.
struct BattleRules {
    std::string elementProfile;
    int offerSeconds = 0;   ///< from showing a town to the latest start
    int battleSeconds = 0;  ///< until a battle counts as abandoned; a slow device takes long
    int revengeHours = 0;
    int reportsListed = 0;
    int xpPerStar = 0;
};
RECORD(BattleRules, elementProfile, offerSeconds, battleSeconds, revengeHours, reportsListed,
       xpPerStar);

inline const BattleRules& BattleRulesOf(Realm& realm) {
    return realm.tables.Get<BattleRules>("battle");
}

}  // namespace Orvessa::Keepwright::Server
