// Bandit raids on the home village, as the server tells of them.
#pragma once

#include "data/hero_item.hpp"

namespace Orvessa::Keepwright {

/// The first field of a request `BANDIT`. The raid's id and the tactic follow.
enum class BanditOperation {
    Status = 1,  ///< names none, and then the last raid whose result has come
    Fight,
    RaidNow,  ///< only for testers
};

/// How the village meets the bandits.
enum class BanditTactic { Intercept, HoldHall };

struct ZarnBanditStatus {
    bool active = false;  ///< a raid is there, and can be fought
    std::string uid;      ///< a new one is a new raid
    int bandits = 0;
    int side = 0;  ///< a `Data::TownSide`
    int usedToday = 0;
    int perDay = 0;
    int nextInSeconds = -1;  ///< until the next raid, when the server tells it
    std::string message;
};
RECORD(ZarnBanditStatus, active, uid, bandits, side, usedToday, perDay, nextInSeconds, message);

/// What came of a fight. `Pct` fields are in percent.
struct ZarnBanditResult {
    std::string uid;
    bool ok = false;  ///< it was fought
    std::string message;
    bool victory = false;
    int total = 0;
    int killed = 0;
    int heroDamagePct = 0;
    int destructionPct = 0;  ///< of the village, which loses nothing by it
    int silver = 0;
    std::optional<ZarnItem> item;
    bool itemPending = false;  ///< the bag was full, and a reward waits
    int seconds = 0;
    int troopsOut = 0;
    int troopDamagePct = 0;
    int tactic = 0;
    int powerPct = 0;   ///< of the gang, 100 being its usual strength
    int stoneTier = 0;  ///< of the wash stone won; 0 for none
};
RECORD(ZarnBanditResult, uid, ok, message, victory, total, killed, heroDamagePct, destructionPct,
       silver, item, itemPending, seconds, troopsOut, troopDamagePct, tactic, powerPct, stoneTier);

}  // namespace Orvessa::Keepwright
