// The accounts that seeds make, and shape.
#pragma once

#include "server/frame/realm.hpp"

namespace Orvessa::Keepwright::Server {

/// The seeds of account_seeds.json, and "signed_in".
void AddAccountSeeds(Realm& realm);

/// Makes the account that the present seed shapes, unless it is there, and gives it.
AccountId PlantPlayer(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
