// Scouting and attacking the bases of a guild war.
#pragma once

#include "server/battle/encounter.hpp"

namespace Orvessa::Keepwright::Server {

// The reason of a refusal; empty when the player may.
std::string WhyNoScouting(Realm& realm, AccountId player, AccountId base);
std::string WhyNoAttack(Realm& realm, AccountId player, AccountId base);

/// A base as it stands at home, with its defenders and nothing to loot.
Data::OpponentData BaseFor(Realm& realm, AccountId base);
/// The attack on it, which spends an order and earns merit.
Encounter AttackOn(Realm& realm, AccountId attacker, const Data::OpponentData& base);

/// Sends the base as the answer to a search. It may only be looked at.
void ShowBase(Request& request, AccountId base);
/// Sends the base as the answer to a search, and lets the player attack it once.
void OfferAttack(Request& request, AccountId base);

}  // namespace Orvessa::Keepwright::Server
