// When 3v3 matches are played, and what they bring: server/tables/party.json.
#pragma once

#include "net/wire/rooms/party.hpp"
#include "server/frame/realm.hpp"
#include "server/hero/rewards.hpp"

namespace Orvessa::Keepwright::Server {

struct PartyRules {
    // Times of the day where the server stands, as "HH:mm".
    std::string registers;             ///< parties can register from here on
    std::string opens;                 ///< and matches begin
    std::string closes;                ///< until this
    double botAfterSeconds = 0.0;      ///< of searching
    double botWhenAloneSeconds = 0.0;  ///< the same while everybody online searches
    double keptAwaySeconds = 0.0;  ///< for which a player without a connection stays in the party
    int rewardedMatches = 0;       ///< a day
    Reward win;
    Reward draw;
    Reward loss;

    PartyStatus::Window WindowAt(DateTime now) const;
};
RECORD(PartyRules, registers, opens, closes, botAfterSeconds, botWhenAloneSeconds, keptAwaySeconds,
       rewardedMatches, win, draw, loss);

inline const PartyRules& PartyRulesOf(Realm& realm) {
    return realm.tables.Get<PartyRules>("party");
}

}  // namespace Orvessa::Keepwright::Server
