// Wearing, selling, discarding and using items. Each rule gives the message of its answer.
#pragma once

#include "data/hero_state.hpp"
#include "net/wire/hero.hpp"
#include "server/hero/hero.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

/// `slot` is empty or the item's own.
std::string Wear(Hero& hero, std::int64_t itemId, std::string_view slot);
std::string TakeOff(Hero& hero, std::string_view slot);

std::string HandleBag(Hero& hero, const BagOrder& order);

void DescribeBag(const Hero& hero, const Town& town, ZarnState& state);

}  // namespace Orvessa::Keepwright::Server
