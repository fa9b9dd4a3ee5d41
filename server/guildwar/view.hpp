// The guild war and the guild boss as one player sees them.
#pragma once

#include "data/guild_war_state.hpp"
#include "server/clan/clans.hpp"

namespace Orvessa::Keepwright::Server {

ZarnGwarState GuildWarView(Realm& realm, AccountId viewer);

}  // namespace Orvessa::Keepwright::Server
