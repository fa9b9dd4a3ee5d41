// What the player's village sells for the war, and whether the player can have it.
#pragma once

#include <span>
#include <string>

#include "realtime/war/command/squads.hpp"
#include "sim/war_units.hpp"

namespace Orvessa::Keepwright {

struct WarShop {
    std::span<const int> trades;  ///< what the village's standing buildings train
    int townGold = 0;             ///< pays until the war's own gold is known
};

struct WarPurchase {
    bool made = false;  ///< the server is to be told
    std::string told;   ///< to the player
};

/// Takes the price of one squad at once; the next overview has the true gold. `kind` is an index of
/// `KV_UNITS`.
WarPurchase KvBuyUnit(WarSquads& squads, int kind, const WarShop& shop);

/// All kinds that these buildings train, each once and in their order.
std::vector<int> KvTradesOf(std::span<const Data::BuildingID> buildings);

/// A rich text: the shop's heading, then gold and troops.
std::string KvBuyTitleText(std::string_view heading, const WarSquads& squads);

}  // namespace Orvessa::Keepwright
