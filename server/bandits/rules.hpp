// The numbers of the bandits' raids.
#pragma once

#include "server/hero/items.hpp"
#include "server/town/curve.hpp"

namespace Orvessa::Keepwright::Server {

/// server/tables/bandits.json. The curves and the gear go by the level of the hall.
struct BanditRules {
    int firstSeconds = 0;          ///< from a new hero's first evening at home
    int gapSeconds = 0;            ///< between two raids
    int staySeconds = 0;           ///< until bandits whom nobody meets go away
    std::vector<int> powerByRaid;  ///< of each raid of a day, in percent: so many may be fought
    Curve bandits;
    Curve strength;  ///< on the health and the damage of each, beside that of its level
    Curve silver;
    std::vector<Drop> gear;  ///< from level 1
    Curve washStone;         ///< its tier
    float washStoneChance = 0.0f;
};
RECORD(BanditRules, firstSeconds, gapSeconds, staySeconds, powerByRaid, bandits, strength, silver,
       gear, washStone, washStoneChance);

inline const BanditRules& BanditRulesOf(Realm& realm) {
    return realm.tables.Get<BanditRules>("bandits");
}

}  // namespace Orvessa::Keepwright::Server
