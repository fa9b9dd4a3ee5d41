#include "server/guildwar/activity.hpp"
#include "server/guildwar/boss.hpp"
#include "server/guildwar/boss_fight.hpp"
#include "server/guildwar/company.hpp"
#include "server/guildwar/pairing.hpp"
#include "server/guildwar/requests.hpp"
#include "server/guildwar/rewards.hpp"
#include "server/guildwar/rules.hpp"
#include "server/guildwar/seeds.hpp"
#include "server/guildwar/wars.hpp"
#include "server/topics.hpp"

namespace Orvessa::Keepwright::Server {

void InstallGuildWar(Realm& realm) {
    GuildWarRulesOf(realm);  // a damaged table stops the start
    AddActivitySchema(realm);
    AddRewardSchema(realm);
    AddTeamSchema(realm);
    InstallGuildWars(realm);
    InstallGuildBoss(realm);
    InstallBossFight(realm);
    RouteGuildWarRequests(realm.router);
    constexpr double kSecondsBetweenPairings = 2.0;
    realm.jobs.Every(kSecondsBetweenPairings, PairTeams);
    InstallGuildCompany(realm);
    AddGuildWarSeeds(realm);
}

}  // namespace Orvessa::Keepwright::Server
