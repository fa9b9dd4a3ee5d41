// The numbers of the clans that the client does not share.
#pragma once

#include "data/record.hpp"
#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// server/tables/clan.json. The fee for founding is `guildSilver` of hero.json.
struct ClanRules {
    int foundingHallLevel = 0;
    int longestName = 0;
    int mostTrophiesAsked = 0;
    int highestHallAsked = 0;
    int warsListed = 0;
};
RECORD(ClanRules, foundingHallLevel, longestName, mostTrophiesAsked, highestHallAsked, warsListed);

inline const ClanRules& ClanRulesOf(Realm& realm) {
    return realm.tables.Get<ClanRules>("clan");
}

}  // namespace Orvessa::Keepwright::Server
