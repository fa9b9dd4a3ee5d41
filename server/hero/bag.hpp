// Wearing, selling, discarding and using items. Each rule gives the message of its answer.
#pragma once

#include "data/hero_state.hpp"
#include "server/hero/hero.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// `slot` is empty or the item's own.
std::string Wear(Hero& hero, std::int64_t itemId, std::string_view slot);
std::string TakeOff(Hero& hero, std::string_view slot);

enum class BagOperation { OpenShop = 1, CloseShop, Sell, QuickSell, Discard, Use };

struct BagOrder {
    BagOperation operation = BagOperation::OpenShop;
    std::int64_t itemId = 0;
    bool confirmed = false;
    // A quick sale: its rarities, and the count and price that the player agreed to.
    bool white = false;
    bool blue = false;
    int count = 0;
    int total = 0;
};

std::string HandleBag(Hero& hero, const BagOrder& order);

void DescribeBag(const Hero& hero, const Town& town, ZarnState& state);

}  // namespace Orvessa::Keepwright::Server
