// The numbers of the guild boss, and its camp.
#pragma once

#include "server/hero/stronghold_towns.hpp"
#include "server/town/curve.hpp"

namespace Orvessa::Keepwright::Server {

/// server/tables/guild_boss.json.
struct GuildBossRules {
    int triesADay = 0;
    int health = 0;       ///< at level 1
    double growth = 1.0;  ///< of its health and strength, with each level
    Curve damageByHall;   ///< of its blows, by the attacker's hall
    int silver = 0;       ///< for each contributor, at level 1
    int silverPerLevel = 0;
    std::vector<Drop> drops;  ///< for each contributor
    Drop prize;               ///< for the one who did the most
    Stronghold camp;
};
RECORD(GuildBossRules, triesADay, health, growth, damageByHall, silver, silverPerLevel, drops,
       prize, camp);

inline const GuildBossRules& GuildBossRulesOf(Realm& realm) {
    return realm.tables.Get<GuildBossRules>("guild_boss");
}

}  // namespace Orvessa::Keepwright::Server
