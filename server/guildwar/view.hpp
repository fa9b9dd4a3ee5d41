// The guild war and the guild boss as one player sees them.
#pragma once

#include "data/guild_war_state.hpp"
#include "server/clan/clans.hpp"

namespace Orvessa::Keepwright::Server {

ZarnGwarState GuildWarView(Realm& realm, AccountId viewer);

/// The local minute in which one can rely on what begins then: nobody who keeps to it has to wait.
std::string MinuteOfStart(DateTime start);

}  // namespace Orvessa::Keepwright::Server
