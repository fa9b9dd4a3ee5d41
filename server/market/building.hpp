// The market building, without which a player neither buys nor sells.
#pragma once

#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {

/// 0 without one.
inline int MarketLevel(Realm& realm, AccountId account) {
    return LoadTown(realm, account).LevelOf(Data::BuildingID::cho);
}

}  // namespace Orvessa::Keepwright::Server
