// The boss that a whole clan wears down together, a new one each week.
#pragma once

#include "data/guild_war_state.hpp"
#include "server/battle/encounter.hpp"
#include "server/clan/clans.hpp"
#include "server/hero/hero.hpp"

namespace Orvessa::Keepwright::Server {

struct GuildBoss {
    int level = 1;
    int health = 0;
    int fullHealth = 0;
    int silver = 0;  ///< for each contributor when it falls

    bool HasFallen() const { return health == 0; }
};

GuildBoss GuildBossOf(Realm& realm, ClanId clan);

/// The reason why this player may not fight his clan's boss now; empty when he may.
std::string WhyNoBoss(Realm& realm, AccountId player);
/// The camp of his clan's boss, which has the health that the clan has left it, and strikes a
/// strong player harder.
Data::OpponentData BossCampFor(Realm& realm, AccountId player);

/// What a clan's computer players may still take off its boss this week. Together they do a third
/// of the work at most: the rest is for people.
int LeftForBots(Realm& realm, ClanId clan);

/// What one try came to.
struct BossTry {
    int damage = 0;
    GuildBoss boss;              ///< afterwards
    int silver = 0;              ///< the player's share, if it has fallen
    std::vector<Receipt> items;  ///< and what it gave him
};

/// Uses up a try of the day on which the fight began, and strikes that week's boss. When it has
/// fallen, each contributor is paid once.
BossTry StrikeBoss(Realm& realm, ClanId clan, AccountId player, int damage, DateTime began);

void DescribeBoss(Realm& realm, ClanId clan, AccountId viewer, ZarnGwarState& state);

/// A fight against the boss of the player's clan. See `WhyNoBoss`.
Encounter BossFightOf(Realm& realm, AccountId player, const Data::OpponentData& camp);

void InstallGuildBoss(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
