// What the store sells for gems.
#pragma once

#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// Adds the pack's hours (packs count from 1) to the shield. False while the pack cools down.
bool BuyShield(Town& town, int pack);

/// Fills a share of the free room of one currency. False when there is none.
bool BuyResources(Town& town, Data::BuyResourcePack pack);

}  // namespace Orvessa::Keepwright::Server
