// Trees that a player chops, keeps and plants again.
#pragma once

#include "data/premium_state.hpp"
#include "server/ledger/orders.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// What the first chop of a wild tree gives.
inline constexpr int kGemsOfAWildTree = 5;

/// A chop may give premium currency.
struct TreeResult : OrderResult {
    int gems = 0;
};

/// Puts the tree into the store.
TreeResult ChopTree(Realm& realm, AccountId player, std::int64_t building);
TreeResult PlantTree(Realm& realm, AccountId player, std::int64_t stored, Cell cell);

std::vector<ZarnLandscapeItem> StoredTrees(Realm& realm, AccountId player);

void AddTreeSchema(Realm& realm);

}  // namespace Orvessa::Keepwright::Server
