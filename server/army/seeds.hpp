// Accounts that are well into the game, for seeds, tests and computer opponents.
#pragma once

#include "server/accounts/seeds.hpp"

namespace Orvessa::Keepwright::Server {

/// Replaces the town by a grown one (`LayOutGrownTown`), teaches every troop kind that it unlocks
/// at one level below the laboratory's cap, and fills three quarters of its camps with all of them.
void GrowAccount(Realm& realm, AccountId account, int hallLevel);

/// The same with the full town (`LayOutFullTown`), and two spells.
void GrowAccountFully(Realm& realm, AccountId account);

/// "midgame" and "fulltown": each grows the account of the seed "player".
void AddGrownSeeds(Realm& realm);
/// Towns at the edge of some rule: see docs/server.md.
void AddTownSeeds(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
