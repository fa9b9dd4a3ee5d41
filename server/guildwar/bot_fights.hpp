// Computer players who attack in the guild war and strike at the bosses.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Fights out the attack that is due, if any. They are spread over a war's combat.
void AttackInWars(Realm& realm);

/// Somebody in one of the clans that have a player takes a try at its boss.
void StrikeABoss(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
