// Clans of computer players, for seeds and tests.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// "clans" puts the seed "bots" into two pages of clans. In "clanwar" the seed "player" leads a
/// clan while a rival waits for a war of five; in "clanbattle" that war is on its day of battle.
void AddClanSeeds(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
