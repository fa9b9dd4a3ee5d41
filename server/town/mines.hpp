// Taking from the mines: by their owner, or by a raider.
#pragma once

#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// Moves what finds room from a mine to the stock. The rest waits in the mine.
Goods Collect(Town& town, std::int64_t id);

/// For gems. False for what is no finished mine, is boosted already, or cannot be paid.
bool Boost(Town& town, std::int64_t id);

/// Takes a raider's loot from one building: from what waits in it if it is a mine, else from the
/// stock. Gives what was there to take.
Goods Plunder(Town& town, std::int64_t id, const Goods& loot);

}  // namespace Orvessa::Keepwright::Server
