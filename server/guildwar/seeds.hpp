// The situations of the guild war, for phases and tests.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// Each has the seed "player" lead a clan of 24. "guildteam": it has registered no team.
/// "guildgathering" and "guildcombat": it is in a war of 20, at the beginning of that stage.
/// "guildwon": it has won a war. "guildboss": ten members have taken part this week.
void AddGuildWarSeeds(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
