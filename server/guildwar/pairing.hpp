// Finding a rival for each team.
#pragma once

#include "server/guildwar/teams.hpp"

namespace Orvessa::Keepwright::Server {

/// Two waiting teams that are alike go to war.
void PairTeams(Realm& realm);

/// Computer leaders register a team with each player who may fight in it.
void RegisterBotTeams(Realm& realm);
/// For a team that has waited for a while, a clan of computer players musters one like it. Brings
/// in one recruit at a time.
void MusterRivals(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
