// Computer players who attack in the guild war and strike at the bosses.
#pragma once

#include "server/guildwar/wars.hpp"

namespace Orvessa::Keepwright::Server {

/// Fights out the attack that is due, if any. They are spread over a war's combat.
void AttackInWars(Realm& realm);
/// Fights out at once what the computers have not got round to, as while the server was off.
void UseUpOrders(Realm& realm, const GuildWar& war);

/// Somebody in one of the clans that have a player takes a try at its boss.
void StrikeABoss(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
