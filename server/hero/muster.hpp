// Which troops guard the town, and which march out.
// A rule that a request calls gives the reason of a refusal, or nothing.
#pragma once

#include "data/hero_state.hpp"
#include "server/hero/hero.hpp"
#include "server/town/town.hpp"

namespace Orvessa::Keepwright::Server {

std::string SetGarrison(Hero& hero, std::string_view kindName, int count);
std::string SetFormation(Hero& hero, std::string_view kindName, int count);

/// The troops that stay at home, and so cannot be deployed.
std::vector<Data::Unit> GarrisonOf(Realm& realm, AccountId account);

/// The housing that one battle may take.
int CarryLimit(Realm& realm, int hallLevel);

void DescribeMuster(const Hero& hero, const Town& town, ZarnState& state);

}  // namespace Orvessa::Keepwright::Server
