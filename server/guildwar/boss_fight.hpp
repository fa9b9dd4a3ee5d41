// The stage in which a player fights his clan's boss.
#pragma once

#include "server/battle/encounter.hpp"

namespace Orvessa::Keepwright::Server {

/// A fight against the boss of the player's clan. See `WhyNoBoss`.
Encounter BossFightOf(Realm& realm, AccountId player, const Data::OpponentData& camp);

void InstallBossFight(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
