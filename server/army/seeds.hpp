// Accounts that are well into the game, for seeds, tests and computer opponents.
#pragma once

#include "server/accounts/seeds.hpp"

namespace Orvessa::Keepwright::Server {

/// Replaces the town by a grown one (`LayOutGrownTown`), teaches every troop kind that it unlocks
/// at one level below the laboratory's cap, and fills three quarters of its camps with all of them.
void GrowAccount(Realm& realm, AccountId account, int hallLevel);

/// "midgame", "fulltown" and others grow the account of the seed "player"; the rest put its town at
/// the edge of some rule: see docs/server.md.
void AddArmySeeds(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
