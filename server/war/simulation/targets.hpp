// Whom a soldier goes for.
#pragma once

#include "server/war/simulation/war.hpp"

namespace Orvessa::Keepwright::Server::Kharu {

/// Now and then has a soldier choose its target anew. Forgets one that is no more.
void LookRound(War& war, int slot, float seconds);

}  // namespace Orvessa::Keepwright::Server::Kharu
