// What a town takes from its mines, loses to raiders and buys in the store.
#pragma once

#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// Moves what finds room from a mine to the stock. The rest waits in the mine.
Goods Collect(Town& town, std::int64_t id);

/// For gems. False for what is no finished mine, is boosted already, or cannot be paid, and where a
/// boost would bring nothing.
bool Boost(Town& town, std::int64_t id);
/// Why the player should keep his gems: there is no room for what the mine brings. Else empty.
std::string_view WhyNotBoost(Town& town, std::int64_t id);

/// Takes a raider's loot from one building: from what waits in it if it is a mine, else from the
/// stock. Gives what was there to take.
Goods Plunder(Town& town, std::int64_t id, const Goods& loot);

// ---- The store, which takes gems

/// Adds the pack's hours (packs count from 1) to the shield. False while the pack cools down.
bool BuyShield(Town& town, int pack);

/// Fills a share of the free room of one currency. False when there is none.
bool BuyResources(Town& town, Data::BuyResourcePack pack);

}  // namespace Orvessa::Keepwright::Server
